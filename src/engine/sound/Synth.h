// Makes sounds and music from recipes: files of assets/sounds, of which sounds.xml tells how they are
// written. It runs when the game is built.
#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "base/Random.h"
#include "engine/AssetXml.h"
#include "engine/motion/Curve.h"

// Two channels of samples, -1 to 1.
struct SynthSound {
  std::string name;
  std::vector<float> left, right;
};

class Synth {
 public:
  static constexpr int rate = 44100;

  // All sounds of a recipe file, without what can't be understood, which is logged with its line.
  std::vector<SynthSound> make(const std::filesystem::path& recipe);
  static bool write(const SynthSound& sound, const std::filesystem::path& file);

 private:
  enum class Wave { Sine, Triangle, Square, Saw, Noise };
  // One of the things that sound together in a voice.
  struct Layer {
    Wave wave = Wave::Sine;
    float ratio = 1;  // to the note's frequency
    float volume = 1;
    float attack = 0.002f, decay = 0.2f, sustain = 0,
          fade = 0.05f;              // seconds, but sustain: a part of the volume
    float vibrato = 0;               // semitones
    std::optional<Curve> bend;       // semitones over the seconds
    std::optional<Curve> low, high;  // lets through what is lower, higher: Hz
  };
  struct Note {
    float start, seconds;  // the time that it is held
    float frequency;
    float volume;
  };

  void readVoice(const AssetXml& file, pugi::xml_node node);
  SynthSound makeSound(const AssetXml& file, pugi::xml_node node);
  std::vector<Note> notes(const AssetXml& file, pugi::xml_node node, float beat) const;
  void play(const std::vector<Layer>& voice, const Note& note, std::vector<float>& out);
  static void cutSilence(SynthSound& sound);
  static void room(SynthSound& sound, float amount);

  std::map<std::string, std::vector<Layer>, std::less<>> voices_;
  std::map<std::string, std::string, std::less<>> phrases_;
  Random random_;
};
