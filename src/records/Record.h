// How a record is declared: one list gives its members, their order on the wire and the walk over them.
//
//   RECORD(VersionReqPacket, (Text, PacketVer), (int32, CommonDataCount), (Text, UserId));
//   PROPERTY(PetProperty, (int64, UserNo), (int32, DataId), (int16, Level), (uint8, EquipState));
//
// A RECORD is a value and stands in its place; its name on the wire lies in the namespace of the record
// library. A PROPERTY is an object: others hold it as Ref<T>, which may be absent; it has no namespace.
// Names of records and members travel, so they keep their spelling. A type with a comma needs an alias.
#pragma once

#include <string_view>

#include "base/Containers.h"
#include "base/DateTime.h"
#include "base/Each.h"
#include "base/Enum.h"
#include "base/Text.h"

#define RECORD_MEMBER(Type, Name, ...) Type Name{__VA_ARGS__};
#define RECORD_VISIT(Type, Name, ...) visit(std::string_view(#Name), self.Name);

#define RECORD_BODY(Name, Object, Prefix, ...)                                             \
  struct Name {                                                                            \
    static constexpr std::string_view recordName = Prefix #Name;                           \
    static constexpr bool isObject = Object;                                               \
    EACH(RECORD_MEMBER, __VA_ARGS__)                                                       \
    template <class Self, class Visitor>                                                   \
    static void eachField([[maybe_unused]] Self& self, [[maybe_unused]] Visitor&& visit) { \
      EACH(RECORD_VISIT, __VA_ARGS__)                                                      \
    }                                                                                      \
  }

#define RECORD(Name, ...) RECORD_BODY(Name, false, "GameStruct.", __VA_ARGS__)
#define OBJECT_RECORD(Name, ...) RECORD_BODY(Name, true, "GameStruct.", __VA_ARGS__)
#define PROPERTY(Name, ...) RECORD_BODY(Name, true, "", __VA_ARGS__)

template <class T>
concept Record = requires {
  T::recordName;
};
