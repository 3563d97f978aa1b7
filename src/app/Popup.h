// Short messages over everything: toasts, the common dialog, and questions.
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

// What the common dialog shows. The buttons are named by text aliases.
struct Dialog {
  std::string title, content;
  std::function<void()> onOK = {}, onCancel = {};
  bool cancel = false;  // a cancel button even without an action
  Vec2 size{730, 540};
  std::string okAlias = "TEXT_OK", cancelAlias = "TEXT_CANCEL";
  float align = 0.5f;   // of the content: 0 left, 1 right
  bool onlyOK = false;  // however it is closed, `onOK` is called
};

class Popup : public SingletonObject<Popup> {
 public:
  static constexpr Vec2 DefaultSize{730, 540};
  static constexpr Vec2 ExpandedSize{839.5f, 621};

  // Queues a toast, with a burst of light if wanted. The main screen lets them out, frame by frame.
  static void Notification(std::string content, double duration = 0.85, bool showEffect = false);
  static void Process();
  // Shows a toast at once.
  static void ShowNotification(const std::string& content, double duration = 0.85, bool showEffect = false);
  static void ClearNotifications();

  static StackPopup* ShowOKCancel(Dialog dialog);
  // A question: only its OK button calls `onConfirm`.
  static void Confirm(const std::string& content, std::function<void()> onConfirm);
  // Good news: however it is closed, `onClosed` is called. With a picture ("atlas/sprite") it tells of
  // something that has opened.
  static StackPopup* Announce(const std::string& content, std::function<void()> onClosed,
                              std::string_view picture = {});

  // What floating texts and damage numbers hang under: the scene's own "Canvas Nearest", or the top canvas.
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
