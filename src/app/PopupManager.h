// Windows above the screen. A popup is a component on a template. It is made when it is first needed, and
// then kept.
//
//   class RankerInfoPopup : public StackPopup {
//     PARTS(...)
//     void OnActivated() override { ... }  // each time it is opened
//   };
//
//   PopupManager::Instance->ShowPopup<RankerInfoPopup>("RankerInfoPopup")->SetData(ranker);
//
// The popup stack has all open stack popups in the order in which they were opened. The back key closes the
// last one. A button with the class ClosePopup closes the popup that contains it.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/SingletonObject.h"
#include "engine/View.h"

class StackPopup : public View {
 public:
  virtual void OnActivated() {}
  // Closes the popup. Its own buttons, the back key and other screens all call this. Does nothing if the
  // popup isn't open.
  virtual void Hide() { node().setActive(false); }

  void shown() final;
  void hidden() final;

 protected:
  // Called when the popup is no longer visible, whatever the reason.
  virtual void OnDeactivated() {}
};

// A window that the back key doesn't close.
class NonStackPopup : public View {
 public:
  void Show() { node().setActive(true); }
  void Hide() { node().setActive(false); }
};

class PopupManager : public SingletonObject<PopupManager> {
 public:
  enum class CanvasType { Popup, Top };

  // Opens the popup with this template in front of all others on its canvas. If `showing` is false, the popup
  // is made but not shown. Returns null if the template has no component T, and throws if there is no such
  // template.
  template <class T>
  T* ShowPopup(const std::string& name, bool showing = true, CanvasType canvas = CanvasType::Popup) {
    Node* node = popup(name, canvas, [](const Node& made) -> Component* { return made.get<T>(); });
    if (!node) return nullptr;
    node->toFront();
    if (!showing) node->create();
    node->setActive(showing);
    return node->get<T>();
  }
  // Returns null if the popup hasn't been made yet.
  template <class T>
  T* GetPopup(std::string_view name) const {
    const Node* node = made(name);
    return node ? node->get<T>() : nullptr;
  }
  bool IsPopupOpen(std::string_view name) const;
  void HidePopup(std::string_view name);

  void ClosePopup();  // closes the one that was opened last
  void HideAllPopups();
  int GetPopupCount() const { return static_cast<int>(stack_.size()); }

  // Returns the node that all popups on this canvas are children of.
  Node& canvas(CanvasType type) const { return *canvases_[static_cast<int>(type)]; }

  void PreInit() override;

 private:
  friend class StackPopup;
  Node* made(std::string_view name) const;
  Node* popup(const std::string& name, CanvasType canvas, Component* (*find)(const Node&));

  Node* canvases_[2] = {};
  std::vector<StackPopup*> stack_;
  std::map<std::string, Weak<Node>, std::less<>> popups_;
};
