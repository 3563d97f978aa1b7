#include "app/DataGame.h"
#include "app/PopupManager.h"
#include "app/SoundManager.h"
#include "engine/motion/Figure.h"
#include "engine/sound/Audio.h"
#include "engine/widgets/Button.h"
#include "support/RunningGame.h"

// Opens every page, and taps every button on it that isn't covered.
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

TEST(Gallery, playsTheMusicAndSoundsThatTemplatesBring) {
  RunningGame game("--gallery");
  SoundManager& sounds = *SoundManager::Instance;
  EXPECT_FALSE(sounds.IsPlayBGM("SOUND_BGM_LEAGUE_1"));
  game->play("tap tabs/GalleryTab#14");
  EXPECT_TRUE(sounds.IsPlayBGM("SOUND_BGM_LEAGUE_1"));

  Engine& engine = sounds.engine();
  engine.templates->read(
      "<templates><template name='Knight' is='figure' rig='hero' clip='idle' class='SpriteAnimation' "
      "sounds='SOUND_SFX_HIT SOUND_SFX_MAGIC'/></templates>",
      "test");
  Skeleton& knight = engine.templates->make("Knight", engine.scene())->get<Figure>()->skeleton();
  game->wait(0.1);
  knight.happened({.name = "Aniwa", .text = "win"});
  EXPECT_EQ(knight.current(), "win");
  const uint32 last = engine.audio->play("button");  // each sound gets the next number
  knight.happened({.name = "soundeffect", .number = 1});
  knight.happened({.name = "soundeffect", .number = 2});  // there is no sound 2
  EXPECT_TRUE(engine.audio->isPlaying(last + 1));
  EXPECT_FALSE(engine.audio->isPlaying(last + 2));
  sounds.StopSFX("SOUND_SFX_HIT");
  EXPECT_TRUE(engine.audio->isPlaying(last + 1));
  sounds.StopSFX("SOUND_SFX_MAGIC");
  EXPECT_FALSE(engine.audio->isPlaying(last + 1));
}

TEST(Showcase, refusesATemplateThatIsMissing) {
  EXPECT_THROW(RunningGame("--show Nothing"), std::runtime_error);
}

TEST(Showcase, showsWhatLooksAtTheRunningFight) {
  RunningGame game("--show GuildPopup");
  EXPECT_TRUE(game->await("GuildPopup").shown());
}
