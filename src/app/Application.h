// The program around the game: what differs from one run to the next, what time it is, and how it ends.
#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "app/SingletonObject.h"
#include "base/Clock.h"
#include "base/Files.h"

// Where buttons lead out of the game: see assets/addresses.txt. A button without its address isn't shown.
struct Addresses {
  std::string storePage, otherGames, homePage, community, koreanCommunity, terms, privacy, supportMail;

  // "homePage=https://...". Throws std::invalid_argument when there is no address of that name.
  void set(std::string_view line);
  void read(const std::filesystem::path& file);
};

// Command line switches write these.
struct Settings {
  std::filesystem::path assets = "assets";
  std::filesystem::path tables = builtFolder("tables");
  std::filesystem::path data;  // the player's own folder
  // To play in, such as "pt-BR". Empty: the one that the player has chosen, or the device's.
  std::string language;
  bool leavesFilesAlone = false;  // the folder is another game's, or of no use
  bool testMode = false;
  std::string refuse;  // platform services that say no: any of analytics, ads, signin, cloud
  Addresses addresses;
};

class Application : public SingletonObject<Application> {
 public:
  Application(Settings settings, Clock& clock, std::function<void()> quit)
      : settings_(std::move(settings)), clock_(clock), quit_(std::move(quit)) {}

  static const Settings& settings() { return Instance->settings_; }
  static const Addresses& addresses() { return settings().addresses; }
  static std::string deviceLanguage();  // such as "pt-BR"
  static Clock& clock() { return Instance->clock_; }
  static void Quit() { Instance->quit_(); }  // after this frame
  // In the browser or the mail program.
  static void OpenURL(const std::string& address);
  // Hands a text to other programs: it is in the clipboard.
  static void Share(const std::string& title, const std::string& body);
  static bool refuses(std::string_view service);

  // The game ends; everything is still there.
  inline static Event<> OnQuit;

 private:
  Settings settings_;
  Clock& clock_;
  std::function<void()> quit_;
};
