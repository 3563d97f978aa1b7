#include "server/TextService.h"

#include <utility>  // which Asio forgets
#ifdef __SANITIZE_THREAD__
#define BOOST_ASIO_DISABLE_FENCED_BLOCK  // the sanitizer knows no fences
#endif
#include <boost/asio.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>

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

constexpr std::size_t longestQuestion = 512;  // a line of chat and what it comes with

// One who asks, as often as he likes.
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

class Door : public std::enable_shared_from_this<Door> {
 public:
  Door(asio::io_context& io, TextService::Answer answer, std::size_t mostCallers)
      : acceptor_(io, tcp::v4()), pause_(io), answer_(std::move(answer)), mostCallers_(mostCallers) {}

  int open(int port) {
    Error error;
    acceptor_.set_option(tcp::acceptor::reuse_address(true));
    acceptor_.bind({asio::ip::address_v4::loopback(), static_cast<unsigned short>(port)}, error);
    if (!error) acceptor_.listen(asio::socket_base::max_listen_connections, error);
    return error ? 0 : acceptor_.local_endpoint().port();
  }

  void next() {
    acceptor_.async_accept([self = shared_from_this()](Error error, tcp::socket socket) {
      if (!error) {
        self->admit(std::make_shared<Caller>(std::move(socket), self->answer_));
        return self->next();
      }
      // No more connections can be had just now.
      self->pause_.expires_after(std::chrono::milliseconds(100));
      self->pause_.async_wait([self](Error) { self->next(); });
    });
  }

 private:
  void admit(const std::shared_ptr<Caller>& caller) {
    caller->start();
    std::erase_if(callers_, [](const auto& other) { return other.expired(); });
    callers_.push_back(caller);
    if (callers_.size() <= mostCallers_) return;
    callers_.front().lock()->sendAway();
    callers_.pop_front();
  }

  tcp::acceptor acceptor_;
  asio::steady_timer pause_;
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
