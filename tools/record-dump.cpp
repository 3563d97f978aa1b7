// Shows what a packet's payload, a stream or a file of a saved state holds, and writes such a text back.
//
//   record-dump FILE             prints it; account keys, resume tokens and purchase tickets are masked
//   record-dump --secrets FILE   prints those, too; only such a text can be written back
//   record-dump --write FILE     turns a printed text into the bytes that it came from
#include <fmt/format.h>

#include <cstdio>
#include <string>

#include "base/Files.h"
#include "codec/Payload.h"
#include "codec/RecordText.h"

static int fail(std::string_view what) {
  fmt::print(stderr, "record-dump: {}\n", what);
  return 1;
}
static int output(std::string_view bytes) {
  return std::fwrite(bytes.data(), 1, bytes.size(), stdout) == bytes.size() ? 0 : 1;
}

constexpr std::string_view payloadMark = "# payload\n";

static int print(std::string_view bytes, Secrets secrets) {
  std::string_view stream = bytes;
  bool payload = !streamType(bytes);
  if (payload) stream = unpackStream(bytes).value_or("");
  const WireType* type = streamType(stream);
  if (!type) return fail("this is neither a payload nor a stream of known records");
  auto value = type->make();
  if (!readStream(stream, *type, value.get())) return fail("the stream is broken");
  return output(std::string(payload ? payloadMark : "") + recordText(*type, value.get(), secrets));
}

static int write(std::string_view text) {
  const WireType* type = recordTextType(text);
  if (!type) return fail("the first line names no known record");
  auto value = type->make();
  readRecordText(text, *type, value.get());
  std::string stream = writeStream(*type, value.get());
  return output(text.starts_with(payloadMark) ? packStream(stream) : stream);
}

int main(int count, char** arguments) {
  std::string option = count == 3 ? arguments[1] : "";
  if (count < 2 || count > 3 || (count == 3 && option != "--secrets" && option != "--write"))
    return fail("usage: record-dump [--secrets | --write] FILE");
  auto content = readFile(arguments[count - 1]);
  if (!content) return fail("the file can't be read");
  try {
    if (option == "--write") return write(*content);
    return print(*content, option == "--secrets" ? Secrets::Shown : Secrets::Masked);
  } catch (const std::exception& error) {
    return fail(error.what());
  }
}
