// Makes sounds and music from recipes in assets/sounds when the game is built. sounds.xml and music.xml there
// explain how recipes are written.
#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <tuple>
#include <vector>

#include "base/Random.h"
#include "engine/AssetXml.h"
#include "engine/motion/Curve.h"

// A sound as two channels of samples from -1 to 1.
struct SynthSound {
  std::string name;
  std::vector<float> left, right;
  bool isLong = false;  // to save space, its file has half as many samples
};

class Synth {
 public:
  static constexpr int rate = 44100;

  // Returns all sounds of a recipe file. What can't be understood is logged with its line and left out.
  std::vector<SynthSound> make(const std::filesystem::path& recipe);
  static bool write(const SynthSound& sound, const std::filesystem::path& file);

 private:
  enum class Wave { Sine, Triangle, Square, Saw, Noise };
  // One of several tones that a voice plays together.
  struct Layer {
    Wave wave = Wave::Sine;
    float ratio = 1;  // its frequency, as a multiple of the note's
    float volume = 1;
    float attack = 0.002f, decay = 0.2f, sustain = 0,
          fade = 0.05f;              // seconds; `sustain` is a share of the volume
    float vibrato = 0;               // semitones
    std::optional<Curve> bend;       // semitones, over time in seconds
    std::optional<Curve> low, high;  // removes what is above `low` or below `high`, in Hz
  };
  struct Note {
    float start, seconds;  // `seconds`: how long it is held
    float frequency;
    float volume;
  };

  // A word in a line of notes or chords, and when it is played.
  struct Word {
    std::string text;
    float start, length;
  };
  // A few bars of a piece. Times are in seconds.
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
  float sample(Wave wave, float phase, float step);
  static float levelAt(const Layer& layer, float time, float held);
  static void cutSilence(SynthSound& sound);
  static void room(SynthSound& sound, float amount);

  std::map<std::string, std::vector<Layer>, std::less<>> voices_;
  std::map<std::string, std::string, std::less<>> phrases_;
  std::map<std::string, pugi::xml_node, std::less<>> bands_, themes_;  // of the file that is being read
  std::map<std::tuple<std::string, float, float>, std::vector<float>>
      played_;  // samples of each note, for when it is repeated
  Random random_;
};
