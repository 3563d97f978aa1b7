// Plays music and sounds by the aliases of the sound table. An unknown alias or a missing file is silent.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/SingletonObject.h"

class SoundManager : public SingletonObject<SoundManager> {
 public:
  // Plays the music in a loop, in place of any other. If it is already playing, it goes on.
  void PlayBGM(const std::string& alias);
  bool IsPlayBGM(std::string_view alias) const;
  void StopBGM();
  void SetBGMVolume(float volume);
  // Switches the music and all new sounds off, or on again. The player's volumes don't change.
  void SetMuted(bool muted);

  void LoadSFX();  // loads all sounds except music before they are needed
  // Plays a sound once, after `delay` seconds of game time.
  void PlaySFX(const std::string& alias, double delay = 0);
  void StopSFX(std::string_view alias);  // stops the one that has played for longest

  void Init() override;
  void Release() override;

 private:
  Routine playLater(std::string alias, double delay);
  void play(const std::string& alias);
  std::vector<uint32>& running(const std::string& alias);

  bool muted_ = false;
  std::string music_;
  std::map<std::string, std::vector<uint32>, std::less<>> playing_;
  std::map<std::string, double> lastStart_;
};
