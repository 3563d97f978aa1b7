#include "server/Session.h"

#include <algorithm>

#include "base/Log.h"
#include "codec/Frame.h"

void Session::send(PROTOCOL id, std::string_view payload) {
  if (payload.size() > frame::largestPayload)
    return logError("{} is too large for a message: {} bytes", nameOf(id), payload.size());
  said_.add({static_cast<int32>(id), 0, payload});
  waits_.push_back(false);
}

bool Session::isBehind() const {
  constexpr std::size_t mostUnread = 64 << 10, mostUnstored = 4 << 20;
  return said_.bytes() + link_->unsent() > mostUnread || unstored_.bytes() > mostUnstored;
}

void Session::waitForDisk(std::size_t count) {
  std::fill(waits_.begin() + static_cast<std::ptrdiff_t>(count), waits_.end(), true);
}

void Session::flush(bool isStored) {
  auto send = [this](const Packet& packet) { link_->send(packet); };
  if (isStored) {
    unstored_.each(send);
    unstored_.clear();
  }
  auto waits = waits_.begin();
  said_.each([&](const Packet& packet) { *waits++ && !isStored ? unstored_.add(packet) : send(packet); });
  said_.clear();
  waits_.clear();
}
