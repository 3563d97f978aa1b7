#include "app/DataGame.h"
#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "support/RunningGame.h"

// Every page, and every button on it that a finger can reach.
TEST(Gallery, canBeTappedThrough) {
  std::string complaints;
  LogCapture capture([&](LogLevel level, std::string_view line) {
    if (level != LogLevel::Info) complaints.append(line) += '\n';
  });
  RunningGame game("--gallery");
  std::vector<Node*> pages = game->await("Gallery/pages").children();
  Input& input = pages[0]->engine().input;
  for (std::size_t page = 0; page < pages.size(); ++page) {
    game->tap(fmt::format("tabs/GalleryTab#{}", page));
    ASSERT_TRUE(pages[page]->shown());
    pages[page]->eachBelow<Button>([&](Button& button) {
      if (!button.isShown()) return;
      Vec2 middle = button.node().onCanvas()(button.node().box().center());
      if (input.answering(middle) != &button) return;
      input.tap(button.node());
      game->wait(0.1);
      PopupManager::Instance->HideAllPopups();
    });
  }

  game->play("tap tabs/GalleryTab#13; tap help");
  EXPECT_EQ(game->text("HelpPopup/Name"),
            GetText(DataGame::Instance->CommonData()->GetHelpData("duel")[0].NameAlias));
  game->play("back; wait 3; tap confirm; tap btnConfrim");
  EXPECT_EQ(game->text("Notify/Text"), GetText("TEXT_OK"));
  EXPECT_EQ(complaints, "");
}

TEST(Showcase, refusesATemplateThatIsMissing) {
  EXPECT_THROW(RunningGame("--show Nothing"), std::runtime_error);
}
