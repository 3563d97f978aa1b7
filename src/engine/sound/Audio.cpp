#include "engine/sound/Audio.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

#include "base/Log.h"

namespace {
constexpr int rate = 44100;
int loudness(float volume) {
  return static_cast<int>(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME));
}
}  // namespace

Audio::Audio(std::filesystem::path folder) : folder_(std::move(folder)), channels_(32, 0) {
  constexpr int bufferedSamples = 2048;  // with fewer, the sound crackles on busy machines
  auto open = [] { return Mix_OpenAudioDevice(rate, AUDIO_S16SYS, 2, bufferedSamples, nullptr, 0) == 0; };
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
    open_ = open();
    if (!open_) SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  if (!open_) {
    // Uses a silent device, on which each sound takes its usual time.
    logInfo("no sound: {}", SDL_GetError());
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    open_ = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && open();
    SDL_ResetHint(SDL_HINT_AUDIODRIVER);
  }
  if (open_) Mix_AllocateChannels(static_cast<int>(channels_.size()));
}

Audio::~Audio() {
  if (!open_) return;
  Mix_HaltChannel(-1);
  stopMusic();
  if (music_) Mix_FreeMusic(music_);
  for (auto& [name, chunk] : chunks_) Mix_FreeChunk(chunk);
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

Mix_Chunk* Audio::chunk(const std::string& name) {
  auto found = chunks_.find(name);
  if (found != chunks_.end()) return found->second;
  std::filesystem::path file = folder_ / (name + ".wav");
  Mix_Chunk* chunk = open_ ? Mix_LoadWAV(file.c_str()) : nullptr;
  if (open_ && !chunk) logWarning("{}: {}", file.string(), Mix_GetError());
  return chunks_[name] = chunk;
}

bool Audio::load(const std::string& name) { return chunk(name) != nullptr; }

float Audio::seconds(const std::string& name) {
  Mix_Chunk* sound = chunk(name);
  return sound ? static_cast<float>(sound->alen) / (rate * 2 * sizeof(int16)) : 0;
}

uint32 Audio::play(const std::string& name, float volume) {
  Mix_Chunk* sound = chunk(name);
  if (!sound) return 0;
  int channel = Mix_PlayChannel(-1, sound, 0);
  if (channel < 0) {
    // All channels are busy: stop the sound that has played longest.
    channel = static_cast<int>(std::min_element(channels_.begin(), channels_.end()) - channels_.begin());
    Mix_HaltChannel(channel);
    if (Mix_PlayChannel(channel, sound, 0) < 0) return 0;
  }
  Mix_Volume(channel, loudness(volume));
  return channels_[static_cast<std::size_t>(channel)] = ++last_;
}

int Audio::channelOf(uint32 playing) const {
  auto found = std::find(channels_.begin(), channels_.end(), playing);
  int channel = static_cast<int>(found - channels_.begin());
  return playing == 0 || found == channels_.end() || !Mix_Playing(channel) ? -1 : channel;
}

bool Audio::isPlaying(uint32 playing) const { return channelOf(playing) >= 0; }

void Audio::stop(uint32 playing) {
  int channel = channelOf(playing);
  if (channel >= 0) Mix_HaltChannel(channel);
}

bool Audio::playMusic(const std::string& name) {
  std::filesystem::path file = folder_ / (name + ".wav");
  Mix_Music* music = open_ ? Mix_LoadMUS(file.c_str()) : nullptr;
  if (!music) {
    if (open_) logWarning("{}: {}", file.string(), Mix_GetError());
    return false;
  }
  stopMusic();
  if (music_) Mix_FreeMusic(music_);
  music_ = music;
  Mix_VolumeMusic(loudness(musicVolume_));
  return Mix_PlayMusic(music_, -1) == 0;
}

void Audio::stopMusic() {
  if (open_) Mix_HaltMusic();
}
bool Audio::isMusicPlaying() const { return open_ && Mix_PlayingMusic(); }

void Audio::setMusicVolume(float volume) {
  musicVolume_ = volume;
  if (open_) Mix_VolumeMusic(loudness(volume));
}
