// Music and sounds, by the aliases of the sound table. What has no alias or no clip is silent.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/SingletonObject.h"

class SoundManager : public SingletonObject<SoundManager> {
 public:
  // Over and over, in place of any other music; what is playing already plays on.
  void PlayBGM(const std::string& alias);
  bool IsPlayBGM(std::string_view alias) const;
  void StopBGM();
  void SetBGMVolume(float volume);
  // Silences music and sounds for a while; the volumes that the player has set stay as they are.
  void SetMuted(bool muted);

  void LoadSFX();  // all sounds but music, so that none is read in a fight
  // Once, after so many seconds of game time.
  void PlaySFX(const std::string& alias, double delay = 0);
  void StopSFX(std::string_view alias);  // the one that has played for longest

  void Init() override;
  void Release() override;

 private:
  Routine playLater(std::string alias, double delay);
  void play(const std::string& alias);
  std::vector<uint32>& running(const std::string& alias);

  bool muted_ = false;
  std::string music_;
  std::map<std::string, std::vector<uint32>, std::less<>> playing_;
};
