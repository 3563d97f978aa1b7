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
  // The parts that the server is told of until it is told of this last one.
  std::set<PropertySyncType> uploaded(PropertySyncType last) {
    std::set<PropertySyncType> kinds;
    while (!kinds.contains(last) && !testing::Test::HasFailure()) {
      auto upload = heard<PropertySyncReqPacket>().Storage;
      if (!upload) break;
      EXPECT_EQ(upload->UserNo(), BinaryLog::Instance->storage()->UserNo());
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

TEST_F(PropertySyncTest, UploadsWhatHasBeenSavedOnceAndAgainWhenItMayBeLost) {
  using enum PropertySyncType;
  auto state = std::make_shared<PropertyStorage>(true);
  state->UserProp->UserNo = 7;
  play(state);
  state->UpdateItem(ItemType::GROCERY, 1, 5, true);
  state->SendAll();
  EXPECT_EQ(uploaded(USER), std::set{USER});  // the rest isn't saved yet

  frame(3);
  auto pet = std::make_shared<PetProperty>();
  state->Add(pet);
  frame(3);
  state->SendAll();
  state->SendAll();
  EXPECT_EQ(uploaded(PET), (std::set{USER, PET}));
  EXPECT_EQ(uploaded(USER), std::set{USER});

  server.hangUp();
  ASSERT_TRUE(comes([&] { return server.accept(); }));
  heard<ReconnectReqPacket>();
  state->SendAll();
  EXPECT_EQ(uploaded(USER), (std::set{USER, PET})) << "though it wasn't in the last one";
}

TEST_F(PropertySyncTest, LargeStateGoesInSeveralMessages) {
  play(makeFullState());
  save();
  BinaryLog::Instance->storage()->SendAll();
  auto all = uploaded(PropertySyncType::PRESET_CONFIG);
  EXPECT_GT(all.size(), 38u);
}

}  // namespace
