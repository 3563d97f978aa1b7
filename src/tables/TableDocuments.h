// The sources of the design tables.
#pragma once

#include <functional>
#include <string>

#include "records/GameEnums.h"

// The name of a document: its file name without folder and extension.
struct TableName : std::string {
  TableName(const char* name) : std::string(name) {}
  TableName(CommonDataType table);

  CommonDataType table = CommonDataType::ALL;  // ALL: it isn't one of the tables that can be downloaded
};

// Returns the XML text of a document, or an empty text if there is none. Several threads call it at the same
// time.
using TableDocuments = std::function<std::string(const TableName& name)>;

// Called for columns that a document has but nothing reads. Several threads call it at the same time.
using UnreadColumn = std::function<void(const std::string& table, const std::string& column)>;
