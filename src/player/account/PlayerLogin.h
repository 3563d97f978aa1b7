// The player's state comes from the server at login and is compared with what this device has saved.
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
  bool AppUpdated = false;   // this device had played a newer version; the main screen tells of news
  DateTime lastUpdatedTime;  // when the state was played last
  Ref<ServerProperty> ServerProp;
  Ref<ServerMergerReservationProperty> ServerMergerProp;  // null when no merge is announced
  List<Ref<StageRankingUser>> StageRankerList;
  List<Ref<DuelRankingUser>> DuelTargetList;

  void ShowUserDataLoadPopup();
  // The first name of one's own is free.
  Price GetNicknamePrice() const;
  // One that the server has accepted. False when the player can't pay for it any more.
  bool UpdateUserName(const std::string& userName);

 protected:
  void hearLogin(Component& owner);
  void hearServer(Component& owner);

 private:
  void connected(const ConnectSuccessResPacket& answer);
};
