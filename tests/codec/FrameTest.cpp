#include <gtest/gtest.h>

#include "base/Clock.h"
#include "base/Log.h"
#include "base/Random.h"
#include "codec/Frame.h"

namespace {

struct Message {
  int32 protocol, seqNo;
  std::string payload;
  bool operator==(const Message&) const = default;
};

std::string frames(const Message& message) {
  std::string bytes;
  EXPECT_TRUE(appendFrames(bytes, {message.protocol, message.seqNo, message.payload}));
  return bytes;
}

// Returns random bytes, always the same for one length.
std::string content(std::size_t length) {
  Random random(length);
  std::string text(length, ' ');
  for (char& sign : text) sign = static_cast<char>(random.range(0, 256));
  return text;
}

class FrameTest : public testing::Test {
 protected:
  bool read(std::string_view bytes) {
    return reader.read(bytes, [this](const Packet& packet) {
      messages.push_back({packet.protocol, packet.seqNo, std::string(packet.payload)});
    });
  }
  std::vector<std::string> cut(std::string_view bytes) {
    std::vector<std::string> frames;
    for (std::size_t size; !bytes.empty(); bytes.remove_prefix(size)) {
      size = static_cast<uint8>(bytes[0]) + 256u * static_cast<uint8>(bytes[1]);
      frames.emplace_back(bytes.substr(0, size));
    }
    return frames;
  }

  SteppedClock clock;
  FrameReader reader{clock};
  std::vector<Message> messages;
};

TEST_F(FrameTest, smallMessageIsOneFrame) {
  std::string bytes = frames({77, 0, "ab"});
  EXPECT_EQ(bytes, std::string("\x0c\0\0\0\0\0\0\0\x4d\0ab", 12));
}

TEST_F(FrameTest, longMessagesTravelInFragments) {
  struct Case {
    std::size_t payload, frames, lastFrame;
  };
  for (Case c : {Case{0, 1, 10}, {4086, 1, 4096}, {4087, 2, 31}, {131'062, 33, 650}}) {
    Message message{60, 5, content(c.payload)};
    std::string bytes = frames(message);
    auto parts = cut(bytes);
    EXPECT_EQ(parts.size(), c.frames) << c.payload;
    EXPECT_EQ(parts.back().size(), c.lastFrame) << c.payload;
    messages.clear();
    EXPECT_TRUE(read(bytes));
    EXPECT_EQ(messages, std::vector{message}) << c.payload;
  }
  std::string bytes;
  std::string tooLong(131'063, 'x');
  EXPECT_FALSE(appendFrames(bytes, {60, 0, tooLong}));
  EXPECT_EQ(bytes, "");
}

TEST_F(FrameTest, arrivalInAnyPiecesGivesTheSameMessages) {
  std::vector<Message> sent;
  std::string bytes;
  Random random(7);
  for (int i = 0; i < 60; ++i) {
    sent.push_back({i, 0, content(static_cast<std::size_t>(random.range(0, i % 10 ? 200 : 20'000)))});
    bytes += frames(sent.back());
  }
  for (int longest : {1, 9, 11, 4096, 100'000}) {
    messages.clear();
    for (std::string_view rest = bytes; !rest.empty();) {
      std::string_view piece = rest.substr(0, static_cast<std::size_t>(random.range(1, longest + 1)));
      ASSERT_TRUE(read(piece));
      rest.remove_prefix(piece.size());
    }
    EXPECT_EQ(messages, sent) << longest;
  }
}

TEST_F(FrameTest, wrongSizeBreaksTheStreamAtItsHeader) {
  for (int32 size : {9, 4097, 0, -1}) {
    FrameReader fresh{clock};
    std::string bytes = frames({1, 0, "good"}) + std::string(reinterpret_cast<char*>(&size), 4);
    int good = 0;
    auto count = [&](const Packet&) { ++good; };
    EXPECT_TRUE(fresh.read(bytes, count));
    EXPECT_FALSE(fresh.read("123456", count)) << size;
    EXPECT_EQ(good, 1);
  }
}

TEST_F(FrameTest, fragmentsComeInAnyOrderAndTwice) {
  Message message{60, 3, content(10'000)};
  auto parts = cut(frames(message));
  for (int part : {2, 0, 2, 0}) EXPECT_TRUE(read(parts[static_cast<std::size_t>(part)]));
  EXPECT_TRUE(messages.empty());
  read(parts[1]);
  EXPECT_EQ(messages, std::vector{message});
}

TEST_F(FrameTest, uselessFragmentsArePassedOver) {
  Message message{60, 3, content(10'000)};
  auto parts = cut(frames(message));
  read(parts[0]);
  auto spoiled = [&](std::size_t at, char value) {
    std::string part = parts[1];
    part[at] = value;
    return part;
  };
  read(spoiled(12, 3));                                                 // the index is as high as the count
  read(spoiled(10, 0));                                                 // a count of 0
  read(spoiled(10, static_cast<char>(128)));                            // a count that is too high
  read(std::string("\x14\0\0\0\0\0\0\0", 8) + parts[1].substr(8, 12));  // no data
  read(std::string("\x0b\0\0\0\0\0\0\0", 8) + parts[1].substr(8, 2) + "x");  // an incomplete header
  read(parts[1]);
  read(parts[2]);
  EXPECT_EQ(messages, std::vector{message});
}

TEST_F(FrameTest, messageOfWrongSizeIsDropped) {
  auto parts = cut(frames({60, 0, content(5000)}));
  parts[0][16] = 1;  // the size of the whole message
  read(parts[0]);
  read(parts[1]);
  Message next{61, 0, content(6000)};
  read(frames(next));
  EXPECT_EQ(messages, std::vector{next});
}

TEST_F(FrameTest, lateFragmentBeginsAnew) {
  Message message{60, 0, content(5000)};
  auto parts = cut(frames(message));
  read(parts[0]);
  clock.step(31);
  read(parts[1]);
  EXPECT_TRUE(messages.empty());
  clock.step(29);
  read(parts[0]);
  EXPECT_EQ(messages, std::vector{message});
}

}  // namespace
