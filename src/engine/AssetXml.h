// Reads an XML file that was written by hand. Mistakes are logged with file and line.
#pragma once

#include <filesystem>
#include <pugixml.hpp>
#include <string>

#include "base/Log.h"

// Returns the line, from 1 on, in which the text has this byte.
std::size_t lineAt(const std::string& text, std::ptrdiff_t offset);

class AssetXml {
 public:
  // A file that is missing or isn't valid XML is logged and counts as empty.
  explicit AssetXml(const std::filesystem::path& path);

  // Returns the outermost element of the file.
  pugi::xml_node root() const { return document_.document_element(); }
  const std::string& name() const { return name_; }
  // Returns everything inside the element, as text.
  static std::string inside(pugi::xml_node node);

  template <class... Args>
  void complain(pugi::xml_node at, fmt::format_string<Args...> format, Args&&... args) const {
    logWarning("{}:{}: {}", name_, lineAt(text_, at.offset_debug()),
               fmt::format(format, std::forward<Args>(args)...));
  }

 private:
  std::string name_;
  std::string text_;
  pugi::xml_document document_;
};
