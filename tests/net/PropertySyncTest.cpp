#include "NetGame.h"
#include "records/StateTable.h"
#include "support/FullState.h"

namespace {

class PropertySyncTest : public NetGame {
 protected:
  void play(Ref<PropertyStorage> state) {
    begin();
    logIn();
    BinaryLog::Instance->SetStorage(std::move(state));
    BinaryLog::Instance->connectSuccessReceived = true;
  }
  void save() {
    BinaryLog::Instance->snapshots().ForceSaving(*BinaryLog::Instance->storage());
    frame();
  }
  // Returns the kinds of the parts in the next upload. It can be several messages; the last one has the
  // account.
  std::set<PropertySyncType> uploaded() {
    std::set<PropertySyncType> kinds;
    while (!kinds.contains(PropertySyncType::USER) && !testing::Test::HasFailure()) {
      auto upload = heard<PropertySyncReqPacket>().Storage;
      if (!upload) break;
      if (upload->UserProp) EXPECT_EQ(upload->UserNo(), BinaryLog::Instance->storage()->UserNo());
      eachPart([&](const auto& part) {
        if (part.owner != Owner::Server && has((*upload).*part.member)) kinds.insert(part.kind);
      });
    }
    return kinds;
  }
  template <class T>
  static bool has(const Ref<T>& record) {
    return record != nullptr;
  }
  template <class Collection>
  static bool has(const Collection& collection) {
    return !collection.absent();
  }
};

TEST_F(PropertySyncTest, uploadsWhatTheDeviceHasOnceAndAgainWhenItMayBeLost) {
  using enum PropertySyncType;
  auto state = std::make_shared<PropertyStorage>(true);
  state->UserProp->UserNo = 7;
  play(state);
  state->Add(
      std::make_shared<ItemProperty>(ItemProperty{.ItemType = ItemType::GROCERY, .ItemId = 1, .Count = 5}));
  BinaryLog::Instance->MarkUrgent();
  state->SendAll();
  EXPECT_EQ(uploaded(), (std::set{USER, ACHIEVEMENT, ITEM}));
  PropertyStorage saved(true);
  BinaryLog::Instance->snapshots().Load(saved);
  EXPECT_EQ(saved.GetItem(ItemType::GROCERY, 1)->Count, 5);

  state->Add(std::make_shared<PetProperty>());
  frame(3);
  state->SendAll();
  EXPECT_EQ(uploaded(), (std::set{USER, ACHIEVEMENT, PET}));
  state->SendAll();
  EXPECT_EQ(uploaded(), (std::set{USER, ACHIEVEMENT}));

  server.hangUp();
  ASSERT_TRUE(comes([&] { return server.accept(); }));
  heard<ReconnectReqPacket>();
  state->SendAll();
  EXPECT_EQ(uploaded(), (std::set{USER, ITEM, ACHIEVEMENT, PET})) << "though they weren't in the last one";
}

TEST_F(PropertySyncTest, largeStateGoesInSeveralMessages) {
  play(makeFullState());
  save();
  BinaryLog::Instance->storage()->SendAll();
  const auto first = heard<PropertySyncReqPacket>().Storage;
  ASSERT_TRUE(first);
  EXPECT_FALSE(first->UserProp) << "the state fits into one message: enlarge it in recordsOf()";
  EXPECT_GT(uploaded().size(), 38u);
}

}  // namespace
