// The program around the game: its settings, the clock, and how it ends.
#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "app/SingletonObject.h"
#include "base/Clock.h"
#include "base/Files.h"

// The addresses that buttons open: see assets/addresses.txt. A button without an address is hidden, but those
// for terms and privacy then show the game's own text.
struct Addresses {
  std::string storePage, otherGames, homePage, community, koreanCommunity, terms, privacy, supportMail;

  // Sets an address from "homePage=https://...". Throws std::invalid_argument if there is no address of that
  // name.
  void set(std::string_view line);
  void read(const std::filesystem::path& file);
};

// Settings for this run of the game, mostly from command line switches.
struct Settings {
  std::filesystem::path assets = "assets";
  std::filesystem::path tables = builtFolder("tables");
  std::filesystem::path data;  // the player's own folder
  // The game's language, such as "pt-BR". Empty: the one that the player has chosen, or the device's.
  std::string language;
  bool leavesFilesAlone = false;  // saves nothing: the folder is in use or unusable, or --show is given
  bool testMode = false;
  std::string refuse;  // services that refuse, with commas between: analytics, ads, signin, leaderboards,
                       // cloud, notifications, sharing
  Addresses addresses;
};

class Application : public SingletonObject<Application> {
 public:
  Application(Settings settings, Clock& clock, std::function<void()> quit)
      : settings_(std::move(settings)), clock_(clock), quit_(std::move(quit)) {}

  static const Settings& settings() { return Instance->settings_; }
  static const Addresses& addresses() { return settings().addresses; }
  // Returns the language from the settings, or else the device's, such as "pt-BR".
  static std::string deviceLanguage();
  static Clock& clock() { return Instance->clock_; }
  static void Quit() { Instance->quit_(); }  // ends the game after this frame
  // Opens the address in the browser or the mail program.
  static void OpenURL(const std::string& address);
  // Makes a text available to other programs: copies it to the clipboard.
  static void Share(const std::string& title, const std::string& body);
  static bool refuses(std::string_view service);

  // Raised when the game is about to end, while everything still exists.
  inline static Event<> OnQuit;

 private:
  Settings settings_;
  Clock& clock_;
  std::function<void()> quit_;
};
