// Takes the player's state from the server at login and compares it with the copy on this device.
#pragma once

#include <string>
#include <vector>

#include "base/Containers.h"
#include "base/DateTime.h"
#include "player/Price.h"

class Component;
class PropertyStorage;
struct ConnectSuccessResPacket;
struct DuelRankingUser;
struct ServerMergerReservationProperty;
struct ServerProperty;
struct StageRankingUser;

class PlayerLogin {
 public:
  bool AppUpdated = false;  // the saved files are from a newer version: the main screen opens UpdateInfoPopup
  DateTime lastUpdatedTime;  // when the player last played with this state
  Ref<ServerProperty> ServerProp;
  Ref<ServerMergerReservationProperty> ServerMergerProp;  // null if no merger of servers is announced
  List<Ref<StageRankingUser>> StageRankerList;
  List<Ref<DuelRankingUser>> DuelTargetList;

  void ShowUserDataLoadPopup();
  // The first name that a player chooses is free.
  Price GetNicknamePrice() const;
  // Sets a name that the server has accepted, and takes its price. Returns false if the player had too few
  // diamonds for the whole price.
  bool UpdateUserName(const std::string& userName);

 protected:
  void hearLogin(Component& owner);
  void hearServer(Component& owner);

 private:
  void connected(const ConnectSuccessResPacket& answer);
};
