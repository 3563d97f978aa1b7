// Where the design tables come from.
#pragma once

#include <functional>
#include <string>

#include "records/GameEnums.h"

// The name of a document: that of its file, without folder and ending.
struct TableName : std::string {
  TableName(const char* name) : std::string(name) {}
  TableName(CommonDataType table);

  CommonDataType table = CommonDataType::ALL;  // ALL: none of the tables that can be downloaded
};

// Gives the XML text of a document; an empty one when there is none. Several threads ask at once.
using TableDocuments = std::function<std::string(const TableName& name)>;

// Hears of columns that a document has and nobody reads. Several threads call at once.
using UnreadColumn = std::function<void(const std::string& table, const std::string& column)>;
