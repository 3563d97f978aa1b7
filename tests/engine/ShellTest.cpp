#include <SDL.h>
#include <gtest/gtest.h>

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
