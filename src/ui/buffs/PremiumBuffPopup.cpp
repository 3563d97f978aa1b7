#include "ui/buffs/PremiumBuffPopup.h"

#include "engine/Templates.h"
#include "engine/text/Markup.h"
#include "player/PlayerAccess.h"

void PremiumBuffPopup::SetData(int32 dataId, std::string_view userName) {
  motion_.restart(node(), 0).fade(1, 0.2).hold(2.5).fade(0, 0.3).call([this] { node().destroy(); });
  constexpr int32 gift = 111;
  const PremiumBuffData* buff = tables().GetPremiumBuffData(dataId < 1 ? gift : dataId);
  if (!buff) return;
  double percent = buff->AbilityList.empty() ? 0 : buff->AbilityList.front().Value;
  title->setText(GetText(buff->NameAlias, literal(userName)));
  desc->setText(dataId < 1 ? GetText("DESC_FEVER_BENEFITS", std::trunc(percent) * 0.01,
                                     player().ServerProp->PremiumBuffExpiredTime.text())
                           : GetText(buff->DescAlias, buff->Duration, whole(percent * 0.01) + 1));
}

COMPONENT(PremiumBuffPopup)
