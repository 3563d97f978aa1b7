/*
 * Fills a popup with the public details of one player from a single server record.
 * `showRankerInfo` opens the popup and passes the record on, and `SetData` goes through league,
 * equipment and the two skill decks in turn. The record isn't kept: everything needed from it is
 * turned into widgets during that call. The item slots are created on the fly, so they are cleared
 * before each new player and when the window closes.
 */
#include "ui/challenge/RankerInfoPopup.h"

#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "engine/widgets/Image.h"
#include "player/PlayerAccess.h"
#include "records/messages/Ranking.h"
#include "ui/shared/OpenCondition.h"
#include "widgets/ItemSlot.h"
#include "widgets/RankerWidget.h"

namespace {

class RankerInfoPopup : public StackPopup {
 public:
  void SetData(const RankerDetailInfo& info) {
    // Slots are added to the sections, not replaced, so without this the items of the previous
    // player would stay beside the new ones.
    releaseIcons();
    ranker->UpdateInfo(info.UserName.str(), info.GuildName.str(), info.PetId, info.CostumeId);
    showLeague(info.MaxStageNo);
    showEquipment(info);
    showDeck(info, SkillType::ACTIVE, info.ActionSkillDeckIndex, *activeSkills);
    showDeck(info, SkillType::PASSIVE, info.PassiveSkillDeckIndex, *passiveSkills);
  }

 private:
  PARTS((RankerWidget, ranker), (Image, badgeOfRank), (Label, leagueText), (Node, equipment),
        (Node, accessories), (Node, activeSkills), (Node, passiveSkills))

  void OnDeactivated() override { releaseIcons(); }
  void releaseIcons() {
    for (Node* section : {equipment.get(), accessories.get(), activeSkills.get(), passiveSkills.get()})
      section->clear();
  }

  void showLeague(int32 stage) {
    const LeagueData* league = tables().GetLeague(stage);
    // A stage without a league hides badge and text, so that those of the previous player don't
    // remain.
    badgeOfRank->node().setActive(league);
    leagueText->node().setActive(league);
    if (!league) return;
    badgeOfRank->setSprite("UI_LeagueIcon", league->IconImg);
    leagueText->setText(leagueRankText(stage));
  }

  void showEquipment(const RankerDetailInfo& info) {
    for (const Ref<EquipmentProperty>& piece : info.EquipmentPropList) {
      // The list can also hold pieces that aren't worn; only those with `EquipState` set are
      // shown.
      if (!piece || !piece->EquipState) continue;
      // Pieces without a table row are left out. Types before `RING` in the enum go to the
      // equipment section, `RING` and later ones to the accessories, so the order of that enum
      // matters here.
      if (const EquipmentData* row =
              tables().GetEquipmentData(piece->Type, CreatureType::KNIGHT, piece->DataId))
        CreateItemSlot(piece->Type < EquipmentType::RING ? *equipment : *accessories,
                       rankerSlotOf(*row, piece->EnhancementStep));
    }
  }

  // Shows the skills of one deck. The record holds decks of both skill types, so a deck must match
  // the type as well as the chosen index; the index alone could pick the wrong one.
  static void showDeck(const RankerDetailInfo& info, SkillType type, int16 chosen, Node& section) {
    // Works for decks and for skills, as both have a `SkillType`. Null entries are refused here,
    // which makes the later accesses through `->` possible.
    auto ofType = [type](const auto& record) {
      return record && record->SkillType == static_cast<uint8>(type);
    };
    for (const Ref<ActionSkillDeckProperty>& deck : info.ActionSkillDeckPropList) {
      if (!ofType(deck) || deck->DeckIndex != chosen) continue;
      for (int16 id : deck->SkillIdList) {
        // An id of 0 stands for no skill and gets no slot.
        const SkillData* row = id ? tables().GetSkillData(type, CreatureType::KNIGHT, id) : nullptr;
        // The deck only holds ids. The level comes from the player's list of skills, where type
        // and id must both match.
        auto owned = std::ranges::find_if(
            info.SkillPropList, [&](const auto& skill) { return ofType(skill) && skill->DataId == id; });
        // A skill needs a table row and an owned record; if either is missing, it is skipped and
        // the next ones move up.
        if (row && owned != info.SkillPropList.end())
          CreateItemSlot(section, rankerSlotOf(*row, (*owned)->TranscendenceLevel));
      }
    }
  }
};

COMPONENT(RankerInfoPopup)

}  // namespace

void showRankerInfo(const RankerDetailInfo& ranker) {
  PopupManager::Instance->ShowPopup<RankerInfoPopup>("RankerInfoPopup")->SetData(ranker);
}
