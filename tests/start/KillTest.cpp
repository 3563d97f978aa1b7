// Kills server and game at random moments, again and again, while bots keep the server busy.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "base/Random.h"
#include "net/DummyClientManager.h"
#include "net/PropertySnapshots.h"
#include "support/ServerPlace.h"
#include "workshop/StateCopies.h"

namespace fs = std::filesystem;

namespace {

constexpr int kills = 20, crowd = 20;

class KillTest : public testing::Test {
 protected:
  // Runs the bots until `until` returns true. Their clock only moves while all of them are logged in and the
  // server isn't behind with its answers.
  bool underLoad(const std::function<bool()>& until) {
    return eventually([&] {
      if (bots->tally().playing == crowd && bots->tally().unanswered < crowd) now += step;
      bots->Update(now);
      return until();
    });
  }
  void startBots() { bots.emplace(network, place.forBots(crowd), place.folder / "keys"); }

  ServerPlace place;
  SteppedClock clock;
  Network network{clock};
  std::optional<DummyClientManager> bots;
  double now = 0, step = 0;
  Random random{5};
};

TEST_F(KillTest, serverLosesNoUploadThatItHasHeard) {
  step = 1;
  for (int killed = 0; killed <= kills; ++killed) {
    auto server = place.startProgram();
    if (killed == 0)
      startBots();
    else
      for (DummyClient& bot : bots->clients()) bot.Connect(place.forBots(crowd));
    ASSERT_TRUE(underLoad([&] { return bots->tally().playing == crowd; })) << killed;
    const int uploads = bots->tally().uploads + random.range(1, 4 * crowd);
    ASSERT_TRUE(underLoad([&] { return bots->tally().uploads >= uploads; })) << killed;
    EXPECT_EQ(server->line(), std::nullopt) << killed;
    std::this_thread::sleep_for(std::chrono::microseconds(random.range(0, 3000)));
  }
  EXPECT_EQ(bots->tally().lostUploads, 0);
  EXPECT_EQ(bots->tally().errors, 0);
  for (DummyClient& bot : bots->clients()) EXPECT_GT(bot.state().UserProp->Diamond, 1);
}

// The device and the server each have a copy of the player's state. The next login uses the newer one, so
// both must be complete.
TEST_F(KillTest, bothCopiesOfAHeroAreOfAMomentThatHeHasLived) {
  step = 0.02;
  auto server = place.startServer(clock);
  startBots();
  const fs::path device = place.folder / "device", moments = place.folder / "moments";
  setenv("XDG_CACHE_HOME", place.folder.c_str(), 1);

  // Returns the saved state. Reads it from a copy of the files, because loading repairs an interrupted save,
  // and here the game must do that itself.
  auto savedCopy = [&] {
    const fs::path copy = place.folder / "copy";
    fs::remove_all(copy);
    fs::copy(device / "as-mid", copy, fs::copy_options::recursive);
    PropertyStorage state(true);
    EXPECT_TRUE(PropertySnapshots(copy).Load(state).empty()) << "a file is damaged";
    return state;
  };
  auto secondsPlayed = [](const PropertyStorage& state) {
    const auto played = state.GetAchievement(static_cast<int32>(AchievementDataId::PERMANENT_PLAY_TIME));
    return played ? played->RepeatCount : 0;
  };

  std::vector<PropertyStorage> lived;  // every state that the next copies may equal
  int64 first = 0, last = 0;
  for (int killed = 0; killed < kills; ++killed) {
    clock.step(3600);  // later than the game's time, which runs ahead with --fast
    fs::remove_all(moments);
    {
      Program game({"--headless", "--fast", "--account", "mid", "--connect", place.address(), "--data",
                    device, "--autoplay", "--seconds", "6000", "--play",
                    "record " + moments.string() + "; login; report; fight; wait 20; report"});
      int64 played = 0;
      auto reports = [&] {
        auto line = game.line();
        if (line && line->starts_with("{"))
          return played = nlohmann::json::parse(*line)["played_seconds"], true;
        EXPECT_FALSE(line && line->starts_with("error")) << *line;
        return HasFailure();
      };
      // Kills the game during play, right after the login, or during the login.
      const int reportsBefore = 2 - killed % 3;
      for (int report = 0; report < reportsBefore; ++report) {
        ASSERT_TRUE(underLoad(reports) && !HasFailure()) << killed;
        EXPECT_GE(played, last) << killed;
      }
      int turns = random.range(0, reportsBefore == 1 ? 20 : 600);
      underLoad([&] { return turns-- == 0; });
    }
    // Waits until the server has handled everything that the game sent. Only then is the player offline.
    ASSERT_TRUE(
        underLoad([&] { return server->command("accounts Midori").find("online") == std::string::npos; }));
    if (fs::exists(moments))
      for (const auto& file : fs::directory_iterator(moments))
        lived.push_back(stateIn(readFile(file.path(), SIZE_MAX).value()));
    // Returns an empty text if the copy equals a state in `lived`, or else its difference from the last one.
    auto isStrange = [&](const PropertyStorage& copy) {
      std::string found = "he has no state";
      for (const PropertyStorage& state : lived)
        if (found = differenceOfStates(copy, state); found.empty()) break;
      return found;
    };
    const PropertyStorage saved = savedCopy(), served = servedCopy(*server, saved.UserNo());
    EXPECT_EQ(isStrange(saved), "") << "the device's copy, kill " << killed;
    EXPECT_EQ(isStrange(served), "") << "the server's copy, kill " << killed;
    EXPECT_GE(secondsPlayed(saved), last) << killed;
    last = secondsPlayed(saved);
    if (killed == 0) first = last;
    lived = {saved, served};
  }
  EXPECT_GT(last, first);
  EXPECT_EQ(bots->tally().errors, 0);
}

}  // namespace
