#include "server/TextService.h"

#include <deque>

#include "codec/Acceptor.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::ip::tcp;
using Error = boost::system::error_code;

struct TextService::Inside {
  explicit Inside(std::size_t mostCallers) : mostCallers(mostCallers) {}

  const std::size_t mostCallers;
  asio::io_context io{1};
  asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(io);
};

namespace {

constexpr std::size_t longestQuestion = 512;  // bytes: enough for a chat message to translate

// A connected client, which may send any number of texts.
class Caller : public std::enable_shared_from_this<Caller> {
 public:
  Caller(tcp::socket socket, const TextService::Answer& answer)
      : socket_(std::move(socket)), answer_(answer) {
    socket_.set_option(beast::websocket::stream_base::timeout::suggested(beast::role_type::server));
    socket_.read_message_max(longestQuestion);
  }

  void start() {
    socket_.async_accept([self = shared_from_this()](Error error) {
      if (!error) self->read();
    });
  }

  void sendAway() { beast::get_lowest_layer(socket_).close(); }

 private:
  void read() {
    question_.clear();
    socket_.async_read(question_, [self = shared_from_this()](Error error, std::size_t) {
      if (error) return;
      auto answer = self->answer_(beast::buffers_to_string(self->question_.data()));
      if (!answer) return self->read();
      self->text_ = std::move(*answer);
      self->socket_.async_write(asio::buffer(self->text_), [self](Error error, std::size_t) {
        if (!error) self->read();
      });
    });
  }

  beast::websocket::stream<beast::tcp_stream> socket_;
  TextService::Answer answer_;
  beast::flat_buffer question_;
  std::string text_;
};

class Door : public Acceptor {
 public:
  Door(asio::io_context& io, TextService::Answer answer, std::size_t mostCallers)
      : Acceptor(io), answer_(std::move(answer)), mostCallers_(mostCallers) {}

 private:
  void admit(tcp::socket socket) override {
    auto caller = std::make_shared<Caller>(std::move(socket), answer_);
    caller->start();
    std::erase_if(callers_, [](const auto& other) { return other.expired(); });
    callers_.push_back(caller);
    if (callers_.size() <= mostCallers_) return;
    callers_.front().lock()->sendAway();
    callers_.pop_front();
  }

  TextService::Answer answer_;
  std::size_t mostCallers_;
  std::deque<std::weak_ptr<Caller>> callers_;
};

}  // namespace

TextService::TextService(std::size_t mostCallers)
    : inside_(std::make_unique<Inside>(mostCallers)), thread_([this] { inside_->io.run(); }) {}

TextService::~TextService() {
  inside_->io.stop();
  thread_.join();
}

int TextService::listen(int port, Answer answer) {
  auto door = std::make_shared<Door>(inside_->io, std::move(answer), inside_->mostCallers);
  port = door->open(port);
  if (port) asio::post(inside_->io, [door] { door->next(); });
  return port;
}
