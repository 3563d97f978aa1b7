// Makes the design tables from the sheets in assets/balance:  balance FOLDER SHEET.txt...
// assets/balance/pace.txt explains how sheets are written.
#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

#include "base/Files.h"

namespace {

namespace fs = std::filesystem;
using std::string, std::string_view, std::vector;

struct Value {
  Value(double number = 0) : number(number) {}
  Value(string text) : text(std::move(text)), isText(true) {}

  double number = 0;
  string text;
  bool isText = false;
  std::shared_ptr<vector<Value>> items;  // shared by copies

  const vector<Value>& list() const {
    static const vector<Value> none;
    return items ? *items : none;
  }
  string str() const {
    if (isText) return text;
    if (number == std::trunc(number) && std::abs(number) < 1e15) return fmt::format("{:.0f}", number + 0.);
    return fmt::format("{:.6g}", number);
  }
};

// A rule, a list in brackets, or a number that is calculated when it is first used.
struct Rule {
  vector<string> parameters;
  string body;
};

bool isName(char sign) { return std::isalnum(static_cast<unsigned char>(sign)) || sign == '_'; }
string_view trimmed(string_view text) {
  auto begin = text.find_first_not_of(" \t\r"), end = text.find_last_not_of(" \t\r");
  return begin == text.npos ? string_view() : text.substr(begin, end - begin + 1);
}

// The values and rules that expressions can use. Names of a row or a loop hide others with the same name
// until the row or the loop ends.
struct Names {
  std::map<string, Value, std::less<>> values;
  std::map<string, Rule, std::less<>> rules;
  int depth = 0;  // how many expressions are being calculated, each for the one before it
};

class Cover {
 public:
  explicit Cover(Names& names) : names_(names) {}
  ~Cover() {
    for (auto old = covered_.rbegin(); old != covered_.rend(); ++old) {
      if (old->second)
        names_.values[old->first] = std::move(*old->second);
      else
        names_.values.erase(old->first);
    }
  }
  void set(const string& name, Value value) {
    auto found = names_.values.find(name);
    covered_.emplace_back(name, found == names_.values.end() ? std::nullopt : std::optional(found->second));
    names_.values[name] = std::move(value);
  }

 private:
  Names& names_;
  vector<std::pair<string, std::optional<Value>>> covered_;
};

struct Cell {
  string column, text;  // without a column: belongs to the next column that has no cell
};

vector<Cell> cellsOf(string_view text);
Value valueOf(string_view text, Names& names);

// Rounds to this many significant digits.
double rounded(double number, double digits) {
  if (number == 0) return number;
  double unit = std::pow(10, std::floor(std::log10(std::abs(number))) + 1 - std::max(digits, 1.));
  return unit < 1 ? std::round(number * std::round(1 / unit)) / std::round(1 / unit)
                  : std::round(number / unit) * unit;
}

// Returns the position of a text in a list, or 0 if it isn't in the list.
double placeOf(const Value& text, const vector<Value>& list) {
  auto found = std::ranges::find(list, text.str(), &Value::str);
  return found == list.end() ? 0. : static_cast<double>(found - list.begin() + 1);
}

// Returns the value at a place between two numbers of the list, growing evenly in percent.
double between(const vector<Value>& list, double place) {
  place = std::clamp(place, 1., static_cast<double>(list.size()));
  auto below = std::min(static_cast<std::size_t>(place), list.size() - 1);
  double from = list.at(below - 1).number, to = list.at(below).number;
  return from * std::pow(to / from, place - static_cast<double>(below));
}

// The functions of expressions, apart from `if`, `sum` and the sheets' own rules.
using Given = const vector<Value>&;
struct Function {
  string_view name;
  std::size_t values;  // how many it takes
  double (*result)(Given);
};
constexpr Function functions[] = {
    {"floor", 1, [](Given given) { return std::floor(given[0].number); }},
    {"ceil", 1, [](Given given) { return std::ceil(given[0].number); }},
    {"log", 1, [](Given given) { return std::log(given[0].number); }},
    {"min", 2, [](Given given) { return std::min(given[0].number, given[1].number); }},
    {"max", 2, [](Given given) { return std::max(given[0].number, given[1].number); }},
    {"round", 2, [](Given given) { return rounded(given[0].number, given[1].number); }},
    {"find", 2, [](Given given) { return placeOf(given[1], given[0].list()); }},
    {"between", 2, [](Given given) { return between(given[0].list(), given[1].number); }}};

// Calculates an expression while reading it.
class Expression {
 public:
  Expression(string_view text, Names& names) : rest_(text), names_(names) {}

  Value value() {
    constexpr int deepest = 200;
    if (names_.depth == deepest) throw std::runtime_error("\"" + string(rest_) + "\" needs itself");
    ++names_.depth;
    Value value = comparison();
    --names_.depth;
    if (!trimmed(rest_).empty()) throw std::runtime_error("can't read " + string(rest_));
    return value;
  }

 private:
  bool take(string_view sign) {
    rest_ = rest_.substr(std::min(rest_.find_first_not_of(' '), rest_.size()));
    if (!rest_.starts_with(sign)) return false;
    rest_.remove_prefix(sign.size());
    return true;
  }
  void need(string_view sign) {
    if (!take(sign)) throw std::runtime_error("misses " + string(sign) + " before " + string(rest_));
  }

  Value comparison() {
    Value left = sum();
    if (take("==")) return left.str() == sum().str();
    if (take("!=")) return left.str() != sum().str();
    if (take("<=")) return left.number <= sum().number;
    if (take(">=")) return left.number >= sum().number;
    if (take("<")) return left.number < sum().number;
    if (take(">")) return left.number > sum().number;
    return left;
  }
  Value sum() {
    Value left = product();
    for (;;) {
      if (take("+"))
        left = left.number + product().number;
      else if (take("-"))
        left = left.number - product().number;
      else
        return left;
    }
  }
  Value product() {
    Value left = power();
    for (;;) {
      if (take("*"))
        left = left.number * power().number;
      else if (take("/"))
        left = left.number / power().number;
      else if (take("%"))
        left = std::fmod(left.number, power().number);
      else
        return left;
    }
  }
  Value power() {
    if (take("-")) return -power().number;
    Value left = one();
    return take("^") ? Value(std::pow(left.number, power().number)) : left;
  }
  Value one() {
    if (take("(")) {
      Value value = comparison();
      need(")");
      return value;
    }
    if (take("'")) {
      string text(rest_.substr(0, rest_.find('\'')));
      rest_.remove_prefix(text.size());
      need("'");
      return text;
    }
    double number;
    string_view digits = rest_.substr(0, rest_.find(".."));
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    if (error == std::errc()) {
      rest_.remove_prefix(static_cast<std::size_t>(end - rest_.data()));
      return number;
    }
    auto length = std::min(static_cast<std::size_t>(std::ranges::find_if_not(rest_, isName) - rest_.begin()),
                           rest_.size());
    string name(rest_.substr(0, length));
    rest_.remove_prefix(length);
    if (take("(")) return call(name);
    auto found = names_.values.find(name);
    if (found == names_.values.end()) {
      if (skipped_) {
        if (take("[")) comparison(), need("]");
        return 0;
      }
      auto rule = names_.rules.find(name);
      if (rule == names_.rules.end()) throw std::runtime_error("there is no \"" + name + "\"");
      found = names_.values.emplace(name, worked(rule->second.body)).first;
    }
    if (!take("[")) return found->second;
    double place = comparison().number;
    need("]");
    if (skipped_) return 0;
    if (place < 1 || place > static_cast<double>(found->second.list().size()))
      throw std::runtime_error(fmt::format("{} has no {}", name, place));
    return found->second.list()[static_cast<std::size_t>(place) - 1];
  }

  Value worked(string_view body) {
    if (!body.starts_with('[')) return Expression(body, names_).value();
    Value list;
    list.items = std::make_shared<vector<Value>>();
    for (const Cell& cell : cellsOf(body.substr(1, body.find(']') - 1)))
      list.items->push_back(valueOf(cell.text, names_));
    return list;
  }

  Value call(const string& name) {
    if (name == "if") return choice();
    if (name == "sum") return total();
    vector<Value> given;
    while (!take(")")) {
      given.push_back(comparison());
      take(",");
    }
    if (skipped_) return 0;
    auto check = [&](std::size_t wanted) {
      if (given.size() != wanted) throw std::runtime_error(name + " has the wrong number of values");
    };
    if (auto own = names_.rules.find(name); own != names_.rules.end()) {
      check(own->second.parameters.size());
      Cover cover(names_);
      for (std::size_t i = 0; i < given.size(); ++i) cover.set(own->second.parameters[i], given[i]);
      return Expression(own->second.body, names_).value();
    }
    auto function = std::ranges::find(functions, name, &Function::name);
    if (function == std::end(functions)) throw std::runtime_error("no function is called " + name);
    check(function->values);
    return function->result(given);
  }

  // Reads the rest of "if(condition, value, otherwise)".
  Value choice() {
    bool yes = comparison().number != 0;
    need(",");
    Value first = skippedUnless(yes);
    need(",");
    Value second = skippedUnless(!yes);
    need(")");
    return yes ? first : second;
  }
  Value skippedUnless(bool counts) {
    skipped_ += !counts;
    Value value = comparison();
    skipped_ -= !counts;
    return value;
  }

  // Reads the rest of "sum(i = 1..9, i * i)".
  Value total() {
    string counter(trimmed(rest_.substr(0, rest_.find('='))));
    rest_.remove_prefix(rest_.find('=') + 1);
    double from = comparison().number;
    need("..");
    double to = comparison().number, total = 0;
    need(",");
    string_view body = rest_;
    for (double i = from; i <= to; ++i) {
      Cover cover(names_);
      cover.set(counter, i);
      rest_ = body;
      total += comparison().number;
    }
    need(")");
    return total;
  }

  string_view rest_;
  Names& names_;
  int skipped_ = 0;
};

// Returns the text with its expressions in braces replaced by their values. If the text is a single
// expression, its value stays a number.
Value filled(string_view text, Names& names) {
  string result;
  while (!text.empty()) {
    auto open = std::min(text.find('{'), text.size()), close = text.find('}', open);
    if (open < text.size() && close == text.npos) throw std::runtime_error("a { without }");
    result += text.substr(0, open);
    if (open == text.size()) break;
    Value value = Expression(text.substr(open + 1, close - open - 1), names).value();
    if (result.empty() && open == 0 && close + 1 == text.size()) return value;
    result += value.str();
    text.remove_prefix(close + 1);
  }
  return result;
}

// Returns the text as a value. If it begins with a number, it can also be used as that number.
Value valueOf(string_view text, Names& names) {
  Value value = filled(text, names);
  if (value.isText) std::from_chars(value.text.data(), value.text.data() + value.text.size(), value.number);
  return value;
}

struct Line {
  string place;
  std::size_t indent;
  string text;
  vector<Cell> cells;
};

vector<Cell> cellsOf(string_view text) {
  vector<Cell> cells;
  while (!(text = trimmed(text)).empty()) {
    std::size_t end = 0, equals = text.npos;
    bool quoted = false, braced = false;
    for (; end < text.size() && (quoted || braced || text[end] != ' '); ++end) {
      if (text[end] == '"' && !braced) quoted = !quoted;
      if (text[end] == '{') braced = true;
      if (text[end] == '}') braced = false;
      if (text[end] == '=' && !quoted && !braced && equals == text.npos) equals = end;
    }
    if (quoted) throw std::runtime_error(string(text) + " has no closing \"");
    string_view word = text.substr(0, end);
    Cell& cell = cells.emplace_back();
    if (equals != text.npos) {
      cell.column = word.substr(0, equals);
      word.remove_prefix(equals + 1);
    }
    if (word.size() > 1 && word.starts_with('"')) word = word.substr(1, word.size() - 2);
    cell.text = word;
    text.remove_prefix(end);
  }
  return cells;
}

struct Block {
  vector<string> parameters;  // after its name
  vector<Line> lines;
};

class Sheets {
 public:
  std::map<string, string> tables;  // XML by name

  void read(const fs::path& path) {
    const auto text = readFile(path);
    if (!text) throw std::runtime_error(path.string() + " can't be read");
    vector<Line>& lines = sheets_.emplace_back();
    int number = 0;
    for (string_view rest = *text; !rest.empty();) {
      string_view line = rest.substr(0, rest.find('\n'));
      rest.remove_prefix(std::min(line.size() + 1, rest.size()));
      ++number;
      line = line.substr(0, line.find(" # "));
      if (trimmed(line).empty() || trimmed(line).front() == '#') continue;
      lines.push_back({fmt::format("{}:{}", path.filename().string(), number),
                       line.find_first_not_of(' '),
                       string(trimmed(line)),
                       {}});
    }
    eachOf(lines, [this](Line& line, std::span<Line> inner) { name(line, inner); });
  }

  void make() {
    for (vector<Line>& lines : sheets_) run(lines);
    for (auto& [name, xml] : tables) xml += "</root>\n";
  }

 private:
  // Calls `take` with each line and the lines that are indented below it.
  template <class Take>
  void eachOf(std::span<Line> lines, const Take& take) {
    for (std::size_t at = 0; at < lines.size();) {
      std::size_t next = at + 1;
      while (next < lines.size() && lines[next].indent > lines[at].indent) ++next;
      try {
        take(lines[at], lines.subspan(at + 1, next - at - 1));
      } catch (const std::exception& error) {
        string fault = error.what();
        throw std::runtime_error(fault.find(".txt:") == string::npos ? lines[at].place + ": " + fault
                                                                     : fault);
      }
      at = next;
    }
  }

  // Notes the name of a value, a rule or a block. This is done in all sheets before any row is made, so their
  // order doesn't matter.
  void name(const Line& line, std::span<Line> inner) {
    string text = line.text.substr(line.text.find(' ') + 1);
    if (line.text.starts_with("let ")) {
      for (const Line& more : inner) text += ' ' + more.text;
      let(text);
    } else if (line.text.starts_with("block ")) {
      Block& block = blocks_[text.substr(0, text.find(' '))];
      block.lines.assign(inner.begin(), inner.end());
      for (Cell& cell : cellsOf(text)) block.parameters.push_back(cell.text);
    }
  }

  void run(std::span<Line> lines) {
    eachOf(lines, [this](Line& line, std::span<Line> inner) { run(line, inner); });
  }

  void run(Line& line, std::span<Line> inner) {
    string_view text = line.text, word = text.substr(0, text.find(' ')),
                rest = trimmed(text.substr(word.size()));
    if (word == "let" || word == "block") return;
    if (word == "for") return repeat(rest, inner);
    if (word == "if") {
      if (Expression(rest, names_).value().number != 0) run(inner);
      return;
    }
    if (!inner.empty()) throw std::runtime_error("no line can be indented below this one");
    if (auto block = blocks_.find(string(word)); block != blocks_.end()) {
      Cover cover(names_);
      vector<Cell> given = cellsOf(line.text);
      if (given.size() != block->second.parameters.size())
        throw std::runtime_error("the number of values is wrong");
      for (std::size_t i = 1; i < given.size(); ++i)
        cover.set(block->second.parameters[i], valueOf(given[i].text, names_));
      return run(block->second.lines);
    }
    if (word == "table") {
      table_ = filled(rest, names_).str();
      columns_.clear();
      all_.clear();
      tables.try_emplace(table_, "<root>\n");
    } else if (word == "columns") {
      columns_.clear();
      for (Cell& cell : cellsOf(rest)) columns_.push_back(cell.text);
    } else if (word == "all") {
      all_ = cellsOf(rest);
    } else if (word == "also") {
      std::ranges::move(cellsOf(rest), std::back_inserter(all_));
    } else {
      if (line.cells.empty()) line.cells = cellsOf(line.text);
      row(line.cells);
    }
  }

  void let(string_view text) {
    auto equals = text.find('=');
    string_view name = trimmed(text.substr(0, equals));
    Rule rule{{}, string(trimmed(text.substr(equals + 1)))};
    auto open = std::min(name.find('('), name.size());
    string_view parameters = name.substr(open, name.find(')') - open);
    while (!parameters.empty()) {
      string_view parameter = parameters.substr(1, parameters.find(',', 1) - 1);
      rule.parameters.emplace_back(trimmed(parameter));
      parameters.remove_prefix(parameter.size() + 1);
    }
    if (!names_.rules.emplace(name.substr(0, open), std::move(rule)).second)
      throw std::runtime_error("there are two of this name");
  }

  void repeat(string_view text, std::span<Line> inner) {
    auto equals = text.find('='), dots = text.find("..");
    if (equals == text.npos || dots == text.npos) throw std::runtime_error("write: for name = 1..9");
    string name(trimmed(text.substr(0, equals)));
    double from = Expression(text.substr(equals + 1, dots - equals - 1), names_).value().number,
           to = Expression(text.substr(dots + 2), names_).value().number;
    for (double i = from; i <= to; ++i) {
      Cover cover(names_);
      cover.set(name, i);
      run(inner);
    }
  }

  void row(const vector<Cell>& cells) {
    if (table_.empty()) throw std::runtime_error("a row belongs under a table");
    Cover cover(names_);
    vector<string> filledColumns;
    const int number = ++rows_[table_];
    string xml = "<item>";
    if (number == 1) xml += "<version>1</version>";  // the table's version
    auto add = [&](const string& column, const string& text) {
      if (std::ranges::find(filledColumns, column) != filledColumns.end()) return true;
      filledColumns.push_back(column);
      Value value = text == "-" ? Value(string()) : valueOf(text, names_);
      cover.set(column.substr(column.starts_with('.')), value);
      string written = value.str();
      if (written.empty()) return false;
      if (column.starts_with('.')) return true;
      xml += '<' + column + '>';
      for (char sign : written) xml += sign == '<' ? "&lt;" : sign == '&' ? "&amp;" : string(1, sign);
      xml += "</" + column + '>';
      return true;
    };
    cover.set("row", static_cast<double>(number));
    auto addAll = [&](const vector<Cell>& some) {
      std::size_t next = 0;
      for (const Cell& cell : some) {
        auto dots = cell.column.find("..");
        if (dots != cell.column.npos) {  // level_{1..30}
          auto open = cell.column.find('{'), close = cell.column.find('}');
          double from = Expression(string_view(cell.column).substr(open + 1, dots - open - 1), names_)
                            .value()
                            .number,
                 to = Expression(string_view(cell.column).substr(dots + 2, close - dots - 2), names_)
                          .value()
                          .number;
          for (double i = from; i <= to; ++i) {
            cover.set("i", i);
            if (!add(cell.column.substr(0, open) + Value(i).str() + cell.column.substr(close + 1), cell.text))
              break;
          }
        } else if (!cell.column.empty()) {
          add(cell.column, cell.text);
        } else if (next < columns_.size()) {
          add(columns_[next++], cell.text);
        } else {
          throw std::runtime_error("there are more cells than columns");
        }
      }
    };
    addAll(cells);
    addAll(all_);
    tables[table_] += xml + "</item>\n";
  }

  Names names_;
  string table_;
  vector<string> columns_;
  vector<Cell> all_;
  std::map<string, int> rows_;
  std::map<string, Block> blocks_;
  std::list<vector<Line>> sheets_;
};

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) return std::fputs("balance FOLDER SHEET.txt...\n", stderr), 2;
  fs::path folder = arguments[1];
  fs::create_directories(folder);
  Sheets sheets;
  try {
    for (int i = 2; i < count; ++i) sheets.read(arguments[i]);
    sheets.make();
  } catch (const std::exception& error) {
    return std::fprintf(stderr, "%s\n", error.what()), 1;
  }
  for (const auto& [name, xml] : sheets.tables)
    if (!(std::ofstream(folder / (name + ".xml"), std::ios::binary) << xml))
      return std::perror(name.c_str()), 1;
}
