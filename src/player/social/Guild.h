// The player's guild as the server describes it: its members, what it owns, and what happens to it. Screens
// show this data and send requests; only messages from the server change it, except that buffs are removed
// when their time is over. The account's GuildNo decides whether the player has a guild.
#pragma once

#include <functional>

#include "app/SingletonObject.h"
#include "player/Price.h"
#include "records/GuildProperties.h"
#include "records/messages/Guild.h"
#include "records/messages/GuildActions.h"

class Guild : public SingletonObject<Guild> {
 public:
  using Member = GuildMemberListNotifyPacket::GuildMemberInfo;
  using Applicant = GuildAdmissionWaitingListNotifyPacket::GuildAdmissionWaitingInfo;
  using Invitation = GuildInvitationListNotifyPacket::GuildInvitationInfo;

  ::GuildProperty GuildProp;
  List<Ref<Member>> MemberList;  // sorted by grade, the leader first
  List<Ref<Applicant>> AdmissionWaitingList;
  List<Ref<Invitation>> InvitationList;  // from guilds that want the player as a member
  List<Ref<GuildRecommendationInfo>> RecommendedGuildList;
  int32 NextRecommendedIndex = 0;
  List<Ref<GuildBuffProperty>> BuffList;
  List<Ref<GuildAccountBookProperty>> AccountBookList;
  List<Ref<GuildAssaultProperty>> AssaultList;
  List<Ref<RelicRankInfo>> RelicBuffRankList;  // the rank of the guild in each region

  // The relic war in the region that the player has viewed last.
  int32 RelicRegionId = 0;
  int64 RelicMyGuildScore = 0;
  List<Ref<RelicRankingInfo>> RelicRankingList;

  // GetMember() and GetLeader() return null if there is no such member.
  const Member* GetMember(int64 userNo) const;
  const Member* GetLeader() const;
  bool IsLeader(int64 userNo) const;
  bool IsManager(int64 userNo) const;
  bool MaySpendFunds(int64 userNo) const;
  int32 GetMemberGradeCount(GuildMemberGrade grade) const;

  const GuildBuffProperty* GetGuildBuff(int32 dataId) const;  // may already have ended
  double GetGuildBuffValue(int32 dataId) const;               // for this player, in percent
  double GetBuffSecondsLeft(int32 dataId) const;
  void CheckGuildBuffExpired(DateTime now);

  Price GetCreationPrice() const;
  void PurchaseGuildBuffByGuildPoint(int32 dataId);
  void PurchaseGuildBuffByDiamond(int32 dataId);
  void BuyGuildShopItem(int32 dataId);

  inline static Event<> GuildBuffChangedEvent;

  void PreInit() override;

 private:
  template <class Message>
  void hear();
  void take(const CreateGuildResPacket& message);
  void take(const ApplyGuildResPacket& message);
  void take(const GuildInfoNotifyPacket& message);
  void take(const GuildMemberListNotifyPacket& message);
  void take(const GuildAdmissionWaitingListNotifyPacket& message);
  void take(const AcceptGuildAdmissionResPacket& message) { removeWaitingMember(message.UserNo); }
  void take(const AcceptGuildAdmissionNotifyPacket& message) { removeWaitingMember(message.UserNo); }
  void take(const RefuseGuildAdmissionResPacket& message) { removeWaitingMember(message.UserNo); }
  void take(const RefuseGuildAdmissionNotifyPacket& message) { removeWaitingMember(message.UserNo); }
  void take(const GuildInvitationListNotifyPacket& message);
  void take(const RefuseGuildInvitationResPacket& message) { removeInvitation(message.GuildNo); }
  void take(const ChangeGuildNoticeResPacket& message) { GuildProp.Notice = message.Notice; }
  void take(const GetGuildRecommendationResPacket& message);
  void take(const SearchGuildResPacket& message);
  void take(const GuildBuffNotifyPacket& message);
  void take(const GuildAccountBookNotifyPacket& message);
  void take(const GuildAssaultNotifyPacket& message);
  void take(const RelicBuffInfoNotifyPacket& message);
  void take(const RelicInfoResPacket& message);
  void leave();
  void removeMember(int64 userNo);
  void removeWaitingMember(int64 userNo);
  void removeInvitation(int64 guildNo);
};
