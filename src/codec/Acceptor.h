// Accepts connections from this machine, one after the other, until it is closed. A derived class says what
// to do with each. After open(), only the thread that runs its sockets may use it.
#pragma once

#include <utility>  // Asio needs this but doesn't include it
#ifdef __SANITIZE_THREAD__
#define BOOST_ASIO_DISABLE_FENCED_BLOCK  // the sanitizer doesn't support fences
#endif
#include <boost/asio.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <memory>

class Acceptor : public std::enable_shared_from_this<Acceptor> {
 public:
  explicit Acceptor(boost::asio::io_context& io) : acceptor_(io), pause_(io) {}
  virtual ~Acceptor() = default;

  // Opens the port; next() then accepts connections. Port 0 picks a free port. Returns the port, or 0 if it
  // isn't available.
  int open(int port) {
    using boost::asio::ip::tcp;
    boost::system::error_code error;
    acceptor_.open(tcp::v4());
    acceptor_.set_option(tcp::acceptor::reuse_address(true));
    acceptor_.bind({boost::asio::ip::address_v4::loopback(), static_cast<unsigned short>(port)}, error);
    if (!error) acceptor_.listen(boost::asio::socket_base::max_listen_connections, error);
    return error ? 0 : acceptor_.local_endpoint().port();
  }

  void next() {
    acceptor_.async_accept([self = shared_from_this()](boost::system::error_code error, auto socket) {
      if (!self->acceptor_.is_open()) return;
      if (!error) {
        self->admit(std::move(socket));
        return self->next();
      }
      // Accepting has failed, for example because too many files are open: try again in a moment.
      self->pause_.expires_after(std::chrono::milliseconds(100));
      self->pause_.async_wait([self](auto) { self->next(); });
    });
  }

  void close() {
    boost::system::error_code ignored;
    acceptor_.close(ignored);
  }

 protected:
  virtual void admit(boost::asio::ip::tcp::socket socket) = 0;

 private:
  boost::asio::ip::tcp::acceptor acceptor_;
  boost::asio::steady_timer pause_;
};
