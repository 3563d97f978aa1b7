/*
 * Moves parts of a player's state between two copies by walking the state table with eachPart()
 * and assigning whole members, so a list is replaced as a unit and never merged record by record.
 * makeUpload() and takeParts() fill a partial state, and takeUpload() applies it to the server's
 * copy. takeServerParts() and takeLostParts() carry data the other way. The account row and the
 * duel ranking have fields of both sides, so takeServerFields() settles them field by field.
 */
#include "records/StateExchange.h"

#include "records/StateTable.h"

namespace {

template <class T>
bool absent(const Ref<T>& record) {
  return !record;
}
template <class Collection>
bool absent(const Collection& collection) {
  return collection.absent();
}

// Replaces `to` by a copy of itself, in which these fields have the values of `from`. The old record isn't
// changed, because another state may use it, too.
template <class T, class... Fields>
void copyFields(Ref<T>& to, const Ref<T>& from, Fields... fields) {
  if (!to || !from) return;
  to = std::make_shared<T>(*to);
  ((to.get()->*fields = from.get()->*fields), ...);
}

// Copies the server's values of those fields that the server decides. Everything else in the account row and
// the duel ranking belongs to the client.
void takeServerFields(PropertyStorage& state, const PropertyStorage& server) {
  copyFields(state.UserProp, server.UserProp, &UserProperty::UserNo, &UserProperty::UserId,
             &UserProperty::UserName, &UserProperty::ServerLevel, &UserProperty::ServerNo,
             &UserProperty::GuildNo, &UserProperty::Created, &UserProperty::LastLogin,
             &UserProperty::LastLogout, &UserProperty::BlockTime, &UserProperty::BlockReason,
             &UserProperty::ForceSync, &UserProperty::Deletion);
  copyFields(state.RankingProp, server.RankingProp, &RankingProperty::Rating, &RankingProperty::MaxRating,
             &RankingProperty::Rank, &RankingProperty::RewardRank, &RankingProperty::GetReward);
}

}  // namespace

Ref<PropertyStorage> makeUpload(const PropertyStorage& state,
                                const std::function<bool(PropertySyncType)>& changed) {
  auto upload = std::make_shared<PropertyStorage>(false);
  eachPart([&](const auto& part) {
    if (part.kind != PropertySyncType::SEND_ALL && changed(part.kind))
      (*upload).*part.member = state.*part.member;
  });
  upload->UserProp = state.UserProp;
  upload->MailList = state.MailList;
  return upload;
}

void takeParts(PropertyStorage& upload, const PropertyStorage& more) {
  eachPart([&](const auto& part) {
    if (!absent(more.*part.member)) upload.*part.member = more.*part.member;
  });
}

void takeUpload(PropertyStorage& state, const PropertyStorage& upload) {
  // Keeps the server's records, because the loop may replace UserProp and RankingProp by those of
  // the upload. takeServerFields() then puts the server's fields back from here.
  const PropertyStorage before = state;
  eachPart([&](const auto& part) {
    if (part.owner != Owner::Server && !absent(upload.*part.member)) state.*part.member = upload.*part.member;
  });
  takeServerFields(state, before);
  state.FillGaps();
}

void takeServerParts(PropertyStorage& state, const PropertyStorage& server) {
  eachPart([&](const auto& part) {
    if (part.owner == Owner::Server) state.*part.member = server.*part.member;
  });
  takeServerFields(state, server);
}

void takeLostParts(PropertyStorage& state, const PropertyStorage& server,
                   const std::function<bool(PropertySyncType)>& lost) {
  using enum PropertySyncType;
  eachPart([&](const auto& part) {
    if (lost(part.kind)) state.*part.member = server.*part.member;
  });
  // Skills and decks may now be of different age, whichever of them was replaced. If skill 7 is
  // missing, a deck with 4, 7 and 9 becomes 4, 0 and 9, so the other slots keep their places.
  if (lost(SKILL) || lost(ACTION_SKILL_DECK))
    eachRecord(state.ActionSkillDeckList, [&](const auto& deck) {
      for (int16& id : deck->SkillIdList)
        if (!state.GetSkill(static_cast<SkillType>(deck->SkillType), CreatureType::KNIGHT, id)) id = 0;
    });
  if (lost(JEWEL) || lost(JEWEL_DECK))
    eachRecord(state.JewelDeckList, [&](const auto& deck) {
      // A jewel that exists but has another type than the deck is removed as well.
      for (int32& id : deck->JewelInstanceIdList)
        if (auto jewel = state.GetJewel(id); !jewel || jewel->Type != deck->JewelType) id = 0;
    });
}
