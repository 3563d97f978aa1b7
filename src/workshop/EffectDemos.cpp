// Classes for trying out effects and clips. The gallery's page "Demos" has them all. Templates name them:
//
//   ClickController        shows the next of its templates at each tap: effects="A B"
//   Effects2_PlayEffect    shows all its templates if space is pressed: effects="A B" places="0,0 9,0"
//   Effects2_DestroyEvent  an effect that is removed after it has played
//   Demo                   shows its children again and again: seconds="1.5"
//   Effect                 has buttons that play the clips with their names
//   GameManager_Effect     the first button in "Buttons" shows the first child of "Setact", and so on
#include <SDL_keycode.h>

#include <algorithm>

#include "engine/Attributes.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/View.h"
#include "engine/motion/EffectView.h"
#include "engine/motion/Figure.h"
#include "engine/widgets/Button.h"

namespace {

class Spawner : public Component {
 public:
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "effects") return false;
    for (std::string_view name : splitWords(value)) effects.emplace_back(name);
    return true;
  }

 protected:
  void spawn(std::size_t which, Vec2 place, bool mirrored = false) {
    Node* copy = engine().templates->make(effects[which], node());
    if (!copy) return;
    copy->position = place;
    if (mirrored) copy->scale = {-1, 1};
  }
  std::vector<std::string> effects;
};

class ClickController : public Spawner {
  void created() override {
    listen(engine().input.touched, [this](Vec2 point) {
      Vec2 place = node().onCanvas().back(point);
      if (!isShown() || effects.empty() || !node().box().contains(place)) return;
      spawn(index_++ % effects.size(), place, point.x <= 0);
    });
  }
  std::size_t index_ = 0;
};
COMPONENT(ClickController)

class Effects2_PlayEffect : public Spawner {
  void created() override {
    listen(engine().input.key, [this](int key) {
      if (key != SDLK_SPACE || !isShown()) return;
      for (std::size_t i = 0; i < std::min(effects.size(), places_.size()); ++i) spawn(i, places_[i]);
    });
  }
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "places") return Spawner::set(attribute, value);
    for (std::string_view place : splitWords(value)) places_.push_back(pairOf(place));
    return true;
  }
  std::vector<Vec2> places_;
};
COMPONENT(Effects2_PlayEffect)

class Effects2_DestroyEvent : public Component {
  void lateFrame() override {
    if (!node().get<EffectView>()->running()) node().destroy();
  }
};
COMPONENT(Effects2_DestroyEvent)

class Demo : public Component {
  void shown() override { start(repeat()); }
  Routine repeat() {
    for (;;) {
      for (Node* child : node().children()) child->setActive(false);
      co_await nextFrame();
      for (Node* child : node().children()) child->setActive(true);
      co_await seconds(pause_);
    }
  }
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "seconds") return false;
    pause_ = numberOf(value);
    return true;
  }
  double pause_ = 1.5;
};
COMPONENT(Demo)

class ClipButtons : public View {
  PARTS((Figure, ani))
  void created() override {
    node().eachBelow<Button>([this](Button& button) {
      button.clicked = [this, &button] {
        ani->skeleton().play(button.node().name, false);
        ani->skeleton().queue("idle", true);
      };
    });
  }
};
REGISTER_CLASS(byClass, "Effect", __COUNTER__, ClipButtons)

class GameManager_Effect : public View {
  ROW(Choice, (Button, button, ""))
  ROWS((Choice, Buttons))
  PARTS((Node, Setact))
  void created() override {
    int n = 0;
    for (Choice& choice : Buttons) choice.button->clicked = [this, n = n++] { setAcc(n); };
  }
  void setAcc(int n) {
    for (Node* child : Setact->children()) {
      child->setActive(false);  // so that the chosen child starts again
      child->setActive(child->sibling() == n);
    }
  }
};
COMPONENT(GameManager_Effect)

}  // namespace
