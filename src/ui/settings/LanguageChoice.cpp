#include "ui/settings/LanguageChoice.h"

#include "engine/Templates.h"

namespace {

// Returns the language of a button. Each button's node has the name of its language.
Language languageOf(const Row& choice) { return valueOf<Language>(choice.node().name).value(); }

}  // namespace

void LanguageChoice::choose(Language language) {
  for (Choice& choice : choices) choice.toggle->setOnSilently(languageOf(choice) == language);
}

Language LanguageChoice::chosen() {
  for (Choice& choice : choices)
    if (choice.toggle->isOn()) return languageOf(choice);
  return Language::NONE;
}

COMPONENT(LanguageChoice)
