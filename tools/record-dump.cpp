// Shows the values of a packet's payload, a stream or a saved file, and turns such a text back into bytes.
//
//   record-dump FILE             prints it; account keys, resume tokens and purchase tickets are masked
//   record-dump --secrets FILE   prints these secrets, too; masked ones can't be written back
//   record-dump --write FILE     turns a printed text into the bytes that it came from
#include <fmt/format.h>

#include <cstdio>
#include <string>

#include "base/Files.h"
#include "codec/RecordDump.h"

static int fail(std::string_view what) {
  fmt::print(stderr, "record-dump: {}\n", what);
  return 1;
}
static int output(std::string_view bytes) {
  return std::fwrite(bytes.data(), 1, bytes.size(), stdout) == bytes.size() ? 0 : 1;
}

int main(int count, char** arguments) {
  std::string option = count == 3 ? arguments[1] : "";
  if (count < 2 || count > 3 || (count == 3 && option != "--secrets" && option != "--write"))
    return fail("usage: record-dump [--secrets | --write] FILE");
  auto content = readFile(arguments[count - 1]);
  if (!content) return fail("the file can't be read");
  try {
    if (option == "--write") return output(dumpedBytes(*content));
    return output(dumpText(*content, option == "--secrets" ? Secrets::Shown : Secrets::Masked));
  } catch (const std::exception& error) {
    return fail(error.what());
  }
}
