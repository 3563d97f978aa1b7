// Plays sounds and one piece of music. Without a sound device everything runs its time, unheard.
#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "base/Types.h"

struct Mix_Chunk;
struct _Mix_Music;

class Audio {
 public:
  // The folder of the built sounds; a sound "button" is its file button.wav.
  explicit Audio(std::filesystem::path folder);
  ~Audio();
  Audio(const Audio&) = delete;

  // Reads a sound before it is needed. False, with a line in the log, when it is missing.
  bool load(const std::string& name);
  float seconds(const std::string& name);  // 0 when missing

  // Once, at a volume from 0 to 1. The number stands for this playing; 0 when there is nothing to play.
  uint32 play(const std::string& name, float volume = 1);
  void stop(uint32 playing);
  bool isPlaying(uint32 playing) const;

  // From its start, over and over, in place of any other music.
  bool playMusic(const std::string& name);
  void stopMusic();
  bool isMusicPlaying() const;
  void setMusicVolume(float volume);

 private:
  Mix_Chunk* chunk(const std::string& name);
  int channelOf(uint32 playing) const;  // -1 when it is over

  std::filesystem::path folder_;
  bool open_ = false;
  std::map<std::string, Mix_Chunk*> chunks_;
  std::vector<uint32> channels_;  // what was last started on each
  uint32 last_ = 0;
  _Mix_Music* music_ = nullptr;
  float musicVolume_ = 1;
};
