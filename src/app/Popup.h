// Short messages to the player: toasts and dialogs above everything else, and questions and announcements in
// front of the open windows.
//
//   Popup::Notification(GetText("TEXT_COUPON_USED"));
//   Popup::ShowOKCancel({.title = GetText("TEXT_APP_CLOSE_TITLE"), .content = GetText("TEXT_APP_CLOSE_DESC"),
//                        .onOK = [] { Application::Quit(); }, .cancel = true});
//   Popup::Confirm(question, [this] { buy(); });
#pragma once

#include <deque>
#include <functional>
#include <string>

#include "app/PopupManager.h"

// The content of a dialog. `okAlias` and `cancelAlias` are the aliases of the buttons' texts.
struct Dialog {
  std::string title, content;
  std::function<void()> onOK = {}, onCancel = {};
  bool cancel = false;  // shows a cancel button even if it has no action
  Vec2 size{730, 540};
  std::string okAlias = "TEXT_OK", cancelAlias = "TEXT_CANCEL";
  float align = 0.5f;   // alignment of the content: 0 is left, 1 is right
  bool onlyOK = false;  // every way to close the dialog calls `onOK`
};

class Popup : public SingletonObject<Popup> {
 public:
  static constexpr Vec2 DefaultSize{730, 540};
  static constexpr Vec2 ExpandedSize{839.5f, 621};

  // Queues a toast, unless one with this text is already waiting. `showEffect` adds a burst of light. The
  // main screen calls Process(), which shows the toasts one after the other.
  static void Notification(std::string content, double duration = 0.85, bool showEffect = false);
  static void Process();
  // Shows a toast at once.
  static void ShowNotification(const std::string& content, double duration = 0.85, bool showEffect = false);
  static void ClearNotifications();

  static StackPopup* ShowOKCancel(Dialog dialog);
  // Asks a question. Only its OK button calls `onConfirm`.
  static void Confirm(const std::string& content, std::function<void()> onConfirm);
  // Opens a window with good news. Every way to close it calls `onClosed`. With a picture ("atlas/sprite"),
  // the news is that a new part of the game is open.
  static void Announce(const std::string& content, std::function<void()> onClosed,
                       std::string_view picture = {});

  // Returns the parent of floating texts and damage numbers: the scene's own "Canvas Nearest", or the top
  // canvas.
  static Node& canvasNearest();

 private:
  struct NotificationInfo {
    std::string content;
    double duration;
    bool showEffect;
  };
  std::deque<NotificationInfo> notifications_;
  double interval_ = 0;
  Weak<Node> nearest_;
};
