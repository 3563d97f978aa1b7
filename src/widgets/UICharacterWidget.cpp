#include "widgets/UICharacterWidget.h"

#include "app/DataGame.h"
#include "app/GameRules.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "records/GrowthProperties.h"
#include "tables/CommonData.h"

HeroSkins HeroSkins::of(const CostumeData* costume, const HeroProperty* hero) {
  HeroSkins skins = costume ? HeroSkins{costume->Body, costume->Shield, costume->OneHandWeapon} : HeroSkins{};
  if (!hero) return skins;
  skins.hair = hero->AppearanceHair;
  skins.face = hero->AppearanceHead;
  skins.helmet = hero->HelmetVisible;
  return skins;
}
HeroSkins HeroSkins::of(const CreatureData& creature) {
  return {creature.Armor, creature.LeftHand, creature.RightHand};
}

bool HeroSkins::dress(Figure& figure) const {
  Skeleton& skeleton = figure.skeleton();
  const std::string outfit(body.empty() ? "costume/01" : body);
  const bool closed = helmet && skeleton.hasSkin("closed/" + outfit);
  const std::string hairSkin =
      helmet && hair == 0 ? "" : (closed ? "flat/0" : "hair/0") + std::to_string(hair + 1);
  const std::string faceSkin = face == 0 ? "" : "face/0" + std::to_string(face + 1);
  return skeleton.wear({outfit, shield.empty() ? "shield/01" : shield, weapon.empty() ? "sword/01" : weapon,
                        hairSkin, faceSkin, helmet ? "" : "helmet/none"});
}

MountType mountOf(const CostumeData* costume, bool mounted) {
  return costume && (mounted || CheckMountOnly(costume->MountType)) ? costume->MountType : MountType::NONE;
}

void UICharacterWidget::ChangeSkin(int32 costumeId, Facing facing, bool isMounted) {
  if (const CostumeData* costume = DataGame::Instance->CommonData()->GetCostumeData(costumeId))
    show(mountOf(costume, isMounted), HeroSkins::of(costume), facing);
}

void UICharacterWidget::ChangeSkinForCreature(int32 creatureId, Facing facing) {
  if (const CreatureData* creature = DataGame::Instance->CommonData()->GetCreature(creatureId))
    show(creature->MountType, HeroSkins::of(*creature), facing);
}

void UICharacterWidget::show(MountType mount, const HeroSkins& skins, Facing facing) {
  Figure*& figure = figures_.at(static_cast<std::size_t>(mount));
  if (!figure) {
    Node* made = engine().templates->make("HeroFigure" + std::to_string(int(mount)), node());
    if (!made) return;
    if (facing == Facing::Left) made->scale.x = -made->scale.x;
    figure = made->get<Figure>();
  }
  Figure* before = std::exchange(figure_, figure);
  if (before && before != figure) before->node().setActive(false);
  figure->node().setActive(true);
  if (skins.dress(*figure) || before != figure) ChangeAnimation("idle", 1, true);
}

void UICharacterWidget::ChangeAnimation(std::string_view clip, float timeScale, bool isLoop) {
  if (figure_) figure_->skeleton().play(clip, isLoop, timeScale);
}

COMPONENT(UICharacterWidget)
