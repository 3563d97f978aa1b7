// Makes the text tables from the files of assets/text:  texts FOLDER FILE.txt...
// The files of assets/text/client make the table text_client, and so on. A text is written as
//
//   TEXT_MAIL_LEFT
//     en @0 letters\nare waiting
//     ko 편지 @0통이\n기다립니다
//
// Each text has a line for en, ko, jp, cs, ct, de, fr, es and pt. A line that begins with # is a comment.
// Quotation marks around a text keep the spaces at its ends. docs/words.md has the game's terms in all
// languages.
//
// A text can be put together from others, each language from its own words and in its own order:
//
//   pack                                        a name in lower case is a piece that no table gets
//     en $1 Pack $2
//     fr Pack $1 $2
//   NAME_RAID_1 = NAME_CREATURE_3101            the same text
//   NAME_PRODUCT_7 = pack NAME_LEAGUE_2 "II"    $1, $2 ... are the texts behind it; numbers and what stands
//                                               in quotes are the same in every language
//   NAME_PRODUCT_11..13 = pack growth 3..1      three texts: the ranges of a line run side by side
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

namespace {

namespace fs = std::filesystem;
using std::string, std::string_view, std::vector;
using namespace std::literals;

constexpr std::array languages{"en", "ko", "jp", "cs", "ct", "de", "fr", "es", "pt"};
constexpr int deepestComposition = 8;

string replaced(string text, string_view from, string_view to) {
  for (auto at = text.find(from); at != text.npos; at = text.find(from, at + to.size()))
    text.replace(at, from.size(), to);
  return text;
}

bool isQuoted(string_view text) { return text.size() > 1 && text.starts_with('"') && text.ends_with('"'); }
string unquoted(string_view text) { return string(isQuoted(text) ? text.substr(1, text.size() - 2) : text); }

// Returns the text as it is written in XML. A space after "×" becomes one that keeps the number on the same
// line.
string asXml(const string& text) {
  string whole = replaced(text, "× ", "×\u00a0");
  return replaced(replaced(replaced(whole, "&", "&amp;"), "<", "&lt;"), "\\n", "&#10;");
}

// Replaces the spaces that French has before some punctuation marks, so that no line breaks there.
string withFrenchSpaces(string text) {
  for (const char* sign : {":", ";", "!", "?", "»"}) text = replaced(text, " "s + sign, "\u00a0"s + sign);
  return replaced(text, "« ", "«\u00a0");
}

// Returns the names of a range: "NAME_3..1" is NAME_3, NAME_2 and NAME_1. A word without a range is returned
// alone.
vector<string> spelledOut(const string& word) {
  auto dots = word.find("..");
  if (dots == word.npos || isQuoted(word)) return {word};
  auto digits = word.find_last_not_of("0123456789", dots - 1) + 1;
  int number = std::stoi(word.substr(digits)), last = std::stoi(word.substr(dots + 2));
  vector<string> words;
  for (;; number += number < last ? 1 : -1) {
    words.push_back(word.substr(0, digits) + std::to_string(number));
    if (number == last) return words;
  }
}

string tableOf(const fs::path& file) {
  fs::path folder = file.parent_path();
  while (folder.has_relative_path() && folder.parent_path().filename() != "text")
    folder = folder.parent_path();
  return "text_" + folder.filename().string();
}

class Texts {
 public:
  void read(const fs::path& path) {
    std::ifstream file(path);
    Text* text = nullptr;
    int number = 0;
    for (string line; std::getline(file, line);) {
      Text blank{.table = tableOf(path), .place = fmt::format("{}:{}", path.string(), ++number)};
      if (line.empty() || line.starts_with('#')) continue;
      if (line.starts_with(' ')) {
        if (!text || !addLanguage(*text, line))
          blank.fail("expected two spaces, a language that isn't there yet, and the text");
      } else if (line.find(" = ") != line.npos) {
        compose(line, blank);
        text = nullptr;
      } else {
        text = &add(line, blank);
      }
    }
  }

  // Returns the tables as XML, by their names.
  std::map<string, string> tables() const {
    std::map<string, string> tables;
    for (const auto& [alias, text] : texts_) {
      if (std::islower(alias.front())) continue;
      string& xml = tables[text.table];
      xml += xml.empty() ? "<root>\n<item><version>1</version>" : "<item>";
      xml += fmt::format("<alias>{}</alias>", alias);
      for (const char* language : languages)
        if (auto words = wordsOf(text, language))
          xml += fmt::format("<{0}>{1}</{0}>", language,
                             asXml(language == "fr"sv ? withFrenchSpaces(*words) : *words));
      xml += "</item>\n";
    }
    for (auto& [name, xml] : tables) xml += "</root>\n";
    return tables;
  }

 private:
  struct Text {
    string table, place;
    std::map<string, string> words;  // by language
    vector<string> pieces;           // instead of words: a text, and the texts for its placeholders

    [[noreturn]] void fail(const string& why) const { throw std::runtime_error(place + ": " + why); }
  };

  Text& add(const string& alias, const Text& text) {
    auto [added, isNew] = texts_.try_emplace(alias, text);
    if (!isNew) text.fail(fmt::format("{} is also at {}", alias, added->second.place));
    return added->second;
  }

  static bool addLanguage(Text& text, string_view line) {
    auto opens = [&](const char* language) { return line.starts_with(fmt::format("  {} ", language)); };
    auto language = std::ranges::find_if(languages, opens);
    return language != languages.end() &&
           text.words.emplace(*language, unquoted(line.substr(sizeof "  en"))).second;
  }

  void compose(const string& line, const Text& blank) {
    std::istringstream words(line);
    string alias, equals;
    words >> alias >> equals;
    vector<string> aliases = spelledOut(alias);
    vector<Text> texts(aliases.size(), blank);
    for (string word; words >> word;) {
      vector<string> pieces = spelledOut(word);
      if (pieces.size() == 1) pieces.assign(texts.size(), word);
      if (pieces.size() != texts.size()) blank.fail("its ranges have different lengths");
      for (std::size_t i = 0; i < texts.size(); ++i) texts[i].pieces.push_back(pieces[i]);
    }
    for (std::size_t i = 0; i < texts.size(); ++i) add(aliases[i], texts[i]);
  }

  // Returns the text in this language, or nothing if the text or one of its pieces lacks the language.
  std::optional<string> wordsOf(const Text& text, const string& language, int depth = 0) const {
    if (depth > deepestComposition) text.fail("contains itself");
    if (text.pieces.empty()) {
      auto words = text.words.find(language);
      return words == text.words.end() ? std::nullopt : std::optional(words->second);
    }
    string whole;
    for (std::size_t place = 0; place < text.pieces.size(); ++place) {
      const string& piece = text.pieces[place];
      std::optional<string> words;
      if (isQuoted(piece) || std::isdigit(piece.front()))
        words = unquoted(piece);
      else if (auto other = texts_.find(piece); other != texts_.end())
        words = wordsOf(other->second, language, depth + 1);
      else
        text.fail("there is no text " + piece);
      if (!words) return {};
      whole = place == 0 ? *words : replaced(whole, fmt::format("${}", place), *words);
    }
    if (whole.find('$') != whole.npos)
      text.fail(fmt::format("has an unused placeholder in {}: {}", language, whole));
    return whole;
  }

  std::map<string, Text> texts_;  // by alias
};

}  // namespace

int main(int count, char** arguments) try {
  if (count < 3) throw std::runtime_error("texts FOLDER FILE.txt...");
  Texts texts;
  for (int i = 2; i < count; ++i) texts.read(arguments[i]);

  fs::path folder = arguments[1];
  fs::create_directories(folder);
  for (const auto& [name, xml] : texts.tables())
    if (!(std::ofstream(folder / (name + ".xml"), std::ios::binary) << xml))
      throw std::runtime_error("can't write " + name);
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
