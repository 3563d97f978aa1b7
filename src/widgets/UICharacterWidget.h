// A hero outside the battle: in a costume, or as a soldier, on whatever he rides. His feet are at the node.
//
//   <UICharacterWidget name="preview" at="0,-150" scale="1.5"/>
//   preview->ChangeSkin(costumeId, UICharacterWidget::Facing::Right, true);
#pragma once

#include <array>
#include <string_view>

#include "engine/motion/Figure.h"
#include "records/GameEnums.h"

struct CostumeData;
struct CreatureData;
struct HeroProperty;

// The skins of a hero's rig. What isn't named stays plain.
struct HeroSkins {
  std::string_view body = {}, shield = {}, weapon = {};
  int hair = 0, face = 0;  // places in the lists of the appearance table
  bool helmet = true;      // under it, the first hair is the one that comes with the costume

  // Plain without a costume; with a hero, as he has chosen to look.
  static HeroSkins of(const CostumeData* costume, const HeroProperty* hero = nullptr);
  static HeroSkins of(const CreatureData& creature);
  bool dress(Figure& figure) const;  // false if the figure wears them already
};

// What somebody in that costume sits on: some mounts can't be left.
MountType mountOf(const CostumeData* costume, bool mounted);

class UICharacterWidget : public Component {
 public:
  // The figure of a mount keeps the side that it looked to when it was first shown.
  enum class Facing { Right, Left };

  // An id without a row changes nothing.
  void ChangeSkin(int32 costumeId, Facing facing, bool isMounted);
  void ChangeSkinForCreature(int32 creatureId, Facing facing);
  void show(MountType mount, const HeroSkins& skins, Facing facing = Facing::Right);
  // "attack1" to "attack3", "defeat", "idle", "walk" or "win"; he is idle after each change of skins.
  void ChangeAnimation(std::string_view clip, float timeScale, bool isLoop);

  Figure* figure() const { return figure_; }  // null until somebody is shown

 private:
  std::array<Figure*, int(MountType::DATE_MASAMUNE_HORSE) + 1> figures_{};
  Figure* figure_ = nullptr;
};
