#include "widgets/RankerWidget.h"

#include "app/DataGame.h"
#include "base/Format.h"
#include "engine/Templates.h"
#include "engine/text/Markup.h"
#include "tables/CommonData.h"

void RankerWidget::UpdateInfo(std::string_view userName, std::string_view guildName, int32 petId,
                              int32 costumeId) {
  txtUserName->setText(guildName.empty() ? literal(userName)
                                         : formatText("<color=#FFC800>[{0}]</color> {1}", literal(guildName),
                                                      literal(userName)));
  // A player without a costume is shown as a plain hero.
  if (costumeId < 1) character->show(MountType::NONE, {});
  character->ChangeSkin(costumeId, UICharacterWidget::Facing::Right, true);

  if (std::exchange(petId_, petId) == petId && pet_) return;
  pet_.end();
  if (const PetData* pet = DataGame::Instance->CommonData()->findPet(petId))
    pet_ = ObjectPool::Instance->GetObject(pet->UITemplate, *petParent, true);
}

COMPONENT(RankerWidget)
