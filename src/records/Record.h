// Declares records. One list gives the members, their order on the wire and a function that visits them all.
//
//   RECORD(VersionReqPacket, (Text, PacketVer), (int32, CommonDataCount), (Secret, UserId));
//   PROPERTY(PetProperty, (int64, UserNo), (int32, DataId), (int16, Level), (uint8, EquipState));
//
// A RECORD is a value and is written in place. A PROPERTY and an OBJECT_RECORD are objects: other records
// contain them as Ref<T>, which may be absent. A PROPERTY has its plain name on the wire; all other names
// begin with "GameStruct.". A record that only one other record uses can be declared inside it:
//
//   RECORD_WITH(VersionSuccessResPacket,
//               INNER_RECORD(VersionSuccessResPacket, VersionInfo, (int32, Version), (CommonDataType, Type)),
//               (List<VersionInfo>, CommonDataVersions));
//
// The names of records and members are sent, so their spelling must not change. A member is written
// `(Type, Name)`, or `(Type, Name, value)` if it doesn't start as zero or absent. A type with a comma needs
// an alias. If a type has the same name as its member, write two colons before the type.
#pragma once

#include <string_view>

#include "base/Containers.h"
#include "base/DateTime.h"
#include "base/Each.h"
#include "base/Enum.h"
#include "base/Text.h"

#define RECORD_MEMBER(Type, Name, ...) Type Name{__VA_ARGS__};
#define RECORD_VISIT(Type, Name, ...) visit(std::string_view(#Name), self.Name);

#define RECORD_CONTENT(WireName, Object, ...)                                            \
  static constexpr std::string_view recordName = WireName;                               \
  static constexpr bool isObject = Object;                                               \
  EACH(RECORD_MEMBER, __VA_ARGS__)                                                       \
  template <class Self, class Visitor>                                                   \
  static void eachField([[maybe_unused]] Self& self, [[maybe_unused]] Visitor&& visit) { \
    EACH(RECORD_VISIT, __VA_ARGS__)                                                      \
  }

#define RECORD(Name, ...)                                   \
  struct Name {                                             \
    RECORD_CONTENT("GameStruct." #Name, false, __VA_ARGS__) \
  }
#define OBJECT_RECORD(Name, ...)                           \
  struct Name {                                            \
    RECORD_CONTENT("GameStruct." #Name, true, __VA_ARGS__) \
  }
#define PROPERTY(Name, ...)                  \
  struct Name {                              \
    RECORD_CONTENT(#Name, true, __VA_ARGS__) \
  }

#define RECORD_WITH(Name, Inner, ...)                       \
  struct Name {                                             \
    Inner;                                                  \
    RECORD_CONTENT("GameStruct." #Name, false, __VA_ARGS__) \
  }
#define INNER_RECORD(Outer, Name, ...)                                 \
  struct Name {                                                        \
    RECORD_CONTENT("GameStruct." #Outer "+" #Name, false, __VA_ARGS__) \
  }
#define INNER_OBJECT(Outer, Name, ...)                                \
  struct Name {                                                       \
    RECORD_CONTENT("GameStruct." #Outer "+" #Name, true, __VA_ARGS__) \
  }

template <class T>
concept Record = requires { T::recordName; };
