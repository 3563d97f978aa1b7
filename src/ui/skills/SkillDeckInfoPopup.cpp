#include "ui/skills/SkillDeckInfoPopup.h"

#include "engine/Templates.h"
#include "engine/text/Markup.h"
#include "player/PlayerAccess.h"

void SkillDeckInfoPopup::SetStorage(const PropertyStorage& storage) {
  const int32 stage = storage.UserProp ? storage.UserProp->MaxStageNo : 0;
  // The name of an opponent in the league is the alias of a text.
  const std::string name = literal(GetText(storage.UserName()));
  userName->setText(tables().GetLeague(stage) ? GetText("TEXT_NAME_AND_RANK", name,
                                                        GetText("TEXT_RANK", player().GetLeagueRank(stage)))
                                              : name);
  const CostumeData* costume = tables().GetCostumeData(storage.GetEquippedCostumeId(CostumeType::COSTUME));
  figure->show(mountOf(costume, false), HeroSkins::of(costume));
  deck->show(storage, SkillType::ACTIVE);
}

COMPONENT(SkillDeckInfoPopup)
