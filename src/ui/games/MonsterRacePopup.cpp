#include "ui/games/MonsterRacePopup.h"

#include <algorithm>
#include <cmath>

#include "app/Amounts.h"
#include "app/SoundManager.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shared/RewardFlight.h"

namespace {

constexpr double startSeconds = 0.8;
constexpr float startX = -330;  // the start line, from the middle of the screen

// The camera starts to move when the first runner has reached the middle of the screen. From then on, it
// keeps the leading runner slightly ahead of the middle.
constexpr float cameraLeadBuffer = 80, followSmooth = 10;
constexpr float bgRefSpeedPxPerSec = 500, bgMaxTimeScale = 1.2f;

constexpr float PX_PER_METER = 2;
constexpr int32 DISPLAY_STEP_M = 10;

}  // namespace

void dressRunner(Figure& figure, const MonsterRaceData& runner) {
  Skeleton& skeleton = figure.skeleton();
  const bool changed = skeleton.wear({runner.SkeletonHorse, runner.SkeletonHorseMan});
  if (!changed && skeleton.current() == "idle") return;
  skeleton.restart();
  skeleton.play("idle", true);
}

void MonsterRacePopup::created() {
  confirmBtn->clicked = [this] {
    if (race_)
      showRewardFlight(MonsterRace::prizeOf(race_->rankOfPick()), rewardValue->node().canvasPosition());
    Hide();
  };
}

void MonsterRacePopup::ReadyToRace(const Receipt& entry) {
  stopRoutines();
  race_.emplace(MonsterRace::watched);
  prize_.place(entry, [this] {
    race_->runToTheEnd();
    player().GiveMonsterRaceReward(race_->rankOfPick());
  });

  Skeleton& track = backgroundGraphic->skeleton();
  track.restart();
  track.play("animation", true);
  track.speed = 0;
  horses.fill(race_->runners(), [](Lane& lane, const MonsterRace::RaceInfo& runner) {
    dressRunner(*lane.horse, runner.data);
    lane.backed->setActive(lane.node().sibling() == player().MonsterRaceInfo.SelectedIndex);
  });
  _cameraX = 0;
  _centerUnlocked = false;
  resultFrame->setActive(false);
  placeRunners();
  start(run());
}

Routine MonsterRacePopup::run() {
  startText->setActive(true);
  engine().tweens.killOf(*startText);
  engine()
      .tweens.play(scaleTo(*startText, {1.3f, 1.3f}, 0.1, Ease::QuadIn))
      .append(scaleTo(*startText, {1, 1}, 0.2, Ease::QuadOut));
  SoundManager::Instance->PlaySFX("SOUND_SFX_BATTLE_START");
  co_await seconds(startSeconds);

  startText->setActive(false);
  for (Lane& lane : horses) lane.horse->skeleton().play("run", true);
  while (!race_->isOver()) {
    co_await nextFrame();
    race_->step(delta());
    followLeader();
    placeRunners();
  }
  finishRace();
  showResult();
}

float MonsterRacePopup::leadingDistance() const {
  float leader = 0;
  for (const MonsterRace::RaceInfo& runner : race_->runners()) leader = std::max(leader, runner.distance);
  return leader;
}

void MonsterRacePopup::followLeader() {
  const float leaderX = startX + leadingDistance();
  _centerUnlocked = _centerUnlocked || leaderX - _cameraX >= 0;
  if (!_centerUnlocked) return;
  const float way = (leaderX - cameraLeadBuffer - _cameraX) * std::clamp(delta() * followSmooth, 0.f, 1.f);
  const float forward = std::max(way, 0.f);  // the track can't move backwards, so the camera doesn't either
  _cameraX += forward;
  backgroundGraphic->skeleton().speed =
      std::min(forward / std::max(delta(), 0.0001f) / bgRefSpeedPxPerSec, bgMaxTimeScale);
}

void MonsterRacePopup::placeRunners() {
  horses.fill(race_->runners(), [this](Lane& lane, const MonsterRace::RaceInfo& runner) {
    lane.node().position.x = startX + runner.distance - _cameraX;
    lane.breakdown->setActive(runner.isShaken());
    lane.horse->skeleton().speed = runner.isShaken() ? MonsterRace::watched.shaken : 1;
  });
  startLine->position.x = startX - _cameraX;
  finishLine->position.x = startX + MonsterRace::watched.length - _cameraX;
  UpdateRemainingDistanceText();
}

void MonsterRacePopup::UpdateRemainingDistanceText() {
  const float meters = std::max(MonsterRace::watched.length - leadingDistance(), 0.f) / PX_PER_METER;
  const auto steps = static_cast<int32>(std::ceil(meters / DISPLAY_STEP_M));
  remainingDistanceText->setText(GetText("TEXT_REMAING_DISTANCE", steps * DISPLAY_STEP_M));
}

void MonsterRacePopup::finishRace() {
  backgroundGraphic->skeleton().speed = 0;
  horses.fill(race_->runners(), [](Lane& lane, const MonsterRace::RaceInfo& runner) {
    dressRunner(*lane.horse, runner.data);
    lane.breakdown->setActive(false);
  });
}

void MonsterRacePopup::showResult() {
  const int32 rank = race_->rankOfPick();
  resultFrame->setActive(true);
  places.fill(race_->standings(), [rank](Place& place, const MonsterRace::RaceInfo& runner) {
    const int32 own = place.node().sibling() + 1;
    dressRunner(*place.figure, runner.data);
    place.rankText->setText(GetText("TEXT_DUEL_RANK", own));
    place.backed->setActive(own == rank);
  });
  rewardValue->setText(ToMoneyString(MonsterRace::prizeOf(rank).Value));
  SoundManager::Instance->PlaySFX(rank == 1 ? "SOUND_SFX_FANFARE" : "SOUND_EFFECT_POPUP");
}

COMPONENT(MonsterRacePopup)
