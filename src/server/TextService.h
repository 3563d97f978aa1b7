// A WebSocket service that answers texts with texts, for programs on this machine.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <thread>

class TextService {
 public:
  // Returns the answer to a text, or nothing if it gets none. Called on the service's own thread.
  using Answer = std::function<std::optional<std::string>(std::string_view question)>;

  // If there are more callers than this, the oldest are disconnected.
  explicit TextService(std::size_t mostCallers);
  ~TextService();
  // Starts the service. Port 0 picks a free port. Returns the port, or 0 if it can't be used.
  int listen(int port, Answer answer);

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
  std::thread thread_;
};
