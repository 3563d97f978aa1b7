// Shows a hero in a costume, or a soldier, outside of a battle, with his mount if he has one. The feet are at
// the node's position.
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

// The skins that a hero's figure wears. An empty name means the simplest costume, shield or sword.
struct HeroSkins {
  std::string_view body = {}, shield = {}, weapon = {};
  int hair = 0, face = 0;  // indices in the lists of the appearance table
  bool helmet = true;      // whether it is shown; if so, hair 0 is the costume's own hair

  // If `costume` is null, the names stay empty. If `hero` is given, his chosen hair and face are used.
  static HeroSkins of(const CostumeData* costume, const HeroProperty* hero = nullptr);
  static HeroSkins of(const CreatureData& creature);
  bool dress(Figure& figure) const;  // false if the figure wears them already
};

// Returns the mount for a hero in this costume. Some costumes can't be worn without their mount.
MountType mountOf(const CostumeData* costume, bool mounted);

class UICharacterWidget : public Component {
 public:
  // The widget makes a figure for each kind of mount, and one without a mount. `facing` only counts for a new
  // figure: later calls don't turn it around.
  enum class Facing { Right, Left };

  // Show the hero in a costume, or another creature. An unknown id changes nothing.
  void ChangeSkin(int32 costumeId, Facing facing, bool isMounted);
  void ChangeSkinForCreature(int32 creatureId, Facing facing);
  void show(MountType mount, const HeroSkins& skins, Facing facing = Facing::Right);
  // Plays a clip of the figure's rig, such as "win" or "sleep". After each change of skins, the hero is idle.
  void ChangeAnimation(std::string_view clip, float timeScale, bool isLoop);

  Figure* figure() const { return figure_; }  // null until a hero is shown

 private:
  std::array<Figure*, int(MountType::DATE_MASAMUNE_HORSE) + 1> figures_{};
  Figure* figure_ = nullptr;
};
