#include "engine/widgets/Button.h"
#include "records/messages/Account.h"
#include "records/messages/Connection.h"
#include "records/messages/LoginData.h"
#include "support/PlayerFixture.h"

namespace {

constexpr int32 current = PropertyStorage::STORAGE_VERSION;
const DateTime evening(2026, 3, 13, 20);

struct LoginTest : PlayerFixture {
  static void addBelongings(PropertyStorage& state, int16 mark) {
    state.AddPet(std::make_shared<PetProperty>(PetProperty{.DataId = 1, .Level = mark}));
    state.AddRing(std::make_shared<RingProperty>(RingProperty{.DataId = 1, .Count = mark}));
  }
  // Saves a copy of the state on this device, as an earlier run of the game does.
  void saveLocalCopy(int64 userNo, DateTime played) {
    PropertyStorage local(true);
    local.UserProp->UserNo = userNo;
    local.UserProp->Gold = 2;
    local.UserProp->GuildNo = 2;
    local.RelicWarList[1] = std::make_shared<RelicWarProperty>();
    addBelongings(local, 2);
    PropertySnapshots disk(folder / "data");
    disk.ForceSaving(local);
    disk.Step(local, 0, played);
  }
  // Logs in. According to the server's copy, the player last played in the evening, has a mail and is in a
  // guild. With a `mark`, the player also has belongings.
  void connect(uint8 forceSync = 0, int16 mark = 0) {
    auto user = std::make_shared<UserProperty>(*store().UserProp);
    user->Gold = 1;
    user->GuildNo = 1;
    user->LastUpdated = evening;
    user->ForceSync = forceSync;
    received<ConnectUserNotifyPacket>()({user});
    if (mark) addBelongings(store(), mark);
    received<ConnectMailNotifyPacket>()(
        {{std::make_shared<MailProperty>(MailProperty{.InstanceId = 5, .ExpiredTime = serverTime()})}});
    received<ConnectSuccessResPacket>()({.ServerTime = serverTime(),
                                         .ServerProp = std::make_shared<ServerProperty>(ServerProperty{3, 4}),
                                         .ResumeToken = "token"});
  }
};

// Otherwise a list without keys is doubled, and other parts keep an outdated state.
TEST_F(LoginTest, keepsNothingOfAnInterruptedLogin) {
  begin();
  received<ConnectUserNotifyPacket>()({std::make_shared<UserProperty>(*store().UserProp)});
  addBelongings(store(), 1);
  store().AddFollowerQuest(std::make_shared<FollowerQuestProperty>());
  connect();
  EXPECT_FALSE(store().GetPet(1));
  EXPECT_EQ(store().GetFollowerQuestCount(), 0);
}

struct LoginCase {
  const char* what;
  int64 localUser;  // 0: no local copy
  int minutes;      // how much newer the local copy is
  int32 version;    // of the saved files' format
  uint8 forceSync;
  double gold;      // 1: server's copy, 2: local copy
  int lastUpdated;  // minutes after `evening`
  bool appUpdated, asks;
};
struct LoginOutcomeTest : LoginTest, testing::WithParamInterface<LoginCase> {};

TEST_P(LoginOutcomeTest, playsTheRightCopy) {
  const LoginCase& c = GetParam();
  if (c.localUser) saveLocalCopy(c.localUser, evening.addMinutes(c.minutes));
  begin();
  DataGame::Instance->clientStoredData.PropertyStorageVer = c.version;
  connect(c.forceSync);
  EXPECT_EQ(account().Gold, c.gold);
  EXPECT_EQ(player().lastUpdatedTime, evening.addMinutes(c.lastUpdated));
  EXPECT_EQ(player().AppUpdated, c.appUpdated);
  EXPECT_EQ(player().ConnectSuccessReceived(), !c.asks);
  EXPECT_EQ(DataGame::Instance->clientStoredData.PropertyStorageVer, current);
  // These values always come from the server.
  EXPECT_EQ(account().GuildNo, 1);
  EXPECT_EQ(account().ServerNo, 4);
  EXPECT_EQ(store().GetMailCount(), 1);
  EXPECT_TRUE(store().RelicWarList.empty());
}
INSTANTIATE_TEST_SUITE_P(, LoginOutcomeTest,
                         testing::Values(LoginCase{"firstStart", 0, 0, current, 0, 1, 0, false, false},
                                         LoginCase{"localNewer", 1, 1, current, 0, 2, 1, false, false},
                                         LoginCase{"serverNewer", 1, -1, current, 0, 1, 0, false, true},
                                         LoginCase{"equal", 1, 0, current, 0, 1, 0, false, true},
                                         LoginCase{"otherAccount", 7, 1, current, 0, 1, 0, false, false},
                                         LoginCase{"olderFiles", 1, 1, current - 1, 0, 1, 0, false, false},
                                         LoginCase{"newerFiles", 1, 1, current + 1, 0, 1, 0, true, false},
                                         LoginCase{"serverInsists", 1, 1, current, 1, 1, 1, false, false}),
                         [](const auto& info) { return info.param.what; });

struct DamageCase {
  const char* what;
  std::vector<const char*> damaged, gone;
  int account, pet, ring;  // 1: server's copy, 2: local copy
};
struct LoginDamageTest : LoginTest, testing::WithParamInterface<DamageCase> {};

TEST_P(LoginDamageTest, costsOnlyThePartThatIsLost) {
  const DamageCase& c = GetParam();
  saveLocalCopy(1, evening.addMinutes(1));
  for (const char* file : c.damaged) writeFile(folder / "data" / file, "?");
  for (const char* file : c.gone) std::filesystem::remove(folder / "data" / file);
  begin();
  DataGame::Instance->clientStoredData.PropertyStorageVer = current;
  connect(0, 1);
  EXPECT_EQ(account().Gold, c.account);
  EXPECT_EQ(store().GetPet(1)->Level, c.pet);
  EXPECT_EQ(store().GetRing(1)->Count, c.ring);
  EXPECT_TRUE(player().ConnectSuccessReceived());
}
INSTANTIATE_TEST_SUITE_P(, LoginDamageTest,
                         testing::Values(DamageCase{"pets", {"d22"}, {}, 2, 1, 2},
                                         DamageCase{"ringsGone", {}, {"d23"}, 2, 2, 1},
                                         DamageCase{"accountRow", {"d1"}, {}, 2, 2, 2},
                                         DamageCase{"nobodyKnowsWhose", {"d1", "d1.spare"}, {}, 1, 1, 1}),
                         [](const auto& info) { return info.param.what; });

TEST_F(LoginTest, takesTheStateOnce) {
  begin({{CREATURE, "id=1; type=KNIGHT; available=y"}});
  store().HeroList.clear();
  auto hero = [](int32 id) {
    return std::make_shared<HeroProperty>(HeroProperty{.UserNo = 1, .Type = 1, .DataId = id, .Level = 5});
  };
  auto relic = [](int32 id) { return std::make_shared<RelicWarProperty>(RelicWarProperty{1, id, 0, 0, 0}); };
  for (int times = 0; times < 2; ++times) {
    received<ConnectHeroNotifyPacket>()({{hero(1), hero(99), nullptr}});  // there is no hero 99
    received<ConnectRelicWarNotifyPacket>()({{relic(times)}});            // replaces the last season's relics
  }
  EXPECT_EQ(store().HeroList.find(CreatureType::KNIGHT)->size(), 1u);
  EXPECT_EQ(store().RelicWarList.size(), 1u);
  EXPECT_TRUE(store().GetRelicWar(1));
}

// When the connection is back, the news of the gold rush arrives before the server's time.
TEST_F(LoginTest, keepsTheGoldRushWhenSummerTimeBegins) {
  begin();
  connect();
  const DateTime now = serverTime();
  setTime(now.addHours(1));
  received<PremiumBuffNotifyPacket>()({.PremiumBuffExpiredTime = now.addMinutes(40)});
  received<ReconnectSuccessResPacket>()({.ServerTime = now});
  frames();
  EXPECT_TRUE(player().premiumBuffOn);
}

}  // namespace
