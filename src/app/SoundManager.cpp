#include "app/SoundManager.h"

#include "app/DataGame.h"
#include "engine/Engine.h"
#include "engine/sound/Audio.h"

namespace {
// Returns the path of the sound with this alias, or an empty text.
std::string clip(std::string_view alias) { return DataGame::Instance->CommonData()->GetSoundPath(alias); }
}  // namespace

void SoundManager::Init() {
  engine().playSound = [this](std::string_view alias) { PlaySFX(std::string(alias)); };
  SetBGMVolume(DataGame::Instance->clientStoredData.BGMVolume);
  IsInitialized = true;
}
void SoundManager::Release() {
  engine().playSound = nullptr;
  StopBGM();
  playing_.clear();
}

void SoundManager::PlayBGM(const std::string& alias) {
  std::string music = clip(alias);
  if (music.empty() || IsPlayBGM(alias) || !engine().audio) return;
  if (engine().audio->playMusic(music)) music_ = alias;
}
bool SoundManager::IsPlayBGM(std::string_view alias) const {
  return music_ == alias && engine().audio && engine().audio->isMusicPlaying();
}
void SoundManager::StopBGM() {
  if (engine().audio) engine().audio->stopMusic();
}
void SoundManager::SetBGMVolume(float volume) {
  if (engine().audio) engine().audio->setMusicVolume(volume);
}

void SoundManager::SetMuted(bool muted) {
  muted_ = muted;
  SetBGMVolume(muted ? 0 : DataGame::Instance->clientStoredData.BGMVolume);
}

void SoundManager::LoadSFX() {
  if (!engine().audio) return;
  for (const SoundData& sound : DataGame::Instance->CommonData()->GetSounds())
    if (!sound.Alias.starts_with("SOUND_BGM")) engine().audio->load(sound.Path);
}

void SoundManager::PlaySFX(const std::string& alias, double delay) {
  if (delay > 0)
    start(playLater(alias, delay));
  else
    play(alias);
}
Routine SoundManager::playLater(std::string alias, double delay) {
  co_await seconds(delay);
  play(alias);
}

void SoundManager::play(const std::string& alias) {
  std::string sound = clip(alias);
  if (muted_ || sound.empty() || !engine().audio) return;
  // The same sound several times at once is only louder, up to a bang.
  constexpr double leastPause = 0.06;
  const double now = engine().time.realNow;
  double& last = lastStart_.try_emplace(alias, -leastPause).first->second;
  if (now < last + leastPause) return;
  last = now;
  constexpr float besideMusic = 0.35f;
  uint32 playing = engine().audio->play(sound, DataGame::Instance->clientStoredData.SFXVolume * besideMusic);
  if (playing) running(alias).push_back(playing);
}

void SoundManager::StopSFX(std::string_view alias) {
  if (!engine().audio || !playing_.contains(alias)) return;
  std::vector<uint32>& all = running(std::string(alias));
  if (!all.empty()) engine().audio->stop(all.front());
}

std::vector<uint32>& SoundManager::running(const std::string& alias) {
  std::vector<uint32>& all = playing_[alias];
  std::erase_if(all, [this](uint32 playing) { return !engine().audio->isPlaying(playing); });
  return all;
}
