#include "engine/sound/Synth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <numbers>

#include "base/Files.h"

namespace {
constexpr float turn = 2 * std::numbers::pi_v<float>;
constexpr float longest = 600;   // seconds: the longest sound
constexpr float moment = 0.01f;  // seconds: rounding error that is allowed in sums of beats

// Returns the frequency of "F#4" in Hz, or 0 if it isn't a note.
float frequencyOf(std::string_view name) {
  static constexpr std::string_view letters = "C D EF G A B";
  std::size_t step = name.empty() ? std::string_view::npos : letters.find(name[0]);
  if (step == std::string_view::npos || name[0] == ' ') return 0;
  name.remove_prefix(1);
  auto semitones = static_cast<float>(step);
  if (name.starts_with('#')) semitones += 1, name.remove_prefix(1);
  if (name.starts_with('b')) semitones -= 1, name.remove_prefix(1);
  auto octave = toNumber(name);
  return octave ? 440 * std::exp2((semitones - 9) / 12 + *octave - 4) : 0;
}

// Returns the frequency of a step in a chord such as "F#m", in Hz, or 0 if there is no such step. Steps are
// 1, 3, 5, 8, 10, 12 and 15.
float frequencyOf(std::string_view step, std::string_view chord, int octave) {
  const bool minor = chord.ends_with('m');
  if (minor) chord.remove_suffix(1);
  const int third = minor ? 3 : 4;
  const std::pair<std::string_view, int> steps[] = {{"1", 0},           {"3", third}, {"5", 7},  {"8", 12},
                                                    {"10", 12 + third}, {"12", 19},   {"15", 24}};
  for (auto [name, semitones] : steps)
    if (name == step)
      return frequencyOf(fmt::format("{}{}", chord, octave)) * std::exp2(static_cast<float>(semitones) / 12);
  return 0;
}

// Returns the correction that smooths the jump of a wave at phase 0. Without it, a whistle would be heard.
float rounding(float phase, float step) {
  if (phase < step) {
    float t = phase / step;
    return t + t - t * t - 1;
  }
  if (phase > 1 - step) {
    float t = (phase - 1) / step;
    return t * t + t + t + 1;
  }
  return 0;
}

// Splits a sound. Returns the part below and the part above the frequency `edge`.
struct Filter {
  float band = 0, below = 0;
  std::pair<float, float> operator()(float in, float edge) {
    float f = 2 * std::sin(std::numbers::pi_v<float> * std::clamp(edge, 10.f, 7000.f) / Synth::rate);
    below += f * band;
    float above = in - below - 1.3f * band;
    band += f * above;
    return {below, above};
  }
};
}  // namespace

std::vector<SynthSound> Synth::make(const std::filesystem::path& recipe) {
  AssetXml file(recipe);
  std::vector<SynthSound> sounds;
  bands_.clear();
  themes_.clear();
  for (pugi::xml_node node : file.root().children()) {
    std::string_view kind = node.name();
    if (kind == "voice")
      readVoice(file, node);
    else if (kind == "phrase")
      phrases_[node.attribute("name").value()] = node.text().get();
    else if (kind == "band" || kind == "theme")
      (kind == "band" ? bands_ : themes_)[node.attribute("name").value()] = node;
    else if (kind == "sound")
      sounds.push_back(makeSound(file, node));
    else if (node.type() == pugi::node_element)
      file.complain(node, "<{}> isn't allowed here", kind);
  }
  return sounds;
}

void Synth::readVoice(const AssetXml& file, pugi::xml_node node) {
  static constexpr std::string_view waves[] = {"sine", "triangle", "square", "saw", "noise"};
  static constexpr std::pair<std::string_view, float Layer::*> numbers[] = {
      {"ratio", &Layer::ratio},    {"volume", &Layer::volume},   {"attack", &Layer::attack},
      {"decay", &Layer::decay},    {"sustain", &Layer::sustain}, {"fade", &Layer::fade},
      {"vibrato", &Layer::vibrato}};
  static constexpr std::pair<std::string_view, std::optional<Curve> Layer::*> curves[] = {
      {"bend", &Layer::bend}, {"low", &Layer::low}, {"high", &Layer::high}};

  std::vector<Layer> voice;
  for (pugi::xml_node child : node.children()) {
    if (child.type() != pugi::node_element) continue;
    Layer layer;
    auto wave = std::find(std::begin(waves), std::end(waves), child.name());
    if (wave == std::end(waves)) {
      file.complain(child, "there is no wave <{}>", child.name());
      continue;
    }
    layer.wave = static_cast<Wave>(wave - std::begin(waves));
    for (pugi::xml_attribute attribute : child.attributes()) {
      bool understood = false;
      for (auto [name, member] : numbers)
        if (auto value = toNumber(attribute.value()); value && name == attribute.name())
          layer.*member = std::max(*value, 0.f), understood = true;
      for (auto [name, member] : curves) {
        if (name != attribute.name()) continue;
        // A single number is constant. A curve keeps its last value after its end.
        std::string text = attribute.value();
        if (toNumber(text)) text = "0 " + text;
        std::size_t last = text.find_last_of(',');
        auto words = splitWords(std::string_view(text).substr(last == text.npos ? 0 : last + 1));
        if (words.size() > 1) text += fmt::format(", {} {}", longest, words[1]);
        layer.*member = Curve::read(text, 0, longest);
        understood = (layer.*member).has_value();
      }
      if (!understood) file.complain(child, "{}=\"{}\" isn't valid", attribute.name(), attribute.value());
    }
    voice.push_back(std::move(layer));
  }
  voices_[node.attribute("name").value()] = std::move(voice);
}

// Reads "C4 E4*2 - C4+G4 @verse": a note of one step, a note of two, a rest, a chord, and a phrase defined
// elsewhere.
std::vector<Synth::Word> Synth::words(const AssetXml& file, pugi::xml_node node, std::string text,
                                      float step) const {
  for (int depth = 0; depth < 4 && text.find('@') != text.npos; ++depth) {
    std::string whole;
    for (std::string_view word : splitWords(text)) {
      auto phrase = word[0] == '@' ? phrases_.find(word.substr(1)) : phrases_.end();
      if (word[0] == '@' && phrase == phrases_.end()) file.complain(node, "there is no phrase {}", word);
      whole +=
          phrase == phrases_.end() ? (word[0] == '@' ? std::string() : std::string(word)) : phrase->second;
      whole += ' ';
    }
    text = std::move(whole);
  }
  std::vector<Word> all;
  float at = 0;
  for (std::string_view word : splitWords(text)) {
    if (word == "|") continue;
    std::size_t star = std::min(word.find('*'), word.size());
    float length =
        std::max(step * (star < word.size() ? toNumber(word.substr(star + 1)).value_or(1) : 1), 0.f);
    all.push_back({std::string(word.substr(0, star)), at, length});
    at += length;
    if (at > longest) break;
  }
  return all;
}

void Synth::addNotes(const AssetXml& file, pugi::xml_node play, const Word& word, std::string_view chord,
                     std::vector<Note>& notes) {
  const float shift = std::exp2(play.attribute("shift").as_float() / 12);
  for (std::string_view name : splitWords(word.text, "+")) {
    float frequency = frequencyOf(name);
    if (frequency == 0) frequency = frequencyOf(name, chord, play.attribute("octave").as_int(3));
    if (frequency > 0)
      notes.push_back({word.start, word.length, frequency * shift, play.attribute("volume").as_float(1)});
    else if (name != "-")
      file.complain(play, "{} isn't a note", word.text);
  }
}

// Returns what an instrument plays in a section: its own pattern on the section's chords, again and again, or
// the section's tune. Each note has a slightly different volume.
std::vector<Synth::Note> Synth::notesIn(const Section& section, const AssetXml& file, pugi::xml_node play,
                                        float beat) {
  const pugi::xml_attribute pattern = play.attribute("pattern");
  const float step = pattern ? play.attribute("step").as_float(1) * beat : beat;
  const std::vector<Word> line = words(file, play, pattern ? pattern.value() : section.tune, step);
  const float round = line.empty() ? 0 : line.back().start + line.back().length;
  std::vector<Note> notes;
  for (float from = 0; round > moment && from < section.length - moment; from += round)
    for (const Word& word : line) {
      const float at = from + word.start;
      auto chord = std::ranges::find_if(
          section.chords, [at](const Word& one) { return at < one.start + one.length - moment; });
      if (chord != section.chords.end())
        addNotes(file, play, {word.text, section.start + at, word.length}, chord->text, notes);
    }
  for (Note& note : notes) note.volume *= static_cast<float>(random_.range(0.82, 1.0));
  return notes;
}

// Plays the sections one after the other and returns their total length in seconds.
float Synth::playSections(const AssetXml& file, pugi::xml_node node, float beat, SynthSound& sound) {
  float start = 0;
  for (pugi::xml_node part : node.children("section")) {
    auto theme = themes_.find(std::string_view(part.attribute("theme").value()));
    if (theme == themes_.end()) {
      file.complain(part, "there is no theme {}", part.attribute("theme").value());
      continue;
    }
    auto lengthOf = [](const std::vector<Word>& line) {
      return line.empty() ? 0 : line.back().start + line.back().length;
    };
    const float bar = node.attribute("bar").as_float(4) * beat;
    Section section{start, 0, words(file, part, theme->second.attribute("chords").value(), bar),
                    theme->second.text().get()};
    section.length = lengthOf(section.chords);
    if (std::abs(lengthOf(words(file, part, section.tune, beat)) - section.length) > moment)
      file.complain(theme->second, "its tune isn't as long as its chords");
    for (std::string_view name : splitWords(part.attribute("bands").value())) {
      auto band = bands_.find(name);
      if (band == bands_.end()) {
        file.complain(part, "there is no band {}", name);
        continue;
      }
      for (pugi::xml_node play : band->second.children("play"))
        mix(file, play, notesIn(section, file, play, beat), sound);
    }
    start += section.length;
  }
  return start;
}

void Synth::mix(const AssetXml& file, pugi::xml_node player, const std::vector<Note>& notes,
                SynthSound& sound) {
  auto voice = voices_.find(std::string_view(player.attribute("voice").value()));
  if (voice == voices_.end())
    return file.complain(player, "there is no voice {}", player.attribute("voice").value());
  const float pan = std::clamp(player.attribute("pan").as_float(), -1.f, 1.f);  // -1: left
  for (const Note& note : notes) {
    std::vector<float>& samples = played_[{voice->first, note.frequency, note.seconds}];
    if (samples.empty()) samples = play(voice->second, note);
    const auto start = static_cast<std::size_t>(note.start * rate);
    const std::size_t length = std::max(sound.left.size(), start + samples.size());
    sound.left.resize(length);
    sound.right.resize(length);
    const float left = note.volume * std::sqrt((1 - pan) / 2), right = note.volume * std::sqrt((1 + pan) / 2);
    for (std::size_t i = 0; i < samples.size(); ++i) {
      sound.left[start + i] += samples[i] * left;
      sound.right[start + i] += samples[i] * right;
    }
  }
}

SynthSound Synth::makeSound(const AssetXml& file, pugi::xml_node node) {
  SynthSound sound;
  sound.name = node.attribute("name").value();
  played_.clear();
  // Without a tempo, a beat takes a second.
  float beat = 60 / std::clamp(node.attribute("tempo").as_float(60), 10.f, 1000.f);
  for (pugi::xml_node child : node.children("play")) {
    std::vector<Note> notes;
    for (Word word : words(file, child, child.attribute("notes").as_string("A4"),
                           child.attribute("step").as_float(1) * beat)) {
      word.start += child.attribute("at").as_float() * beat;
      addNotes(file, child, word, "", notes);
    }
    mix(file, child, notes, sound);
  }
  const float piece = playSections(file, node, beat, sound);
  sound.isLong = piece > 0;
  room(sound, node.attribute("room").as_float());

  // Moves what still sounds at the end of a loop to its beginning.
  auto loop = static_cast<std::size_t>(
      std::clamp(sound.isLong ? piece : node.attribute("loop").as_float() * beat, 0.f, longest) * rate);
  for (std::vector<float>* channel : {&sound.left, &sound.right}) {
    if (loop == 0) continue;
    for (std::size_t i = loop; i < channel->size(); ++i) (*channel)[i % loop] += (*channel)[i];
    channel->resize(loop);
  }
  if (loop == 0) cutSilence(sound);
  float peak = 1e-6f, loudness = node.attribute("volume").as_float(0.8f);
  for (std::vector<float>* channel : {&sound.left, &sound.right})
    for (float sample : *channel) peak = std::max(peak, std::abs(sample));
  for (std::vector<float>* channel : {&sound.left, &sound.right})
    for (float& sample : *channel) sample *= loudness / peak;
  return sound;
}

// Removes the silent end of a sound. The game can only play a limited number of sounds at once, and a silent
// one would count, too.
void Synth::cutSilence(SynthSound& sound) {
  auto heard = [](float sample) { return std::abs(sample) > 0.003f; };
  std::size_t length = 0;
  for (const std::vector<float>* channel : {&sound.left, &sound.right}) {
    auto last = std::find_if(channel->rbegin(), channel->rend(), heard);
    length = std::max(length, static_cast<std::size_t>(channel->rend() - last));
  }
  std::size_t fade = std::min<std::size_t>(length, rate / 50);
  for (std::vector<float>* channel : {&sound.left, &sound.right}) {
    channel->resize(length);
    for (std::size_t i = 0; i < fade; ++i)
      (*channel)[length - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
  }
}

// Returns a wave's value at a phase from 0 to 1. `step` is how far the phase moves with each sample.
float Synth::sample(Wave wave, float phase, float step) {
  switch (wave) {
    case Wave::Sine:
      return std::sin(turn * phase);
    case Wave::Triangle:
      return 4 * std::abs(phase - 0.5f) - 1;
    case Wave::Square: {
      float half = phase < 0.5f ? phase + 0.5f : phase - 0.5f;
      return (phase < 0.5f ? 1.f : -1.f) + rounding(phase, step) - rounding(half, step);
    }
    case Wave::Saw:
      return 2 * phase - 1 - rounding(phase, step);
    case Wave::Noise:
      return static_cast<float>(random_.range(-1.0, 1.0));
  }
  return 0;
}

// Returns how loud a tone is at this time after its start, from 0 to 1. It fades after `held` seconds.
float Synth::levelAt(const Layer& layer, float time, float held) {
  float level = 1;
  if (time < layer.attack)
    level = time / layer.attack;
  else
    level = layer.sustain +
            (1 - layer.sustain) * std::exp(-5 * (time - layer.attack) / std::max(layer.decay, 0.001f));
  if (time > held) level *= std::max(1 - (time - held) / std::max(layer.fade, 0.001f), 0.f);
  return level;
}

// Returns the samples of one note at full volume. mix() adds them at the note's time and volume.
std::vector<float> Synth::play(const std::vector<Layer>& voice, const Note& note) {
  std::vector<float> out;
  for (const Layer& layer : voice) {
    // Without `sustain` the note ends by itself; otherwise it fades when its time is over.
    float held = layer.sustain > 0 ? std::max(note.seconds, layer.attack) : layer.attack + layer.decay;
    auto count = static_cast<std::size_t>(std::min(held + layer.fade, longest) * rate);
    if (out.size() < count) out.resize(count);
    Filter low, high;
    float phase = 0, factor = 1, edgeLow = 0, edgeHigh = 0;
    for (std::size_t i = 0; i < count; ++i) {
      float time = static_cast<float>(i) / rate;
      if (i % 32 == 0) {  // slow changes: every 32nd sample is enough
        float semitones = layer.bend ? layer.bend->at(time) : 0;
        semitones += layer.vibrato * std::sin(turn * 5.2f * time) * std::min(time * 3, 1.f);
        factor = std::exp2(semitones / 12);
        if (layer.low) edgeLow = layer.low->at(time);
        if (layer.high) edgeHigh = layer.high->at(time);
      }
      float step = std::min(note.frequency * layer.ratio * factor / rate, 0.45f);
      phase += step;
      phase -= std::floor(phase);
      float value = sample(layer.wave, phase, step);
      if (layer.low) value = low(value, edgeLow).first;
      if (layer.high) value = high(value, edgeHigh).second;
      out[i] += value * levelAt(layer, time, held) * layer.volume;
    }
  }
  return out;
}

// Adds the echo of a hall: many late, soft copies, which differ between the left and the right channel.
void Synth::room(SynthSound& sound, float amount) {
  if (amount <= 0) return;
  std::size_t tail = static_cast<std::size_t>(1.6 * rate);
  sound.left.resize(sound.left.size() + tail);
  sound.right.resize(sound.left.size());
  auto reverberate = [&](std::vector<float>& channel, std::array<std::size_t, 4> delays) {
    std::vector<float> wet(channel.size());
    for (std::size_t delay : delays) {
      std::vector<float> line(delay);
      float soft = 0;
      for (std::size_t i = 0; i < channel.size(); ++i) {
        float& late = line[i % delay];
        wet[i] += late;
        soft += 0.4f * (late - soft);  // walls absorb high tones
        late = channel[i] + soft * 0.78f;
      }
    }
    // Blurs the copies, so that they aren't heard one by one.
    for (std::size_t delay : {std::size_t{225}, std::size_t{556}}) {
      std::vector<float> line(delay);
      for (std::size_t i = 0; i < wet.size(); ++i) {
        float& late = line[i % delay];
        float out = late - 0.5f * wet[i];
        late = wet[i] + 0.5f * out;
        wet[i] = out;
      }
    }
    for (std::size_t i = 0; i < channel.size(); ++i) channel[i] += wet[i] * amount * 0.25f;
  };
  reverberate(sound.left, {1557, 1617, 1491, 1422});
  reverberate(sound.right, {1580, 1640, 1514, 1445});
}

bool Synth::write(const SynthSound& sound, const std::filesystem::path& file) {
  const uint32 every = sound.isLong ? 2 : 1, samples = static_cast<uint32>(sound.left.size()) / every;
  std::string bytes;
  auto number = [&bytes](auto value) { bytes.append(reinterpret_cast<const char*>(&value), sizeof value); };
  bytes += "RIFF", number(36 + samples * 4), bytes += "WAVEfmt ", number(uint32{16});
  number(uint16{1}), number(uint16{2}), number(rate / every), number(rate / every * 4), number(uint16{4}),
      number(uint16{16});
  bytes += "data", number(samples * 4);
  for (uint32 i = 0; i < samples * every; i += every)
    for (const std::vector<float>* channel : {&sound.left, &sound.right}) {
      const float sample = ((*channel)[i] + (*channel)[i + every - 1]) / 2;
      number(static_cast<int16>(std::lround(std::clamp(sample, -1.f, 1.f) * 32767)));
    }
  return writeFile(file, bytes);
}
