// Windows over the screen. A popup is a component on a template; it is made when it is first shown, and kept.
//
//   class MailPopup : public StackPopup {
//     PARTS(...)
//     void OnActivated() override { ... }  // each time it is opened
//   };
//
//   PopupManager::Instance->ShowPopup<MailPopup>("MailPopup")->SetData(mails);
//
// The open stack popups, in the order in which they were opened, are the popup stack: the back key closes the
// last one. A button with the class ClosePopup closes the popup that it stands in.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/SingletonObject.h"
#include "engine/View.h"

class StackPopup : public View {
 public:
  virtual void OnActivated() {}
  // Closes the popup, whoever asks for it: its own buttons, the back key, other screens. Nothing happens when
  // it isn't open.
  virtual void Hide() { node().setActive(false); }

  void shown() final;
  void hidden() final;

 protected:
  // It is no longer seen, for whatever reason.
  virtual void OnDeactivated() {}
};

// A window that the back key leaves alone.
class NonStackPopup : public View {
 public:
  void Show() { node().setActive(true); }
  void Hide() { node().setActive(false); }
};

class PopupManager : public SingletonObject<PopupManager> {
 public:
  enum class CanvasType { Popup, Top };

  // Opens the popup of that template, or makes it without opening it, and brings it to the front. Null when
  // the template has no such component.
  template <class T>
  T* ShowPopup(const std::string& name, bool showing = true, CanvasType canvas = CanvasType::Popup) {
    Node* node = popup(name, canvas, [](const Node& made) -> Component* { return made.get<T>(); });
    if (!node) return nullptr;
    node->toFront();
    if (!showing) node->create();
    node->setActive(showing);
    return node->get<T>();
  }
  // Null when it has not been made yet.
  template <class T>
  T* GetPopup(std::string_view name) const {
    const Node* node = made(name);
    return node ? node->get<T>() : nullptr;
  }
  bool IsPopupOpen(std::string_view name) const;
  void HidePopup(std::string_view name);

  void ClosePopup();  // the one that was opened last
  void HideAllPopups();
  int GetPopupCount() const { return static_cast<int>(stack_.size()); }

  // What popups hang under.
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
