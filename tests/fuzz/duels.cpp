// Tests duels against opponents whose state no client can have made. Whatever it contains, the fight must end
// without an error, and the hunt must continue. An input is a list of changes to a full state: the part, the
// field of its records, and the new number.
#include <cmath>
#include <cstdlib>
#include <limits>

#include "Fuzz.h"
#include "battle/BattleFixture.h"
#include "support/FullState.h"

namespace {

constexpr double extremes[] = {0,
                               1,
                               -1,
                               255,
                               32767,
                               2147483647,
                               -2147483648.0,
                               9e18,
                               1e308,
                               std::numeric_limits<double>::infinity(),
                               std::numeric_limits<double>::quiet_NaN()};

// Sets the field to the number. An integer field that can't hold the number gets its own lowest or highest
// value.
template <class Number>
void become(Number& field, double extreme) {
  if constexpr (std::is_floating_point_v<Number>) {
    field = static_cast<Number>(extreme);
  } else {
    using Limits = std::numeric_limits<Number>;
    const bool fits =
        extreme > static_cast<double>(Limits::lowest()) && extreme < static_cast<double>(Limits::max());
    field = fits ? static_cast<Number>(extreme) : extreme < 0 ? Limits::lowest() : Limits::max();
  }
}

void change(PropertyStorage& state, std::size_t part, std::size_t field, double extreme) {
  std::size_t at = 0;
  eachPart([&](const auto& row) {
    if (at++ != part % std::tuple_size_v<decltype(state::table)>) return;
    eachRecord(state.*row.member, [&](const auto& record) {
      std::size_t fields = 0, place = 0;
      record->eachField(*record, [&](auto, auto&) { ++fields; });
      record->eachField(*record, [&]<class Field>(auto, Field& value) {
        if constexpr (std::is_arithmetic_v<Field>)
          if (place == field % fields) become(value, extreme);
        ++place;
      });
    });
  });
}

class Arena : public BattleFixture {
 public:
  // Returns the state of a player who can fight and has records of every kind.
  static Ref<PropertyStorage> anybody() {
    Ref<PropertyStorage> state = makeFullState();
    state->HeroList = {};
    state->AddHero(CreatureType::KNIGHT,
                   std::make_shared<HeroProperty>(
                       HeroProperty{.UserNo = 2, .Type = 1, .DataId = 1, .Level = 9, .EquipState = 1}));
    state->UserProp->UserNo = opponentNo;
    return state;
  }

  void meet(Ref<PropertyStorage> opponent) {
    constexpr double longest = 10;  // seconds of game time for everything before and after the fight
    store().UpdateContentQuota(ContentQuotaType::DUEL_FREE_ENTRANCE, 1, serverTime(), 1);
    reply<RequestDuelSuccessResPacket>()({ContentsType::DUEL, 0, std::move(opponent)});
    auto isHunting = [] {
      return battle().InBattle() && battle().BattleContentsType() == BattleContentsType::HUNTING;
    };
    auto isDuelling = [] {
      return battle().InBattle() && battle().BattleContentsType() == BattleContentsType::DUEL;
    };
    frames();
    const bool begins = happens([&] { return isHunting() || isDuelling(); }, longest);
    if (begins && isDuelling()) {
      pass(1);
      battle().PassedTime = std::min(battle().PassedTime, 0.1f);
    }
    if (!happens(isHunting, longest)) std::abort();
  }

 private:
  void TestBody() override {}
};

}  // namespace

std::vector<std::string> fuzzSeeds() {
  return {"abc", std::string(3, '\0'), "a strange state of a strange player"};
}

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size) {
  static LogCapture quiet([](LogLevel, std::string_view) {});
  static Arena arena;
  const int errors = loggedErrors();
  Ref<PropertyStorage> opponent = Arena::anybody();
  for (std::size_t at = 0; at + 2 < size; at += 3)
    change(*opponent, data[at], data[at + 1], extremes[data[at + 2] % std::size(extremes)]);
  arena.meet(opponent);
  if (loggedErrors() > errors) std::abort();
  return 0;
}
