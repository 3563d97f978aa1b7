#include "base/Format.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>

namespace {

// A number written as 0.DIGITS x 10^point. The places after the digits are zeros.
struct Decimal {
  std::string digits;
  int point = 0;
  bool negative = false;

  explicit Decimal(int64 number) : digits(fmt::format("{}", number)), negative(number < 0) {
    if (negative) digits.erase(0, 1);
    point = static_cast<int>(digits.size());
  }
  Decimal(double number, int significant) : negative(number < 0) {
    char written[32] = {};  // d.ddde+xx
    std::to_chars(written, std::end(written), std::abs(number), std::chars_format::scientific,
                  significant - 1);
    char* exponent = std::strchr(written, 'e');
    digits.assign(written + 1, exponent);
    digits[0] = written[0];
    point = std::atoi(exponent + 1) + 1;
  }

  char at(int place) const {
    return place >= 0 && place < static_cast<int>(digits.size()) ? digits[place] : '0';
  }

  void roundTo(int decimals) {
    int kept = point + decimals;
    if (kept >= static_cast<int>(digits.size())) return;
    bool up = at(kept) >= '5';
    digits.resize(std::max(kept, 0));
    if (!up) return;
    std::size_t last = digits.find_last_not_of('9');
    if (last == std::string::npos) {
      digits = "1";
      point = std::max(point, -decimals) + 1;
    } else {
      digits.resize(last + 1);
      ++digits[last];
    }
  }
  void trim() { digits.erase(digits.find_last_not_of('0') + 1); }
};

struct NumberFormat {
  int whole = 1;  // at least this many digits before the point
  int decimals = 0, mostDecimals = 0;
  bool thousands = false;

  explicit NumberFormat(std::string_view format) {
    if (char kind = format[0]; kind == 'N' || kind == 'F' || kind == 'D') {
      int digits = kind == 'D' ? 1 : 2;
      std::from_chars(format.data() + 1, format.data() + format.size(), digits);
      (kind == 'D' ? whole : decimals) = digits;
      mostDecimals = decimals;
      thousands = kind == 'N';
      return;
    }
    std::string_view before = format.substr(0, format.find('.'));
    std::string_view behind = format.substr(std::min(before.size() + 1, format.size()));
    whole = static_cast<int>(std::ranges::count(before, '0'));
    decimals = static_cast<int>(std::ranges::count(behind, '0'));
    mostDecimals = static_cast<int>(behind.size());
    thousands = before.find(',') != before.npos;
  }
};

std::string written(Decimal number, const NumberFormat& format) {
  number.roundTo(format.mostDecimals);
  number.trim();
  std::string text;
  if (number.negative && !number.digits.empty()) text += '-';
  int whole = std::max(number.digits.empty() ? 0 : number.point, format.whole);
  for (int place = whole; place > 0; --place) {
    text += number.at(number.point - place);
    if (format.thousands && place > 1 && place % 3 == 1) text += ',';
  }
  int decimals = std::max(format.decimals, static_cast<int>(number.digits.size()) - number.point);
  if (number.digits.empty()) decimals = format.decimals;
  if (decimals > 0) text += '.';
  for (int place = 0; place < decimals; ++place) text += number.at(number.point + place);
  return text;
}

std::string shortest(Decimal number, int significant) {
  static const NumberFormat plain("0.####################");
  number.trim();
  int exponent = number.point - 1;
  if (number.digits.empty() || (exponent >= -5 && exponent < significant)) return written(number, plain);
  std::string text = number.negative ? "-" : "";
  text += number.digits[0];
  if (number.digits.size() > 1) text += '.' + number.digits.substr(1);
  return text + fmt::format("E{:+03}", exponent);
}

std::string numberWritten(double number, int significant, std::string_view format) {
  if (std::isnan(number)) return "NaN";
  if (std::isinf(number)) return number > 0 ? "Infinity" : "-Infinity";
  Decimal decimal(number, significant);
  return format.empty() ? shortest(decimal, significant) : written(decimal, NumberFormat(format));
}

}  // namespace

std::string FormatValue::text(std::string_view format) const {
  if (auto* text = std::get_if<std::string>(&value_)) return *text;
  if (auto* number = std::get_if<double>(&value_)) return numberWritten(*number, 15, format);
  if (auto* number = std::get_if<float>(&value_)) return numberWritten(*number, 7, format);
  int64 number = std::get<int64>(value_);
  return format.empty() ? fmt::format("{}", number) : written(Decimal(number), NumberFormat(format));
}

std::string fillText(std::string_view format, std::initializer_list<FormatValue> values) {
  std::string text;
  for (std::size_t open; (open = format.find('{')) != format.npos;) {
    text += format.substr(0, open);
    format.remove_prefix(open);
    std::string_view inside = format.substr(1, format.find('}') - 1);
    std::size_t index = values.size();
    const char* end = inside.data() + inside.size();
    const char* rest = std::from_chars(inside.data(), end, index).ptr;
    if (index < values.size() && inside.size() + 1 < format.size() && (rest == end || *rest == ':')) {
      text += values.begin()[index].text(std::string_view(std::min(rest + 1, end), end));
      format.remove_prefix(inside.size() + 2);
    } else {
      text += '{';
      format.remove_prefix(1);
    }
  }
  return text += format;
}

int64 utf16Length(std::string_view text) {
  int64 length = 0;
  for (unsigned char byte : text) length += (byte < 0x80 || byte >= 0xC0) + (byte >= 0xF0);
  return length;
}
