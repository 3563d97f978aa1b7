// A scene with the managers that widgets need, and the game's templates. make() adds elements of the test.
#pragma once

#include "app/Application.h"
#include "app/DataGame.h"
#include "app/ObjectPool.h"
#include "app/Popup.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/art/Art.h"
#include "support/TestFolder.h"

struct Stage {
  Stage() {
    engine.templates = &templates;
    engine.art = &art;
    engine.playSound = [this](std::string_view) { ++sounds; };
    add<Application>(Settings{.data = folder, .language = "en"}, clock, [] {});
    add<DataGame>();
    add<ObjectPool>();
    add<PopupManager>();
    add<Popup>();
    frames(1);
    templates.load("assets/templates");
  }
  template <class T, class... Args>
  void add(Args&&... args) {
    engine.lasting().addLayer("Manager").template add<T>(std::forward<Args>(args)...);
  }
  void frames(int count, double seconds = 1.0 / 30) {
    for (int i = 0; i < count; ++i) {
      engine.update(seconds);
      engine.finish(nullptr);
    }
  }
  // Makes these elements into the template "Test", and shows it in the scene.
  Node& make(const std::string& elements) {
    templates.read(
        "<templates><template name='Test' size='1080,1920'>" + elements + "</template></templates>",
        "test.xml");
    Node& node = *templates.make("Test", engine.scene());
    frames(1);
    return node;
  }

  const TestFolder folder{"vorn-widgets"};
  SteppedClock clock;
  int sounds = 0;
  Templates templates;
  Art art{"assets/art", {}, nullptr, 1};
  Engine engine;  // last, because its nodes use the members above until they are destroyed
};
