#include "player/social/GuildRequests.h"
#include "support/PlayerFixture.h"

namespace {

struct GuildTest : PlayerFixture {
  static void hear(uint8 reason, std::initializer_list<std::pair<int64, GuildMemberGrade>> members) {
    GuildMemberListNotifyPacket message{reason, {}};
    for (auto [user, grade] : members)
      message.MemberList.push_back(std::make_shared<Guild::Member>(
          Guild::Member{std::make_shared<GuildMemberProperty>(
                            GuildMemberProperty{.UserNo = user, .Grade = static_cast<uint8>(grade)}),
                        "", 0}));
    message.MemberList.push_back(nullptr);
    received<GuildMemberListNotifyPacket>()(message);
  }
  static std::vector<int64> members() {
    std::vector<int64> users;
    for (const auto& member : Guild::Instance->MemberList) users.push_back(member->MemberProp->UserNo);
    return users;
  }
};

TEST_F(GuildTest, followsItsMembers) {
  begin();
  using enum GuildMemberGrade;
  hear(1, {{5, LEADER}, {1, MEMBER}});
  hear(1, {{1, MEMBER}, {2, LEADER}, {3, CO_LEADER}});  // again, after a broken connection
  EXPECT_EQ(members(), (std::vector<int64>{2, 3, 1}));
  hear(2, {{4, ELITE}});
  hear(3, {{3, CO_LEADER}});
  hear(4, {{2, MEMBER}, {1, LEADER}, {99, ELITE}});
  EXPECT_EQ(members(), (std::vector<int64>{1, 4, 2}));
  EXPECT_TRUE(Guild::Instance->IsLeader(1));
  EXPECT_FALSE(Guild::Instance->IsManager(2));
}

TEST_F(GuildTest, isFoundedWithACompleteForm) {
  begin();
  const std::pair<CreateGuildReqPacket, const char*> forms[] = {
      {{"주", 1, 0, 0, ""}, "CREATE_GUILD_FAIL_INVALID_GUILD_NAME"},
      {{"주몽", 1, 0, 0, ""}, ""},
      {{"fifteen letters", 1, 0, 0, ""}, ""},
      {{"sixteen letters!", 1, 0, 0, ""}, "CREATE_GUILD_FAIL_INVALID_GUILD_NAME"},
      {{"Owls", 0, 0, 0, ""}, "PLEASE_SELECT_GUILD_EMBLEM"},
  };
  for (const auto& [form, refusal] : forms) {
    foundGuild(form);
    EXPECT_EQ(told(), refusal) << form.GuildName;
  }
}

TEST_F(GuildTest, buffsGrowWithGradeAndLevelAndEndOneByOne) {
  begin({{GUILD_BUFF,
          "data_id=1; buff_value_1=20; buff_value_2=15; buff_value_3=10; buff_value_4=8; "
          "buff_value_5=6; buff_value_6=5; level_up_value=2"}});
  Guild& guild = *Guild::Instance;
  EXPECT_EQ(guild.GetGuildBuffValue(1), 3);  // 5 without a rank, minus 2 for level 0
  guild.GuildProp.GuildLevel = 3;
  hear(1, {{1, GuildMemberGrade::CO_LEADER}});
  EXPECT_EQ(guild.GetGuildBuffValue(1), 19);

  GuildBuffNotifyPacket buffs;
  for (int16 id : {1, 2})
    buffs.BuffList.push_back(std::make_shared<GuildBuffProperty>(GuildBuffProperty{1, id, serverTime()}));
  received<GuildBuffNotifyPacket>()(buffs);
  for (std::size_t left : {1u, 0u}) {
    EXPECT_EQ(raised(Guild::GuildBuffChangedEvent, [&] { guild.CheckGuildBuffExpired(serverTime()); }), 1);
    EXPECT_EQ(guild.BuffList.size(), left);
  }

  using enum PROTOCOL;
  for (const Event<>* parting : {&received<LEAVE_GUILD_RES>(), &received<DISBAND_GUILD_RES>(),
                                 &received<BANISH_GUILD_MEMBER_NOTIFY>()}) {
    received<GuildBuffNotifyPacket>()(buffs);
    (*parting)();
    EXPECT_EQ(guild.GetGuildBuff(1), nullptr) << "buffs are for members only";
  }
}

}  // namespace
