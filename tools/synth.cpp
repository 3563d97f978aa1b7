// Makes all sounds of the recipes:  synth FOLDER RECIPE.xml...
#include "engine/sound/Synth.h"

#include <cstdio>

int main(int count, char** arguments) {
  if (count < 3) return std::fputs("synth FOLDER RECIPE.xml...\n", stderr), 2;
  std::filesystem::path folder = arguments[1];
  std::filesystem::create_directories(folder);
  Synth synth;
  // A recipe file can hold several sounds. Each is saved under its own name, so names must differ
  // across all recipes. The first failed write ends the run.
  for (int i = 2; i < count; ++i)
    for (const SynthSound& sound : synth.make(arguments[i]))
      if (!Synth::write(sound, folder / (sound.name + ".wav"))) return std::perror(sound.name.c_str()), 1;
}
