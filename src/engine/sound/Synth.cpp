#include "engine/sound/Synth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <numbers>

#include "base/Files.h"

namespace {
constexpr float turn = 2 * std::numbers::pi_v<float>;
constexpr float longest = 600;  // seconds of a sound

// "F#4" in Hz; 0 when it is no note.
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

// Takes the hard edge, which would ring like a whistle, off a wave that jumps at the phase 0.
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

// Two poles; gives what is below and what is above the edge.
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
  for (pugi::xml_node node : file.root().children()) {
    std::string_view kind = node.name();
    if (kind == "voice")
      readVoice(file, node);
    else if (kind == "phrase")
      phrases_[node.attribute("name").value()] = node.text().get();
    else if (kind == "sound")
      sounds.push_back(makeSound(file, node));
    else if (node.type() == pugi::node_element)
      file.complain(node, "<{}> means nothing here", kind);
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
        // One number holds all the time; else the last one stays.
        std::string text = attribute.value();
        if (toNumber(text)) text = "0 " + text;
        std::size_t last = text.find_last_of(',');
        auto words = splitWords(std::string_view(text).substr(last == text.npos ? 0 : last + 1));
        if (words.size() > 1) text += fmt::format(", {} {}", longest, words[1]);
        layer.*member = Curve::read(text, 0, longest);
        understood = (layer.*member).has_value();
      }
      if (!understood)
        file.complain(child, "{}=\"{}\" can't be understood", attribute.name(), attribute.value());
    }
    voice.push_back(std::move(layer));
  }
  voices_[node.attribute("name").value()] = std::move(voice);
}

// "C4 E4*2 - C4+G4 @verse": notes of one beat, of two, a rest, a chord, and a phrase that stands elsewhere.
std::vector<Synth::Note> Synth::notes(const AssetXml& file, pugi::xml_node node, float beat) const {
  std::vector<Note> all;
  float at = node.attribute("at").as_float() * beat, step = node.attribute("step").as_float(1) * beat;
  float volume = node.attribute("volume").as_float(1);
  std::string text = node.attribute("notes").as_string("A4");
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
  for (std::string_view word : splitWords(text)) {
    if (word == "|") continue;
    std::size_t star = std::min(word.find('*'), word.size());
    float length = step * (star < word.size() ? toNumber(word.substr(star + 1)).value_or(1) : 1);
    for (std::string_view name : splitWords(word.substr(0, star), "+")) {
      float frequency = frequencyOf(name);
      if (frequency > 0)
        all.push_back({at, length, frequency, volume});
      else if (name != "-")
        file.complain(node, "{} is no note", word);
    }
    at += std::max(length, 0.f);
    if (at > longest) break;
  }
  return all;
}

SynthSound Synth::makeSound(const AssetXml& file, pugi::xml_node node) {
  SynthSound sound;
  sound.name = node.attribute("name").value();
  float beat = 60 / std::clamp(node.attribute("tempo").as_float(60), 10.f, 1000.f);  // else beats are seconds
  for (pugi::xml_node child : node.children("play")) {
    auto voice = voices_.find(std::string_view(child.attribute("voice").value()));
    if (voice == voices_.end()) {
      file.complain(child, "there is no voice {}", child.attribute("voice").value());
      continue;
    }
    std::vector<float> part;
    for (const Note& note : notes(file, child, beat)) play(voice->second, note, part);
    float pan = std::clamp(child.attribute("pan").as_float(), -1.f, 1.f);  // -1: left
    float left = std::sqrt((1 - pan) / 2), right = std::sqrt((1 + pan) / 2);
    if (part.size() > sound.left.size()) sound.left.resize(part.size()), sound.right.resize(part.size());
    for (std::size_t i = 0; i < part.size(); ++i) {
      sound.left[i] += part[i] * left;
      sound.right[i] += part[i] * right;
    }
  }
  room(sound, node.attribute("room").as_float());

  // What still sounds at the end of a loop goes on at its beginning.
  auto loop =
      static_cast<std::size_t>(std::clamp(node.attribute("loop").as_float() * beat, 0.f, longest) * rate);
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

// What nobody hears any more at the end would only keep a channel busy.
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

void Synth::play(const std::vector<Layer>& voice, const Note& note, std::vector<float>& out) {
  for (const Layer& layer : voice) {
    // It sounds on until it has died away by itself, or fades when the note is over.
    float held = layer.sustain > 0 ? std::max(note.seconds, layer.attack) : layer.attack + layer.decay;
    auto start = static_cast<std::size_t>(note.start * rate);
    auto count = static_cast<std::size_t>(std::min(held + layer.fade, longest) * rate);
    if (out.size() < start + count) out.resize(start + count);
    Filter low, high;
    float phase = 0, factor = 1, edgeLow = 0, edgeHigh = 0;
    for (std::size_t i = 0; i < count; ++i) {
      float time = static_cast<float>(i) / rate;
      if (i % 32 == 0) {  // what changes slowly
        float semitones = layer.bend ? layer.bend->at(time) : 0;
        semitones += layer.vibrato * std::sin(turn * 5.2f * time) * std::min(time * 3, 1.f);
        factor = std::exp2(semitones / 12);
        if (layer.low) edgeLow = layer.low->at(time);
        if (layer.high) edgeHigh = layer.high->at(time);
      }
      float step = std::min(note.frequency * layer.ratio * factor / rate, 0.45f);
      phase += step;
      phase -= std::floor(phase);
      float value = 0;
      switch (layer.wave) {
        case Wave::Sine:
          value = std::sin(turn * phase);
          break;
        case Wave::Triangle:
          value = 4 * std::abs(phase - 0.5f) - 1;
          break;
        case Wave::Square: {
          float half = phase < 0.5f ? phase + 0.5f : phase - 0.5f;
          value = (phase < 0.5f ? 1.f : -1.f) + rounding(phase, step) - rounding(half, step);
          break;
        }
        case Wave::Saw:
          value = 2 * phase - 1 - rounding(phase, step);
          break;
        case Wave::Noise:
          value = static_cast<float>(random_.range(-1.0, 1.0));
          break;
      }
      if (layer.low) value = low(value, edgeLow).first;
      if (layer.high) value = high(value, edgeHigh).second;

      float level = 1;
      if (time < layer.attack)
        level = time / layer.attack;
      else
        level = layer.sustain +
                (1 - layer.sustain) * std::exp(-5 * (time - layer.attack) / std::max(layer.decay, 0.001f));
      if (time > held) level *= std::max(1 - (time - held) / std::max(layer.fade, 0.001f), 0.f);
      out[start + i] += value * level * layer.volume * note.volume;
    }
  }
}

// The echo of a hall: many late, soft copies that differ on both sides.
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
        soft += 0.4f * (late - soft);  // walls swallow what is high
        late = channel[i] + soft * 0.78f;
      }
    }
    // Smears the copies into one another.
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
  auto samples = static_cast<uint32>(sound.left.size());
  std::string bytes;
  auto number = [&bytes](auto value) { bytes.append(reinterpret_cast<const char*>(&value), sizeof value); };
  bytes += "RIFF", number(36 + samples * 4), bytes += "WAVEfmt ", number(uint32{16});
  number(uint16{1}), number(uint16{2}), number(uint32{rate}), number(uint32{rate * 4}), number(uint16{4}),
      number(uint16{16});
  bytes += "data", number(samples * 4);
  for (uint32 i = 0; i < samples; ++i)
    for (float sample : {sound.left[i], sound.right[i]})
      number(static_cast<int16>(std::lround(std::clamp(sample, -1.f, 1.f) * 32767)));
  return writeFile(file, bytes);
}
