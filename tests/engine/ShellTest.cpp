#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/widgets/TextInput.h"
#include "engine/window/Shell.h"
#include "support/TestFolder.h"

TEST(Shell, endsThePressWhenItsReleaseMayBeLost) {
  const TestFolder assets{"vorn-shell"};
  std::filesystem::create_directories(assets / "templates");
  std::filesystem::create_directories(assets / "art/parts");
  Shell shell({.assets = assets, .screen = Window::Screen::None, .fast = true});
  ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_EVENTS), 0);
  for (auto lost : {SDL_WINDOWEVENT_HIDDEN, SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_FOCUS_LOST}) {
    shell.engine.input.press({});
    SDL_Event event{.type = SDL_WINDOWEVENT};
    event.window.event = static_cast<uint8>(lost);
    SDL_PushEvent(&event);
    shell.frame();
    EXPECT_FALSE(shell.engine.input.isPressed()) << "event " << lost;
  }
  SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

TEST(Shell, keepsASyllableBeforeTheKeyOrTapThatEndsIt) {
  const TestFolder assets{"vorn-shell"};
  std::filesystem::create_directories(assets / "templates");
  std::filesystem::create_directories(assets / "art/parts");
  Shell shell({.assets = assets, .screen = Window::Screen::None, .fast = true});
  ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_EVENTS), 0);
  auto& field = shell.engine.scene().addChild().add<TextInput>();
  std::string entered;
  field.entered = [&] { entered = field.text(); };
  shell.engine.input.focus(&field);
  shell.frame();

  auto press = [](SDL_Keycode key) {
    SDL_Event event{.type = SDL_KEYDOWN};
    event.key.keysym.sym = key;
    SDL_PushEvent(&event);
  };
  auto compose = [](std::string_view text) {
    SDL_Event event{.type = SDL_TEXTEDITING};
    text.copy(event.edit.text, text.size());
    SDL_PushEvent(&event);
  };
  auto type = [](std::string_view text) {
    SDL_Event event{.type = SDL_TEXTINPUT};
    text.copy(event.text.text, text.size());
    SDL_PushEvent(&event);
  };
  // With a Korean input method, the keys of a frame come before what it composes.
  compose("김"), press(SDLK_SPACE), type(" "), compose(""), type("김"), compose("");
  compose("윤"), press(SDLK_RETURN), type("유"), compose("나"), compose(""), type("나"), compose("");
  compose("씬");
  SDL_Event tap{.type = SDL_MOUSEBUTTONDOWN};
  tap.button.button = SDL_BUTTON_LEFT;
  SDL_PushEvent(&tap);
  type("씨"), compose("나");
  shell.frame();
  EXPECT_EQ(entered, "김 유나");
  EXPECT_EQ(field.text(), "김 유나씨나");

  shell.engine.input.focus(&field);
  SDL_PushEvent(&tap);
  compose("요");
  shell.frame();
  EXPECT_EQ(field.text(), "김 유나씨나요") << "nothing was composed before this frame";
  SDL_QuitSubSystem(SDL_INIT_EVENTS);
}
