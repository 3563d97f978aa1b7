#include "battle/TrialGame.h"

#include "app/AdMobManager.h"
#include "app/DataGame.h"
#include "app/FirebaseCrashInit.h"
#include "app/ObjectPool.h"
#include "app/Popup.h"
#include "app/SocialManager.h"
#include "app/SoundManager.h"
#include "battle/Battle.h"
#include "battle/Skill.h"
#include "engine/Templates.h"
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

// Somebody who has come that far and owns every skill.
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
                    .UserNo = 1, .Type = 1, .DataId = 1, .Level = 1 + stage * 10, .EquipState = 1}));
  store.AddHeroStatus(std::make_shared<HeroStatusProperty>(HeroStatusProperty{.UserNo = 1, .DataId = 1}));
  store.AddActionSkillDeck(std::make_shared<ActionSkillDeckProperty>());
  int slot = 0;
  for (const SkillData& skill : tables.GetSkillGroups(SkillType::ACTIVE, CreatureType::KNIGHT)) {
    if (skill.GroupId == 0) continue;
    store.AddSkill(std::make_shared<SkillProperty>(SkillProperty{.UserNo = 1,
                                                                 .CreatureType = 1,
                                                                 .DataId = skill.GroupId,
                                                                 .Count = 1,
                                                                 .Level = 5,
                                                                 .TranscendenceLevel = 1}));
    if (slot < 5 && firstEffect(skill) != SkillEffectType::DAMAGE)
      store.UpdateActionSkillDeckSlot(SkillType::ACTIVE, 0, slot++, static_cast<int16>(skill.GroupId));
  }
}

}  // namespace

void beginTrial(Engine& engine, Settings settings, Clock& clock, int32 stage,
                const std::function<void()>& frame) {
  addManager<Application>(engine, "Application", std::move(settings), clock, [] {});
  addManager<FirebaseCrashInit>(engine, "FirebaseCrashInit");
  addManager<AdMobManager>(engine, "AdMobManager");
  addManager<SocialManager>(engine, "SocialManager");
  addManager<DataGame>(engine, "DataGame");
  addManager<SoundManager>(engine, "SoundManager");
  addManager<ObjectPool>(engine, "ObjectPool");
  addManager<BinaryLog>(engine, "BinaryLog");
  addManager<DataPlay>(engine, "DataPlay");
  addManager<DataServer>(engine, "DataServer");
  addManager<PopupManager>(engine, "PopupManager");
  addManager<Popup>(engine, "Popup");
  addManager<NetworkManager>(engine, "NetworkManager", NetworkSettings{});
  addManager<ContentsNotification>(engine, "ContentsNotification");
  addManager<Guild>(engine, "Guild");
  addManager<IAPManager>(engine, "IAPManager");
  addManager<Player>(engine, "Player");
  frame();
  DataGame::Instance->Load();
  makePlayer(stage);
  DataPlay::Instance->CreateObjectPool();
  while (!DataPlay::Instance->IsCreatePool()) frame();
  engine.templates->make("Battle", engine.scene());
  while (!Battle::Instance->InBattle()) frame();
}
