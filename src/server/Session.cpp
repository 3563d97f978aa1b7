#include "server/Session.h"

#include "base/Log.h"
#include "codec/Frame.h"

void Session::send(PROTOCOL id, std::string_view payload) {
  if (payload.size() > frame::largestPayload)
    return logError("{} is too large to be sent: {} bytes", nameOf(id), payload.size());
  said_.add({static_cast<int32>(id), 0, payload});
}

bool Session::isBehind() const {
  constexpr std::size_t mostUnread = 64 << 10;
  return said_.bytes() + link_->unsent() > mostUnread;
}

void Session::flush() {
  said_.each([this](const Packet& packet) { link_->send(packet); });
  said_.clear();
}
