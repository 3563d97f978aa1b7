#include <utility>
#ifdef __SANITIZE_THREAD__
#define BOOST_ASIO_DISABLE_FENCED_BLOCK  // the thread sanitizer doesn't support fences
#endif
#include <boost/asio.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>

#include "NetGame.h"

namespace {

using tcp = boost::asio::ip::tcp;

// Answers one client that asks for the address of the game server.
class LookupService {
 public:
  explicit LookupService(std::string answer)
      : acceptor_(io_, {boost::asio::ip::address_v4::loopback(), 0}),
        thread_([this, answer = std::move(answer)] {
          boost::beast::websocket::stream<tcp::socket> socket(acceptor_.accept());
          socket.accept();
          boost::beast::flat_buffer buffer;
          socket.read(buffer);
          question = boost::beast::buffers_to_string(buffer.data());
          socket.write(boost::asio::buffer(answer));
          boost::system::error_code closed;
          socket.read(buffer, closed);
        }) {}
  ~LookupService() { join(); }
  void join() {
    if (thread_.joinable()) thread_.join();
  }
  int port() const { return acceptor_.local_endpoint().port(); }
  std::string question;

 private:
  boost::asio::io_context io_;
  tcp::acceptor acceptor_;
  std::thread thread_;
};

using LookupTest = NetGame;

TEST_F(LookupTest, connectsWhereItIsTold) {
  Peer elsewhere;
  LookupService lookup("127.0.0.1:" + std::to_string(elsewhere.port()) + ":more");
  begin({.lookupPort = lookup.port()});
  NetworkManager::Instance->ConnectToServer();
  EXPECT_TRUE(comes([&] { return elsewhere.accept(); }));
  lookup.join();
  EXPECT_EQ(lookup.question, gameVersion);
  frame(10);
  rest();
  EXPECT_FALSE(server.accept());
}

TEST_F(LookupTest, withoutAUsualServerNobodyElseIsCalled) {
  hasUsualServer = false;
  begin();
  NetworkManager::Instance->ConnectToServer();
  EXPECT_TRUE(comes([&] { return shows(GetText("TEXT_NONE_CONNECTED_SERVER_TITLE")); }));
  frame(10);
  rest();
  EXPECT_FALSE(server.accept());
}

TEST_F(LookupTest, nonsenseLeadsToTheUsualServer) {
  LookupService lookup("nowhere:99999999");
  begin({.lookupPort = lookup.port()});
  NetworkManager::Instance->ConnectToServer();
  frame();
  lookup.join();
  rest();
  EXPECT_FALSE(server.accept());
  frame(10);
  EXPECT_TRUE(comes([&] { return server.accept(); }));
}

}  // namespace
