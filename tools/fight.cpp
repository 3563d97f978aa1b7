// Shows a fight on its own, without a server: a player of the given stage, and any battle mode.
//
//   build/fight MODE [--stage 120] [--size 540x960] [--assets FOLDER]
//               [--measure | --shot FILE.png [--more 8 --step 0.1]] [--seconds 6]
//
// With --shot, or --measure without drawing, it runs that long as fast as it can. More pictures are called
// FILE.png-1 and so on. Prints what a frame takes.
#include <cstdio>
#include <cstdlib>

#include "app/AdMobManager.h"
#include "app/Application.h"
#include "app/DataGame.h"
#include "app/FirebaseCrashInit.h"
#include "app/ObjectPool.h"
#include "app/Popup.h"
#include "app/SocialManager.h"
#include "app/SoundManager.h"
#include "battle/Battle.h"
#include "engine/Shell.h"
#include "net/BinaryLog.h"
#include "net/DataPlay.h"
#include "net/DataServer.h"
#include "net/NetworkManager.h"
#include "player/ContentsNotification.h"
#include "player/Guild.h"
#include "player/IAPManager.h"
#include "player/Player.h"
#include "records/PropertyStorage.h"
#include "tables/CommonData.h"

namespace {

template <class T, class... Args>
void add(Shell& shell, Args&&... args) {
  shell.engine.lasting().addLayer("Manager").template add<T>(std::forward<Args>(args)...);
}

// Somebody who has come that far, with every skill.
void makePlayer(int32 stage) {
  PropertyStorage& store = Player::Instance->Storage();
  const CommonData& tables = *DataGame::Instance->CommonData();
  store.UserProp->UserNo = 1;
  store.UpdateUserName("Kim");
  store.UserProp->MaxStageNo = store.UserProp->CurrentStageNo = stage;
  const LeagueData* league = tables.GetLeague(stage);
  store.UserProp->CurrentLeagueNo = league ? league->DataId : 1;
  store.AddHero(CreatureType::KNIGHT,
                std::make_shared<HeroProperty>(HeroProperty{
                    .UserNo = 1, .Type = 1, .DataId = 1, .Level = 50 + stage * 10, .EquipState = 1}));
  store.AddHeroStatus(std::make_shared<HeroStatusProperty>(HeroStatusProperty{.UserNo = 1, .DataId = 1}));
  auto deck = std::make_shared<ActionSkillDeckProperty>();
  store.AddActionSkillDeck(deck);
  int slot = 0;
  for (const SkillData& skill : tables.GetSkillGroups(SkillType::ACTIVE, CreatureType::KNIGHT)) {
    if (skill.GroupId == 0) continue;
    store.AddSkill(std::make_shared<SkillProperty>(SkillProperty{.UserNo = 1,
                                                                 .CreatureType = 1,
                                                                 .DataId = skill.GroupId,
                                                                 .Count = 1,
                                                                 .Level = 5,
                                                                 .TranscendenceLevel = 1}));
    if (slot < 5 && skill.GroupId % 4 == 1)
      store.UpdateActionSkillDeckSlot(SkillType::ACTIVE, 0, slot++, static_cast<int16>(skill.GroupId));
  }
}

}  // namespace

int main(int count, char** arguments) {
  ShellOptions options{.title = "Fight", .assets = "assets"};
  std::string mode = "HUNTING", assets = "assets";
  int32 stage = 60;
  double seconds = 6;
  double step = 0.1;
  int more = 0;
  bool measure = false;
  for (int i = 1; i < count; ++i) {
    std::string word = arguments[i];
    if (!word.starts_with("--")) {
      mode = word;
      continue;
    }
    if (word == "--measure") {
      measure = true;
      continue;
    }
    if (i + 1 == count) break;
    std::string value = arguments[++i];
    if (word == "--shot") options.shot = value;
    if (word == "--seconds") seconds = std::atof(value.c_str());
    if (word == "--more") more = std::atoi(value.c_str());
    if (word == "--step") step = std::atof(value.c_str());
    if (word == "--stage") stage = std::atoi(value.c_str());
    if (word == "--assets") assets = value;
    if (word == "--size") std::sscanf(value.c_str(), "%fx%f", &options.pixels.x, &options.pixels.y);
  }
  auto type = valueOf<BattleContentsType>(mode);
  if (!type) return std::fprintf(stderr, "There is no mode %s.\n", mode.c_str()), 2;
  if (measure || !options.shot.empty()) {
    options.screen = measure ? Window::Screen::None : Window::Screen::Offscreen;
    options.fast = true;
  }

  Shell shell(options);
  auto folder = std::filesystem::temp_directory_path() / "fight-data";
  add<Application>(shell, Settings{.assets = assets, .data = folder, .language = "en"}, shell.clock(),
                   [&] { shell.quit(); });
  add<SoundManager>(shell);
  add<DataGame>(shell);
  add<ObjectPool>(shell);
  add<PopupManager>(shell);
  add<Popup>(shell);
  add<FirebaseCrashInit>(shell);
  add<AdMobManager>(shell);
  add<SocialManager>(shell);
  add<DataServer>(shell);
  add<NetworkManager>(shell, NetworkSettings{});
  add<BinaryLog>(shell);
  add<DataPlay>(shell);
  add<ContentsNotification>(shell);
  add<Guild>(shell);
  add<IAPManager>(shell);
  add<Player>(shell);
  shell.frame();
  DataGame::Instance->Load();
  makePlayer(stage);
  DataPlay::Instance->CreateObjectPool();
  while (!DataPlay::Instance->IsCreatePool()) shell.frame();

  shell.templates.make("Battle", shell.engine.scene());
  Battle& battle = *Battle::Instance;
  while (!battle.InBattle()) shell.frame();
  if (*type != BattleContentsType::HUNTING) battle.Try(*type);
  while (battle.BattleContentsType() != *type || !battle.InBattle()) shell.frame();
  measure || !options.shot.empty() ? shell.run(seconds) : shell.run();
  for (int i = 1; i <= more; ++i) {
    std::filesystem::rename(options.shot, options.shot.string() + "-" + std::to_string(i));
    shell.run(step);
  }
  FrameReport report = shell.report();
  std::printf("%s: %d kills; update %.3f ms, drawing %.2f ms, %.0f MB\n", mode.c_str(),
              battle.NumberOfMonsterKills(), report.updateMean, report.drawMean, report.memoryMegabytes);
}
