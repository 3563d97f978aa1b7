#include "app/Application.h"

#include <SDL.h>

#include <map>
#include <sstream>

void Addresses::set(std::string_view line) {
  const std::map<std::string_view, std::string*> byName = {
      {"storePage", &storePage}, {"otherGames", &otherGames},           {"homePage", &homePage},
      {"community", &community}, {"koreanCommunity", &koreanCommunity}, {"terms", &terms},
      {"privacy", &privacy},     {"supportMail", &supportMail}};
  const std::size_t equals = line.find('=');
  const auto address = byName.find(line.substr(0, equals));
  if (equals == line.npos || address == byName.end())
    throw std::invalid_argument("\"" + std::string(line) + "\" isn't one of the names in addresses.txt");
  *address->second = line.substr(equals + 1);
}

void Addresses::read(const std::filesystem::path& file) {
  std::istringstream lines(readFile(file).value_or(""));
  for (std::string line; std::getline(lines, line);)
    if (!line.empty() && !line.starts_with('#')) set(line);
}

void Application::OpenURL(const std::string& address) {
  if (address.empty()) return;
  if (SDL_OpenURL(address.c_str()) != 0) logWarning("{} can't be opened: {}", address, SDL_GetError());
}

void Application::Share(const std::string& title, const std::string& body) {
  if (!refuses("sharing")) SDL_SetClipboardText((title + "\n" + body).c_str());
}

bool Application::refuses(std::string_view service) {
  return settings().refuse.find(service) != std::string::npos;
}

std::string Application::deviceLanguage() {
  if (!settings().language.empty()) return settings().language;
  SDL_Locale* locales = SDL_GetPreferredLocales();
  std::string first;
  if (locales && locales->language) {
    first = locales->language;
    if (locales->country) first.append("-").append(locales->country);
  }
  SDL_free(locales);
  return first;
}
