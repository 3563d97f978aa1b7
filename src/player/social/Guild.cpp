#include "player/social/Guild.h"

#include <algorithm>

#include "net/NetworkManager.h"
#include "player/PlayerAccess.h"
#include "player/account/Deposits.h"
#include "player/social/GuildRequests.h"
#include "records/GuildRules.h"
#include "tables/CommonData.h"

namespace {

GuildMemberGrade gradeOf(const Guild::Member& member) { return GuildRules::gradeOf(*member.MemberProp); }

// Recalculates the bonuses, because they depend on the guild, its level and the player's grade.
void followGuild() {
  if (!player().ConnectSuccessReceived()) return;
  Change().recount();
}

void welcome() {
  Change().quest(AchievementDataId::TUTORIAL_D_GUILD_JOIN);
  toast("TEXT_GUILD_JOIN_OK");
}

template <class T, class Known>
void append(List<Ref<T>>& list, const List<Ref<T>>& more, Known known) {
  for (const Ref<T>& entry : more)
    if (entry && (entry.get()->*known)) list.push_back(entry);
}

template <class T, class Test>
void removeFirst(List<Ref<T>>& list, Test test) {
  auto found = std::ranges::find_if(list, [&](const Ref<T>& entry) { return test(*entry); });
  if (found != list.end()) list.erase(found);
}

}  // namespace

template <class Message>
void Guild::hear() {
  listen(received<Message>(), [this](const Message& message) { take(message); });
}

void Guild::PreInit() {
  // The server sends both lists again when the player comes back.
  listen(NetworkManager::ConnectionLostEvent, [this] {
    AdmissionWaitingList.clear();
    InvitationList.clear();
  });
  hear<CreateGuildResPacket>();
  hear<ApplyGuildResPacket>();
  hear<GuildInfoNotifyPacket>();
  hear<GuildMemberListNotifyPacket>();
  hear<GuildAdmissionWaitingListNotifyPacket>();
  hear<AcceptGuildAdmissionResPacket>();
  hear<AcceptGuildAdmissionNotifyPacket>();
  hear<RefuseGuildAdmissionResPacket>();
  hear<RefuseGuildAdmissionNotifyPacket>();
  hear<GuildInvitationListNotifyPacket>();
  hear<RefuseGuildInvitationResPacket>();
  hear<ChangeGuildNoticeResPacket>();
  hear<GetGuildRecommendationResPacket>();
  hear<SearchGuildResPacket>();
  hear<GuildBuffNotifyPacket>();
  hear<GuildAccountBookNotifyPacket>();
  hear<GuildAssaultNotifyPacket>();
  hear<RelicBuffInfoNotifyPacket>();
  hear<RelicInfoResPacket>();
  listen(received<PROTOCOL::LEAVE_GUILD_RES>(), &Guild::leave);
  listen(received<PROTOCOL::DISBAND_GUILD_RES>(), &Guild::leave);
  listen(received<PROTOCOL::BANISH_GUILD_MEMBER_NOTIFY>(), [this] {
    // The server repeats this message whenever the connection has been broken.
    if (account().GuildNo >= 1) toast("TEXT_GUILD_BANISHED");
    leave();
  });
}

const Guild::Member* Guild::GetMember(int64 userNo) const {
  for (const auto& member : MemberList)
    if (member->MemberProp->UserNo == userNo) return member.get();
  return nullptr;
}
const Guild::Member* Guild::GetLeader() const {
  for (const auto& member : MemberList)
    if (gradeOf(*member) == GuildMemberGrade::LEADER) return member.get();
  return nullptr;
}
bool Guild::IsLeader(int64 userNo) const {
  const Member* leader = GetLeader();
  return leader && leader->MemberProp->UserNo == userNo;
}
bool Guild::IsManager(int64 userNo) const {
  const Member* member = GetMember(userNo);
  return member && GuildRules::isOfficer(*member->MemberProp);
}
bool Guild::MaySpendFunds(int64 userNo) const {
  const Member* member = GetMember(userNo);
  return member && GuildRules::maySpendFunds(*member->MemberProp);
}
int32 Guild::GetMemberGradeCount(GuildMemberGrade grade) const {
  return static_cast<int32>(
      std::ranges::count_if(MemberList, [&](const auto& member) { return gradeOf(*member) == grade; }));
}

// Messages

void Guild::take(const CreateGuildResPacket& message) {
  if (!message.GuildProp) return;
  Change change;
  GuildProp = *message.GuildProp;
  store().UpdateGuildNo(GuildProp.GuildNo);
  change.quest(AchievementDataId::TUTORIAL_D_GUILD_JOIN);
  payForFounding();
}

void Guild::take(const ApplyGuildResPacket& message) {
  if (message.State != GuildRules::Joins) return;
  removeInvitation(message.GuildNo);
  store().UpdateGuildNo(message.GuildNo);
  welcome();
}

void Guild::take(const GuildInfoNotifyPacket& message) {
  if (!message.GuildProp) return;
  ::GuildProperty guild = *message.GuildProp;
  guild.ServerLevel = GuildProp.ServerLevel;
  guild.RelicWarCount = GuildProp.RelicWarCount;
  guild.Created = GuildProp.Created;
  const bool grown = guild.GuildLevel != GuildProp.GuildLevel;
  const bool accepted = player().ConnectSuccessReceived() && account().GuildNo < 1;
  GuildProp = guild;
  store().UpdateGuildNo(guild.GuildNo);
  if (accepted) {  // the application was accepted, or the answer to founding the guild was lost
    welcome();
    payForLostFounding();
  }
  if (grown) followGuild();
}

void Guild::take(const GuildMemberListNotifyPacket& message) {
  using enum GuildRules::MemberNews;
  if (message.NotifyReason == WholeList) MemberList.clear();
  if (message.NotifyReason == WholeList || message.NotifyReason == Joined)
    append(MemberList, message.MemberList, &Member::MemberProp);
  for (const auto& entry : message.MemberList) {
    if (!entry || !entry->MemberProp) continue;
    if (message.NotifyReason == Left) removeMember(entry->MemberProp->UserNo);
    if (message.NotifyReason == Changed)
      for (const auto& member : MemberList)
        if (member->MemberProp->UserNo == entry->MemberProp->UserNo) *member = *entry;
  }
  std::ranges::stable_sort(MemberList, {}, [](const auto& member) { return member->MemberProp->Grade; });
  const bool concernsHim = std::ranges::any_of(message.MemberList, [](const auto& entry) {
    return entry && entry->MemberProp && entry->MemberProp->UserNo == player().UserNo();
  });
  if (concernsHim) followGuild();
}

void Guild::take(const GuildAdmissionWaitingListNotifyPacket& message) {
  append(AdmissionWaitingList, message.MemberList, &Applicant::Prop);
}
void Guild::take(const GuildInvitationListNotifyPacket& message) {
  append(InvitationList, message.InfoList, &Invitation::Prop);
}
void Guild::take(const GetGuildRecommendationResPacket& message) {
  RecommendedGuildList.clear();
  append(RecommendedGuildList, message.InfoList, &GuildRecommendationInfo::Prop);
  NextRecommendedIndex = message.NextIndex;
}
void Guild::take(const SearchGuildResPacket& message) {
  RecommendedGuildList.clear();
  append(RecommendedGuildList, {message.GuildInfo}, &GuildRecommendationInfo::Prop);
}
void Guild::take(const GuildAccountBookNotifyPacket& message) { AccountBookList = message.AccountBookList; }
void Guild::take(const GuildAssaultNotifyPacket& message) { AssaultList = message.PropList; }
void Guild::take(const GuildBuffNotifyPacket& message) {
  BuffList = message.BuffList;
  GuildBuffChangedEvent();
}
void Guild::take(const RelicBuffInfoNotifyPacket& message) {
  RelicBuffRankList = message.BuffList;
  GuildBuffChangedEvent();
}
void Guild::take(const RelicInfoResPacket& message) {
  RelicRegionId = message.RegionId;
  RelicRankingList = message.RankingList;
  RelicMyGuildScore = message.MyGuildScore;
}

void Guild::leave() {
  store().UpdateGuildNo(0);
  ::GuildProperty none;
  none.ServerLevel = GuildProp.ServerLevel;
  none.RelicWarCount = GuildProp.RelicWarCount;
  none.NameChanged = GuildProp.NameChanged;
  none.Created = GuildProp.Created;
  GuildProp = none;
  BuffList.clear();
  AccountBookList.clear();
  AssaultList.clear();
  followGuild();
}

void Guild::removeMember(int64 userNo) {
  removeFirst(MemberList, [&](const Member& member) { return member.MemberProp->UserNo == userNo; });
}
void Guild::removeWaitingMember(int64 userNo) {
  removeFirst(AdmissionWaitingList, [&](const Applicant& player) { return player.Prop->UserNo == userNo; });
}
void Guild::removeInvitation(int64 guildNo) {
  removeFirst(InvitationList, [&](const Invitation& guild) { return guild.Prop->GuildNo == guildNo; });
}

// Buffs

const GuildBuffProperty* Guild::GetGuildBuff(int32 dataId) const {
  for (const auto& buff : BuffList)
    if (buff->DataId == dataId) return buff.get();
  return nullptr;
}

double Guild::GetGuildBuffValue(int32 dataId) const {
  const GuildBuffData* buff = tables().GetGuildBuffData(dataId);
  if (!buff || buff->BuffValueList.empty()) return 0;
  const Member* member = GetMember(player().UserNo());
  auto lowest = std::size(buff->BuffValueList) - 1;
  // The list has one value for each grade, from the leader to the ordinary member.
  auto place = member ? static_cast<std::size_t>(int64{member->MemberProp->Grade} - 1) : lowest;
  double value =
      buff->BuffValueList[std::min(place, lowest)] + buff->LevelUpValue * (GuildProp.GuildLevel - 1);
  return std::max(value, 0.0);
}

double Guild::GetBuffSecondsLeft(int32 dataId) const {
  const GuildBuffProperty* buff = GetGuildBuff(dataId);
  return buff ? std::max(buff->BuffExpiredTime.secondsSince(serverTime()), 0.0) : 0;
}

void Guild::CheckGuildBuffExpired(DateTime now) {
  auto expired =
      std::ranges::find_if(BuffList, [&](const auto& buff) { return buff->BuffExpiredTime <= now; });
  if (expired == BuffList.end()) return;
  BuffList.erase(expired);
  GuildBuffChangedEvent();
}

// Purchases. The server takes the points of the guild or the member. The client takes diamonds and uses of
// the shop's quota.

Price Guild::GetCreationPrice() const { return diamonds(tables().ruleInt("GUILD_CREATION_COST")); }

void Guild::PurchaseGuildBuffByGuildPoint(int32 dataId) {
  const GuildBuffData* buff = tables().GetGuildBuffData(dataId);
  if (!buff) return;
  if (!MaySpendFunds(player().UserNo())) return toast("COMMON_GUILD_FAIL_NO_AUTHORITY");
  if (GuildProp.GuildFunds < buff->GuildPointCost) return toast("TEXT_NOTIFICATION_NOT_ENOUGH_ITEM");
  send(PurchaseGuildBuffReqPacket{static_cast<int16>(dataId), true});
}

void Guild::PurchaseGuildBuffByDiamond(int32 dataId) {
  const GuildBuffData* buff = tables().GetGuildBuffData(dataId);
  if (!buff || !isConnected() || isAsked<PurchaseGuildBuffReqPacket>()) return;
  Change change;
  if (!change.pay(diamonds(buff->DiamondCost))) return;
  send(PurchaseGuildBuffReqPacket{static_cast<int16>(dataId), false}, change.receipt());
  auditSpent(buff->DiamondCost, formatText("CD, BYGB, val:{0}, cur:{1}, dataId:{2}", -buff->DiamondCost,
                                           account().Diamond, dataId));
}

void Guild::BuyGuildShopItem(int32 dataId) {
  const GuildShopData* item = tables().GetGuildShopData(dataId);
  const Member* member = GetMember(player().UserNo());
  if (!item || !member || !isConnected() || isAsked<BuyGuildShopItemReqPacket>()) return;
  int64 funds = member->MemberProp->GuildFunds;
  if (funds < item->Contribution) return toast("TEXT_NOTIFICATION_NOT_ENOUGH_ITEM");
  Change change;
  if (!change.use(ContentQuotaType::GUILD_SHOP, dataId)) return;
  auditUse(ContentQuotaType::GUILD_SHOP, dataId,
           formatText("UQ, BYGS, cur:{0}, id:{1}, GuildNo:{2}, funds:{3}",
                      player().GetQuotaLeft(ContentQuotaType::GUILD_SHOP, dataId), dataId, GuildProp.GuildNo,
                      funds));
  send(BuyGuildShopItemReqPacket{dataId}, change.receipt());
}
