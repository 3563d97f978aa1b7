#include "codec/Frame.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "base/Clock.h"
#include "base/Log.h"

static_assert(std::endian::native == std::endian::little);

namespace {

template <class Number>
void put(std::string& out, Number number) {
  out.append(reinterpret_cast<const char*>(&number), sizeof number);
}

template <class Number>
Number take(std::string_view& bytes) {
  Number number;
  std::memcpy(&number, bytes.data(), sizeof number);
  bytes.remove_prefix(sizeof number);
  return number;
}

void putHeader(std::string& out, std::size_t size, int32 seqNo, int32 protocol) {
  put(out, static_cast<int32>(size));
  put(out, seqNo);
  put(out, static_cast<int16>(protocol));
}

}  // namespace

bool appendFrames(std::string& out, const Packet& packet) {
  std::string_view rest = packet.payload;
  std::size_t size = frame::header + rest.size();
  if (size > frame::largestMessage) return false;
  if (size <= frame::largest) {
    putHeader(out, size, packet.seqNo, packet.protocol);
    out += rest;
    return true;
  }
  std::size_t count = (rest.size() + frame::fragmentData - 1) / frame::fragmentData;
  for (std::size_t index = 0; index < count; ++index) {
    std::string_view data = rest.substr(0, frame::fragmentData);
    rest.remove_prefix(data.size());
    putHeader(out, frame::header + frame::fragmentHeader + data.size(), packet.seqNo, frame::fragment);
    put(out, static_cast<int16>(count));
    put(out, static_cast<int16>(index));
    put(out, static_cast<int16>(packet.protocol));
    put(out, static_cast<int32>(size));
    out += data;
  }
  return true;
}

const Packet* PacketReassembler::add(const Packet& fragment) {
  std::string_view data = fragment.payload;
  if (data.size() <= frame::fragmentHeader || data.size() > frame::fragmentHeader + frame::fragmentData)
    return nullptr;
  auto count = take<uint16>(data), index = take<uint16>(data);
  auto protocol = take<int16>(data);
  auto size = take<int32>(data);
  if (count < 1 || count > frame::fragments || index >= count) return nullptr;

  double now = clock_.seconds();
  if (expected_ && now - lastCame_ > patience) {
    logWarning("a message was never completed: it is dropped");
    expected_ = 0;
  }
  if (expected_ != count) {
    expected_ = count;
    received_ = size_ = 0;
    if (parts_.size() < count) parts_.resize(count);
    for (std::string& part : parts_) part.clear();
    packet_ = {protocol, fragment.seqNo, {}};
    announced_ = size;
  }
  if (!parts_[index].empty()) return nullptr;
  parts_[index] = data;
  size_ += data.size();
  lastCame_ = now;
  if (++received_ < expected_) return nullptr;

  expected_ = 0;
  if (announced_ != static_cast<int64>(frame::header + size_) || size_ > frame::largestPayload) {
    logWarning("a message has {} bytes instead of {}", frame::header + size_, announced_);
    return nullptr;
  }
  whole_.clear();
  for (std::size_t i = 0; i < count; ++i) whole_ += parts_[i];
  packet_.payload = whole_;
  return &packet_;
}

bool FrameReader::read(std::string_view bytes, const std::function<void(const Packet&)>& take) {
  rest_ += bytes;
  std::string_view unread = rest_;
  bool sound = true;
  while (unread.size() >= frame::header) {
    std::string_view header = unread;
    auto size = ::take<int32>(header);
    sound = size >= static_cast<int32>(frame::header) && size <= static_cast<int32>(frame::largest);
    if (!sound || unread.size() < static_cast<std::size_t>(size)) break;
    Packet packet;
    packet.seqNo = ::take<int32>(header);
    packet.protocol = ::take<int16>(header);
    packet.payload = unread.substr(frame::header, static_cast<std::size_t>(size) - frame::header);
    unread.remove_prefix(static_cast<std::size_t>(size));
    if (packet.protocol != frame::fragment)
      take(packet);
    else if (const Packet* whole = reassembler_.add(packet))
      take(*whole);
  }
  rest_.erase(0, rest_.size() - unread.size());  // moves few bytes: less than one frame is left
  return sound;
}
