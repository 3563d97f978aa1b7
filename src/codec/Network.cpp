#include "codec/Network.h"

#include <list>
#include <mutex>

#include "base/Log.h"
#include "codec/Acceptor.h"
#include "codec/Frame.h"

namespace asio = boost::asio;
using asio::ip::tcp;
using Error = boost::system::error_code;

namespace {

// Something that the network's thread must close before it can stop.
class Open {
 public:
  virtual ~Open() = default;
  virtual void end() = 0;
};

}  // namespace

struct Network::Inside {
  explicit Inside(const Clock& clock) : clock(clock) {}

  const Clock& clock;
  asio::io_context io{1};
  asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(io);
  tcp::resolver resolver{io};
  std::list<std::weak_ptr<Open>> open;  // `open` and `ending`: only for the network's thread
  bool ending = false;

  // Runs `call` on the network's thread. If the network is already ending, closes `thing` instead.
  template <class Thing>
  void begin(std::shared_ptr<Thing> thing, std::function<void()> call) {
    asio::post(io, [this, thing = std::move(thing), call = std::move(call)] {
      if (ending) return thing->end();
      add(thing);
      call();
    });
  }
  // Looks up the address of `host` on the network's thread, and then connects to it.
  template <class Thing>
  void begin(std::shared_ptr<Thing> thing, const std::string& host, int port) {
    begin(thing, [=, this] {
      resolver.async_resolve(host, std::to_string(port), [thing](Error error, const auto& addresses) {
        if (error)
          thing->finish();
        else
          thing->connect(addresses);
      });
    });
  }
  void add(const std::shared_ptr<Open>& thing) {
    open.remove_if([](const std::weak_ptr<Open>& other) { return other.expired(); });
    open.push_back(thing);
  }

  void end() {
    ending = true;
    resolver.cancel();
    for (auto& weak : std::exchange(open, {}))
      if (auto thing = weak.lock()) thing->end();
    work.reset();
  }
};

namespace {

class SocketLink : public Link, public Open, public std::enable_shared_from_this<SocketLink> {
 public:
  SocketLink(std::shared_ptr<Network::Inside> network, tcp::socket socket)
      : network_(std::move(network)), socket_(std::move(socket)), reader_(network_->clock) {}

  void handle(LinkHandlers handlers) { handlers_ = std::move(handlers); }

  void connect(const tcp::resolver::results_type& addresses) {
    if (ended_) return;  // closed during the lookup
    asio::async_connect(socket_, addresses, [self = shared_from_this()](Error error, const tcp::endpoint&) {
      if (error || self->ended_) return self->finish(error);
      if (self->handlers_.opened) self->handlers_.opened();
      self->start();
    });
  }

  void start() {
    Error ignored;
    socket_.set_option(tcp::no_delay(true), ignored);
    started_ = true;
    read();
    write();
  }

  bool send(const Packet& packet) override {
    std::lock_guard lock(mutex_);
    if (closed_ || !appendFrames(waiting_, packet)) return false;
    if (waiting_.size() > mostWaiting) {
      logWarning("a peer doesn't read: {} bytes are waiting, connection closed", waiting_.size());
      closeLocked();
      return false;
    }
    if (!std::exchange(called_, true))
      asio::post(network_->io, [self = shared_from_this()] { self->write(); });
    return true;
  }

  std::size_t unsent() override {
    std::lock_guard lock(mutex_);
    return closed_ ? 0 : waiting_.size();
  }

  void close() override {
    std::lock_guard lock(mutex_);
    closeLocked();
  }

  void end() override {
    handlers_ = {};
    finish();
  }

  void finish(Error why = {}) {
    {
      std::lock_guard lock(mutex_);
      closed_ = true;
    }
    if (std::exchange(ended_, true)) return;
    // Only on the client: a server would write a line for each player who leaves.
    if (why && handlers_.opened) logInfo("connection: {}", why.message());
    Error ignored;
    socket_.close(ignored);
    if (auto closed = std::exchange(handlers_, {}).closed) closed();
  }

 private:
  static constexpr std::size_t mostWaiting = 16 << 20;

  void closeLocked() {
    if (std::exchange(closed_, true)) return;
    asio::post(network_->io, [self = shared_from_this()] { self->finish(); });
  }

  void read() {
    socket_.async_read_some(
        asio::buffer(arrived_), [self = shared_from_this()](Error error, std::size_t size) {
          if (error || self->ended_) return self->finish(error);
          try {
            bool sound = self->reader_.read({self->arrived_, size}, [&](const Packet& packet) {
              if (self->handlers_.received) self->handlers_.received(packet);
            });
            if (sound) return self->read();
            logWarning("a peer sent invalid data: connection closed");
          } catch (const std::exception& error) {
            logError("error in a message handler: {}", error.what());
          }
          self->finish();
        });
  }

  void write() {
    if (!started_ || ended_ || !sending_.empty()) return;
    {
      std::lock_guard lock(mutex_);
      called_ = false;
      std::swap(sending_, waiting_);
    }
    if (sending_.empty()) return;
    asio::async_write(socket_, asio::buffer(sending_), [self = shared_from_this()](Error error, std::size_t) {
      self->sending_.clear();
      if (error) return self->finish(error);
      self->write();
    });
  }

  std::shared_ptr<Network::Inside> network_;

  // After the start, only the network's thread uses these members.
  tcp::socket socket_;
  FrameReader reader_;
  LinkHandlers handlers_;
  char arrived_[frame::largest];
  std::string sending_;
  bool started_ = false;
  bool ended_ = false;

  std::mutex mutex_;
  std::string waiting_;  // swapped with the text that is being sent, so that both keep their memory
  bool called_ = false;  // whether the thread knows that something is waiting
  bool closed_ = false;
};

class Listener : public Open, public Acceptor {
 public:
  using Accept = std::function<LinkHandlers(std::shared_ptr<Link>)>;

  Listener(std::shared_ptr<Network::Inside> network, Accept accept)
      : Acceptor(network->io), network_(std::move(network)), accept_(std::move(accept)) {}

  void end() override { close(); }

 private:
  void admit(tcp::socket socket) override {
    auto link = std::make_shared<SocketLink>(network_, std::move(socket));
    network_->add(link);
    link->handle(accept_(link));
    link->start();
  }

  std::shared_ptr<Network::Inside> network_;
  Accept accept_;
};

// A request to a WebSocket service.
class Question : public Open, public std::enable_shared_from_this<Question> {
 private:
  // Returns a handler that runs the next step, unless the last one failed.
  template <class Step>
  auto then(Step step) {
    return [self = shared_from_this(), step](Error error, auto... result) {
      if (error) return self->finish();
      step(result...);
    };
  }

 public:
  using Answered = std::function<void(std::optional<std::string>)>;

  Question(std::shared_ptr<Network::Inside> network, std::string host, std::string text, Answered answered)
      : network_(std::move(network)),
        socket_(network_->io),
        timer_(network_->io),
        host_(std::move(host)),
        text_(std::move(text)),
        answered_(std::move(answered)) {}

  void connect(const tcp::resolver::results_type& addresses) {
    socket_.read_message_max(longestAnswer);
    timer_.expires_after(patience);
    timer_.async_wait([self = shared_from_this()](Error) { self->finish(); });
    asio::async_connect(socket_.next_layer(), addresses, then([this](auto...) {
                          socket_.async_handshake(
                              host_, "/", then([this](auto...) {
                                socket_.async_write(
                                    asio::buffer(text_), then([this](auto...) {
                                      socket_.async_read(
                                          answer_, then([this](auto...) {
                                            finish(boost::beast::buffers_to_string(answer_.data()));
                                          }));
                                    }));
                              }));
                        }));
  }

  void finish(std::optional<std::string> answer = {}) {
    Error ignored;
    timer_.cancel();
    socket_.next_layer().close(ignored);
    if (auto answered = std::exchange(answered_, nullptr)) answered(std::move(answer));
  }

  void end() override {
    answered_ = nullptr;
    finish();
  }

 private:
  static constexpr std::size_t longestAnswer = 64 << 10;
  static constexpr std::chrono::seconds patience{60};  // without an answer by then, the connection is closed

  std::shared_ptr<Network::Inside> network_;
  boost::beast::websocket::stream<tcp::socket> socket_;
  asio::steady_timer timer_;
  std::string host_, text_;
  boost::beast::flat_buffer answer_;
  Answered answered_;
};

}  // namespace

Network::Network(const Clock& clock)
    : inside_(std::make_shared<Inside>(clock)), thread_([inside = inside_] { inside->io.run(); }) {}

Network::~Network() {
  asio::post(inside_->io, [inside = inside_] { inside->end(); });
  thread_.join();
}

std::shared_ptr<Link> Network::connect(const std::string& host, int port, LinkHandlers handlers) {
  auto link = std::make_shared<SocketLink>(inside_, tcp::socket(inside_->io));
  link->handle(std::move(handlers));
  inside_->begin(link, host, port);
  return link;
}

int Network::listen(int port, std::function<LinkHandlers(std::shared_ptr<Link>)> accept) {
  auto listener = std::make_shared<Listener>(inside_, std::move(accept));
  port = listener->open(port);
  if (port) inside_->begin(listener, [listener] { listener->next(); });
  return port;
}

void Network::ask(const std::string& host, int port, std::string text,
                  std::function<void(std::optional<std::string>)> answered) {
  inside_->begin(std::make_shared<Question>(inside_, host, std::move(text), std::move(answered)), host, port);
}
