#include "codec/RecordDump.h"

#include <fmt/format.h>

#include <charconv>

#include "codec/Deflate.h"
#include "codec/Payload.h"

namespace {

constexpr std::string_view payloadMark = "# payload\n", originalMark = "\n# as it was written, compressed\n";
constexpr std::size_t bytesInLine = 48;

std::string valuesOf(std::string_view bytes, Secrets secrets) {
  bool payload = !streamType(bytes);
  std::string_view stream = payload ? unpackStream(bytes).value_or("") : bytes;
  const WireType* type = streamType(stream);
  auto value = type ? type->make() : nullptr;
  if (!value) throw RecordTextError("this is neither a payload nor a stream of known records");
  if (!readStream(stream, *type, value.get())) throw RecordTextError("the stream is damaged");
  return std::string(payload ? payloadMark : "") + recordText(*type, value.get(), secrets);
}

// Returns the values as bytes again. These can differ from the bytes that the values were read from.
std::string bytesOf(std::string_view values) {
  const WireType* type = recordTextType(values);
  auto value = type ? type->make() : nullptr;
  if (!value) throw RecordTextError("the first line isn't the name of a known record");
  readRecordText(values, *type, value.get());
  std::string stream = writeStream(*type, value.get());
  return values.starts_with(payloadMark) ? packStream(stream) : stream;
}

std::string hexLines(std::string_view bytes) {
  std::string lines;
  for (std::size_t at = 0; at < bytes.size(); at += bytesInLine) {
    lines += "# ";
    for (unsigned char byte : bytes.substr(at, bytesInLine)) lines += fmt::format("{:02x}", byte);
    lines += '\n';
  }
  return lines;
}

std::string fromHexLines(std::string_view lines) {
  std::string digits(lines), bytes;
  std::erase_if(digits, [](char sign) { return sign == '#' || sign == ' ' || sign == '\n'; });
  for (std::size_t at = 0; at + 1 < digits.size(); at += 2) {
    uint8 byte = 0;
    std::from_chars(&digits[at], &digits[at + 2], byte, 16);
    bytes += static_cast<char>(byte);
  }
  return bytes;
}

}  // namespace

std::string dumpText(std::string_view bytes, Secrets secrets) {
  std::string values = valuesOf(bytes, secrets);
  if (values != valuesOf(bytes, Secrets::Shown) || bytesOf(values) == bytes) return values;
  return values + std::string(originalMark) + hexLines(deflate(bytes));
}

std::string dumpedBytes(std::string_view text) {
  std::size_t mark = text.find(originalMark);
  std::string written = bytesOf(text.substr(0, mark));
  if (mark == text.npos) return written;
  auto inflated = inflate(fromHexLines(text.substr(mark + originalMark.size())));
  if (!inflated) throw RecordTextError("the bytes after the values are damaged");
  std::string original(*inflated);
  return bytesOf(valuesOf(original, Secrets::Shown)) == written ? original : written;
}
