// Plays sounds and one piece of music. Without a sound device, everything takes its usual time but isn't
// heard.
#pragma once

#include <SDL_mixer.h>

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "base/Types.h"

class Audio {
 public:
  // `folder` has the sounds that the build has made: the sound "button" is the file button.wav.
  explicit Audio(std::filesystem::path folder);
  ~Audio();
  Audio(const Audio&) = delete;

  // Reads a sound before it is needed. Returns false and logs a warning if it is missing.
  bool load(const std::string& name);
  float seconds(const std::string& name);  // 0 when missing

  // Plays a sound once, at a volume from 0 to 1. Returns a number for stop() and isPlaying(), or 0 if there
  // is nothing to play.
  uint32 play(const std::string& name, float volume = 1);
  void stop(uint32 playing);
  bool isPlaying(uint32 playing) const;

  // Plays this piece from the start in a loop, in place of any other music.
  bool playMusic(const std::string& name);
  void stopMusic();
  bool isMusicPlaying() const;
  void setMusicVolume(float volume);

 private:
  Mix_Chunk* chunk(const std::string& name);
  int channelOf(uint32 playing) const;  // -1 if the sound has ended

  std::filesystem::path folder_;
  bool open_ = false;
  std::map<std::string, Mix_Chunk*> chunks_;
  std::vector<uint32> channels_;  // the last sound that was started on each channel
  uint32 last_ = 0;
  Mix_Music* music_ = nullptr;
  float musicVolume_ = 1;
};
