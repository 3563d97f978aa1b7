#include <gtest/gtest.h>

#include <algorithm>

#include "StreamText.h"
#include "base/Files.h"
#include "codec/RecordText.h"
#include "codec/Stream.h"

// Streams that another program or the first version has written, each with a text file of its values. The
// server saves those of guilds, mails, raids and the lottery: if they can't be read, all players lose them.
class Samples : public testing::TestWithParam<std::string> {
 protected:
  static std::string content(const std::string& ending) {
    return readFile("tests/codec/samples/" + GetParam() + ending).value();
  }
};

static std::vector<std::string> sampleNames() {
  std::vector<std::string> names;
  for (const auto& file : std::filesystem::directory_iterator("tests/codec/samples"))
    if (file.path().extension() == ".nrbf") names.push_back(file.path().stem());
  std::ranges::sort(names);
  return names;
}
INSTANTIATE_TEST_SUITE_P(All, Samples, testing::ValuesIn(sampleNames()), [](const auto& sample) {
  std::string name = sample.param;
  std::ranges::replace(name, '-', '_');
  return name;
});

TEST_P(Samples, areReadAndWritten) {
  std::string bytes = content(".nrbf");
  const WireType* type = streamType(bytes);
  ASSERT_TRUE(type);
  auto value = type->make();
  ASSERT_TRUE(readStream(bytes, *type, value.get()));
  EXPECT_EQ(recordText(*type, value.get(), Secrets::Shown), content(".txt"));
  EXPECT_EQ(streamText(writeStream(*type, value.get())), streamText(bytes));
}

TEST_P(Samples, areMadeFromText) {
  std::string text = content(".txt");
  const WireType* type = recordTextType(text);
  ASSERT_TRUE(type);
  auto value = type->make();
  readRecordText(text, *type, value.get());
  EXPECT_EQ(streamText(writeStream(*type, value.get())), streamText(content(".nrbf")));
}
