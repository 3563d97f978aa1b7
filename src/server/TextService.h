// A WebSocket service that answers texts with texts, for people on this machine.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <thread>

class TextService {
 public:
  // Called on a thread of the service's own. No answer leaves the question open.
  using Answer = std::function<std::optional<std::string>(std::string_view question)>;

  // When more callers come, the first ones are sent away.
  explicit TextService(std::size_t mostCallers);
  ~TextService();
  // Port 0 picks a free one. Gives the port, or 0 when it can't be had.
  int listen(int port, Answer answer);

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
  std::thread thread_;
};
