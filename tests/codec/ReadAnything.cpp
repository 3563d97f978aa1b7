#include "ReadAnything.h"

#include <cstdlib>

#include "codec/Deflate.h"
#include "codec/RecordText.h"
#include "codec/Stream.h"

bool readAnything(std::string_view stream) {
  const WireType* type = streamType(stream);
  if (!type || !type->construct) return false;
  auto value = type->make(), again = type->make();
  if (!readStream(stream, *type, value.get())) return false;
  const std::string written = writeStream(*type, value.get());
  if (written.size() > mostInflated || !readStream(written, *type, again.get())) std::abort();
  if (recordText(*type, value.get()) != recordText(*type, again.get())) std::abort();
  return true;
}
