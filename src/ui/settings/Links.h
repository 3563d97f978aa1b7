// Buttons that open pages outside the game.
#pragma once

#include "app/Application.h"
#include "app/DataGame.h"
#include "engine/Node.h"
#include "engine/widgets/Button.h"

// Lets the button open this address. If the address is empty, the button is hidden.
inline void linkTo(Button& button, const std::string& address) {
  button.clicked = [address] { Application::OpenURL(address); };
  button.node().setActive(!address.empty());
}

// Returns the address of the community's page. Korean players have their own page.
inline const std::string& communityAddress() {
  const bool korean = DataGame::Instance->clientStoredData.Language == Language::KOREAN;
  return korean ? Application::addresses().koreanCommunity : Application::addresses().community;
}
