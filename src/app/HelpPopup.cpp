#include "app/HelpPopup.h"

#include "app/DataGame.h"
#include "app/Items.h"
#include "engine/Templates.h"

namespace {
constexpr float frameHeight = 280, pageHeight = 180;  // a page has up to four lines
}

void HelpPopup::SetData(std::string_view contents) {
  auto tables = DataGame::Instance->CommonData();
  auto pages = tables->GetHelpData(contents);
  if (pages.empty()) return;
  window->resize({window->size().x, frameHeight + pageHeight * static_cast<float>(pages.size())});
  pageView->setPosition(1);
  itemList.fill(pages, [](ItemWiget& row, const HelpData& page) {
    row.icon->node().setActive(page.IconImgType != ItemType::NONE);
    row.icon->setSprite(GetItemIconSprite(page.IconImgType, page.IconImgDataId));
    row.name->setAlias(page.NameAlias);
    row.desc->setAlias(page.DescAlias);
  });
}

void showHelp(std::string_view contents) {
  PopupManager::Instance->ShowPopup<HelpPopup>("HelpPopup", true, PopupManager::CanvasType::Top)
      ->SetData(contents);
}

COMPONENT(HelpPopup)
