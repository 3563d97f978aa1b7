#include "app/Application.h"

#include <SDL.h>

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
