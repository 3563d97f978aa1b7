// Makes the text tables from the files of assets/text:  texts FOLDER FILE.txt...
// The files of assets/text/client make the table text_client, and so on. A text is written as
//
//   TEXT_MAIL_LEFT
//     en @0 letters\nare waiting
//     ko 편지 @0통이\n기다립니다
//
// with a line for each of en, ko, jp, cs, ct, de, fr, es and pt. A line that begins with # is a comment.
// Quotes around a text keep the spaces at its ends.
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <map>
#include <stdexcept>
#include <string>
#include <utility>

namespace {

namespace fs = std::filesystem;
using std::string, std::string_view;

constexpr std::array languages{"en", "ko", "jp", "cs", "ct", "de", "fr", "es", "pt"};

string asXml(string_view text) {
  if (text.size() > 1 && text.starts_with('"') && text.ends_with('"')) text = text.substr(1, text.size() - 2);
  string xml;
  for (std::size_t at = 0; at < text.size(); ++at) {
    if (text.substr(at).starts_with("\\n")) {
      xml += "&#10;";
      ++at;
    } else {
      xml += text[at] == '<' ? "&lt;" : text[at] == '&' ? "&amp;" : string(1, text[at]);
    }
  }
  return xml;
}

class Document {
 public:
  void read(const fs::path& path) {
    std::ifstream file(path);
    Text* text = nullptr;
    int number = 0;
    for (string line; std::getline(file, line);) {
      string place = fmt::format("{}:{}", path.string(), ++number);
      if (line.empty() || line.starts_with('#')) continue;
      if (!line.starts_with(' '))
        text = &begin(line, place);
      else if (!text || !addLanguage(*text, line))
        throw std::runtime_error(place +
                                 ": expected two spaces, a language that the text lacks, and its words");
    }
  }

  string xml() const {
    string xml = "<root>\n", version = "<version>1</version>";
    for (const auto& [alias, text] : texts_) {
      xml += fmt::format("<item>{}<alias>{}</alias>", std::exchange(version, {}), alias);
      for (const auto& [language, words] : text.words) xml += fmt::format("<{0}>{1}</{0}>", language, words);
      xml += "</item>\n";
    }
    return xml + "</root>\n";
  }

 private:
  struct Text {
    string place;
    std::map<string, string> words;  // by language
  };

  Text& begin(const string& alias, const string& place) {
    auto [text, isNew] = texts_.try_emplace(alias, Text{place});
    if (!isNew)
      throw std::runtime_error(fmt::format("{}: {} stands at {} too", place, alias, text->second.place));
    return text->second;
  }

  static bool addLanguage(Text& text, string_view line) {
    auto opens = [&](const char* language) { return line.starts_with(fmt::format("  {} ", language)); };
    auto language = std::ranges::find_if(languages, opens);
    return language != languages.end() &&
           text.words.emplace(*language, asXml(line.substr(sizeof "  en"))).second;
  }

  std::map<string, Text> texts_;  // by alias
};

string tableOf(const fs::path& file) {
  fs::path folder = file.parent_path();
  while (folder.has_relative_path() && folder.parent_path().filename() != "text")
    folder = folder.parent_path();
  return "text_" + folder.filename().string();
}

}  // namespace

int main(int count, char** arguments) try {
  if (count < 3) throw std::runtime_error("texts FOLDER FILE.txt...");
  std::map<string, Document> documents;
  for (int i = 2; i < count; ++i) documents[tableOf(arguments[i])].read(arguments[i]);

  fs::path folder = arguments[1];
  fs::create_directories(folder);
  for (const auto& [name, document] : documents)
    if (!(std::ofstream(folder / (name + ".xml"), std::ios::binary) << document.xml()))
      throw std::runtime_error("can't write " + name);
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
