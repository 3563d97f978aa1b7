#include "ReadAnything.h"

#include <cstdlib>

#include "codec/Payload.h"
#include "codec/RecordText.h"

bool readAnything(std::string_view stream) {
  const WireType* type = streamType(stream);
  if (!type || !type->construct) return false;
  auto value = type->make(), again = type->make();
  if (!readStream(stream, *type, value.get())) return false;
  if (!readStream(writeStream(*type, value.get()), *type, again.get())) std::abort();
  if (recordText(*type, value.get()) != recordText(*type, again.get())) std::abort();
  return true;
}

// For a fuzzer: the input is a stream, and a payload as well.
extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size) {
  std::string_view bytes(reinterpret_cast<const char*>(data), size);
  readAnything(bytes);
  if (auto stream = unpackStream(bytes)) readAnything(*stream);
  return 0;
}
