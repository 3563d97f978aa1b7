// Makes sounds and music from recipes: files of assets/sounds, of which sounds.xml and music.xml tell how
// they are written. It runs when the game is built.
#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <tuple>
#include <vector>

#include "base/Random.h"
#include "engine/AssetXml.h"
#include "engine/motion/Curve.h"

// Two channels of samples, -1 to 1.
struct SynthSound {
  std::string name;
  std::vector<float> left, right;
  bool isLong = false;  // its file keeps every second sample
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

  // A word of a line of notes or chords, and its time.
  struct Word {
    std::string text;
    float start, length;
  };
  // Some bars of a piece, in seconds.
  struct Section {
    float start, length;
    std::vector<Word> chords;
    std::string tune;
  };

  void readVoice(const AssetXml& file, pugi::xml_node node);
  SynthSound makeSound(const AssetXml& file, pugi::xml_node node);
  std::vector<Word> words(const AssetXml& file, pugi::xml_node node, std::string text, float step) const;
  static void addNotes(const AssetXml& file, pugi::xml_node play, const Word& word, std::string_view chord,
                       std::vector<Note>& notes);
  float playSections(const AssetXml& file, pugi::xml_node node, float beat, SynthSound& sound);
  std::vector<Note> notesIn(const Section& section, const AssetXml& file, pugi::xml_node play, float beat);
  void mix(const AssetXml& file, pugi::xml_node play, const std::vector<Note>& notes, SynthSound& sound);
  std::vector<float> play(const std::vector<Layer>& voice, const Note& note);
  static void cutSilence(SynthSound& sound);
  static void room(SynthSound& sound, float amount);

  std::map<std::string, std::vector<Layer>, std::less<>> voices_;
  std::map<std::string, std::string, std::less<>> phrases_;
  std::map<std::string, pugi::xml_node, std::less<>> bands_, themes_;  // of the file that is being read
  std::map<std::tuple<std::string, float, float>, std::vector<float>>
      played_;  // by voice, frequency, seconds
  Random random_;
};
