// Tests accidents on a player's machine, with the real program. The player must never lose the hero or any
// goods.
#include <fcntl.h>
#include <gtest/gtest.h>

#include <fstream>
#include <nlohmann/json.hpp>
#include <thread>

#include "base/DateTime.h"
#include "net/PropertySnapshots.h"
#include "server/Database.h"
#include "support/ServerPlace.h"

namespace fs = std::filesystem;

namespace {

constexpr int64 treasure = 777'000;  // diamonds that must survive every accident
const std::string earnsTreasure = fmt::format("arrive; give DIAMOND {}; wait 20;", treasure);

// One start of the program, and its output. If `folder` is empty, the program chooses its folder itself.
class Sitting {
 public:
  Sitting(const fs::path& folder, const std::string& steps, const char* zone = "UTC",
          std::vector<std::string> more = {"--ports", "0,0,0"})
      : program(withSwitches(folder, steps, std::move(more)), zone) {}

  // Runs until the program ends or reaches the step "freeze".
  Sitting& play() {
    program.goOn();
    EXPECT_TRUE(eventually([this] {
      const bool stopped = program.hasStopped();
      while (auto line = program.line()) {
        said += *line + '\n';
        if (line->starts_with("{")) reports.push_back(nlohmann::json::parse(*line));
      }
      return stopped;
    }));
    return *this;
  }
  bool says(std::string_view words) const { return said.find(words) != said.npos; }
  double reported(const char* what, std::size_t report = 0) const {
    return report < reports.size() ? reports[report].value(what, -1.0) : -1;
  }

  Program program;
  std::string said;
  std::vector<nlohmann::json> reports;

 private:
  static std::vector<std::string> withSwitches(const fs::path& folder, const std::string& steps,
                                               std::vector<std::string> words) {
    words.insert(words.end(),
                 {"--headless", "--fast", "--language", "en", "--verbose", "--play", steps + "; quit"});
    if (!folder.empty()) words.insert(words.end(), {"--data", folder});
    return words;
  }
};

class MishapTest : public testing::Test {
 public:
  void play(const std::string& steps, const char* zone = "UTC") {
    Sitting sitting(folder, steps, zone);
    EXPECT_EQ(sitting.play().program.exitCode(), 0) << sitting.said;
  }
  // Moves the clock of the next run by this many hours. All runs use the switch --fast, and continue at the
  // time at which the last run ended.
  void letPass(double hours) const {
    const DateTime ended(std::stoll(readFile(folder / "fast-clock").value()));
    writeFile(folder / "fast-clock", std::to_string(ended.addHours(hours).ticks()));
  }
  void overwrite(const fs::path& file, std::size_t place, const std::string& bytes) const {
    std::fstream(folder / file).seekp(static_cast<std::streamoff>(place)) << bytes;
  }
  void cut(const fs::path& file, double part) const {
    const auto size = static_cast<double>(fs::file_size(folder / file));
    fs::resize_file(folder / file, static_cast<std::uintmax_t>(size * part));
  }
  PropertyStorage saved(const fs::path& in) const {
    PropertyStorage state(true);
    PropertySnapshots(in).Load(state);
    return state;
  }

  ServerPlace place;
  const fs::path folder = place.folder / "device";
};

// Files

struct Mishap {
  const char* name;
  void (*happen)(MishapTest&);
  const char* kept = nullptr;  // where the damaged file is kept
};
const fs::path database = "server/server.db";
const Mishap mishaps[] = {
    {"saveIsCut", [](MishapTest& t) { t.cut("save.json", 0.02); }, "save.json.damaged"},
    {"saveIsEmpty", [](MishapTest& t) { t.cut("save.json", 0); }},
    {"saveIsGone", [](MishapTest& t) { fs::remove(t.folder / "save.json"); }},
    {"databaseIsGone", [](MishapTest& t) { fs::remove(t.folder / database); }},
    {"databaseAndItsCopyAreGone", [](MishapTest& t) { fs::remove_all(t.folder / "server"); }},
    {"databaseItsCopyAndTheAccountRowAreGone",
     [](MishapTest& t) {
       fs::remove_all(t.folder / "server");
       fs::remove(t.folder / "d1");
     }},
    {"databaseIsEmpty", [](MishapTest& t) { t.cut(database, 0); }},
    {"databaseIsCut", [](MishapTest& t) { t.cut(database, 0.5); }, "server/server.db.damaged"},
    {"databaseHasABadPage", [](MishapTest& t) { t.overwrite(database, 3 * 4096, std::string(4096, 'x')); },
     "server/server.db.damaged"},
    {"databaseHasABadFirstPage", [](MishapTest& t) { t.overwrite(database, 0, std::string(4096, 'x')); }},
    {"databaseAndItsCopyHaveLostAllStates",
     [](MishapTest& t) {
       fs::remove(t.folder / "server/server.db.copy");
       Database(t.folder / database).run("DELETE FROM part");
     }},
    {"snapshotsAreGone",
     [](MishapTest& t) {
       for (int kind = 1; kind <= 44; ++kind) fs::remove(t.folder / fmt::format("d{}", kind));
     }},
};

class DamagedFiles : public MishapTest, public testing::WithParamInterface<Mishap> {};

TEST_P(DamagedFiles, costNothing) {
  // The player gets diamonds just before the exit. Then the backup of the server's database is replaced by an
  // older one without them.
  play("arrive");
  const auto oldCopy = readFile(folder / "server/server.db.copy", SIZE_MAX);
  play(fmt::format("arrive; give DIAMOND {}", treasure));
  writeFile(folder / "server/server.db.copy", oldCopy.value());
  const int64 hero = saved(folder).UserNo();

  GetParam().happen(*this);
  Sitting next(folder, "arrive; report; compare");
  EXPECT_EQ(next.play().program.exitCode(), 0) << next.said;
  EXPECT_GE(next.reported("diamonds"), treasure);
  EXPECT_EQ(saved(folder).UserNo(), hero);
  EXPECT_TRUE(!GetParam().kept || fs::exists(folder / GetParam().kept));
}

INSTANTIATE_TEST_SUITE_P(Mishaps, DamagedFiles, testing::ValuesIn(mishaps),
                         [](const auto& test) { return test.param.name; });

TEST_F(MishapTest, damageThatComesWhileTheServerRunsStaysOutOfItsCopy) {
  play(earnsTreasure);
  {
    Sitting sitting(folder, "arrive; freeze");
    sitting.play();
    // Overwrites pages that hold other players. The server reads them only when it starts.
    constexpr std::size_t page = 4096;
    overwrite(database, fs::file_size(folder / database) / page / 4 * page, std::string(4 * page, 'x'));
    sitting.play();
  }
  Sitting next(folder, "arrive; report; compare");
  EXPECT_EQ(next.play().program.exitCode(), 0) << next.said;
  EXPECT_GE(next.reported("diamonds"), treasure);
}

TEST_F(MishapTest, aHeroWithoutAnyKeyKeepsHisFiles) {
  play(earnsTreasure);
  fs::remove(folder / "save.json");
  fs::remove(folder / "save.spare");
  play("arrive");
  EXPECT_GE(saved(folder / "d.earlier1").UserProp->Diamond, treasure);
}

// The machine

TEST_F(MishapTest, aFullDiskIsToldOfAndCaughtUpWith) {
  {
    Sitting sitting(folder, "arrive; freeze;" + earnsTreasure + "print CommonPopup/Text; tap OK;" +
                                "tap btnSetting; tap pushAlarm/Switch; back; wait 20; report; freeze;" +
                                "wait 20; compare");
    sitting.play().program.setDiskFull(true);
    EXPECT_TRUE(sitting.play().says("can't be saved\n")) << sitting.said;
    sitting.program.setDiskFull(false);
    EXPECT_EQ(sitting.play().program.exitCode(), 0) << sitting.said;
  }
  EXPECT_GE(saved(folder).UserProp->Diamond, treasure);
  EXPECT_NE(readFile(folder / "save.json").value_or("").find("\"Push\": false"), std::string::npos);
  fs::remove(folder / "d1");  // so that the diamonds must come from the server
  fs::remove(folder / "d1.spare");

  Sitting last(folder, "arrive; report; freeze; wait 5");
  EXPECT_GE(last.play().reported("diamonds"), treasure);
  last.program.setDiskFull(true);
  EXPECT_EQ(last.play().program.exitCode(), 1);
}

TEST_F(MishapTest, aSecondGameOrAUselessFolderSaysSoAndEnds) {
  Sitting first(folder, "freeze; " + earnsTreasure);
  first.play();
  Sitting second(folder, "print CommonPopup/Content; tap OK");
  EXPECT_EQ(second.play().program.exitCode(), 1);
  EXPECT_TRUE(second.says("already open")) << second.said;
  EXPECT_EQ(first.play().program.exitCode(), 0);
  EXPECT_GE(saved(folder).UserProp->Diamond, treasure);

  Sitting homeless(folder / "save.json" / "below a file", "print CommonPopup/Content; tap OK");
  EXPECT_EQ(homeless.play().program.exitCode(), 1);
  EXPECT_TRUE(homeless.says("--data")) << homeless.said;

  // The save file is damaged and can't be renamed, because all names are taken. If the game logged in, it
  // couldn't save the new account's key.
  for (const char* ending : {"", ".damaged", ".damaged2", ".damaged3", ".damaged4", ".damaged5"})
    writeFile(folder / (std::string("save.json") + ending), "damaged");
  fs::remove(folder / "save.spare");
  Sitting keyless(folder, "print CommonPopup/Content; wait 5; report; tap OK");
  ASSERT_EQ(keyless.play().reports.size(), 1) << keyless.said;
  EXPECT_EQ(keyless.reports[0]["scene"], "Init") << "it must not log in";
}

TEST_F(MishapTest, aBackupThatReadsTheDatabaseIsWaitedFor) {
  play("arrive");
  const int reader = open((folder / database).c_str(), O_RDONLY);
  flock shared{.l_type = F_RDLCK,
               .l_whence = SEEK_SET,
               .l_start = 0x40000002,
               .l_len = 510};  // the bytes that SQLite locks while it reads
  ASSERT_EQ(fcntl(reader, F_SETLK, &shared), 0);
  Sitting sitting(folder, "arrive");
  ASSERT_TRUE(eventually([&] { return sitting.program.hasOpened(folder / database); }));
  std::this_thread::sleep_for(std::chrono::milliseconds(100));  // the game tries to lock the file at once
  close(reader);
  EXPECT_EQ(sitting.play().program.exitCode(), 0) << sitting.said;
}

TEST_F(MishapTest, anExitKeepsTheLastSecondsAndAsksNothingAtTheNextStart) {
  Sitting first(folder, "arrive; wait 7; report");
  const double played = first.play().reported("played_seconds");
  Sitting next(folder, "scene Main; report");  // not "arrive", which would close an unwanted window
  EXPECT_GE(next.play().reported("played_seconds"), played) << next.said;
  EXPECT_EQ(
      saved(folder).GetAchievement(static_cast<int32>(AchievementDataId::PERMANENT_PLAY_TIME))->RepeatCount,
      next.reported("played_seconds"));
}

TEST_F(MishapTest, whatAGameHasCostIsBackWhenTheProgramDiesInIt) {
  // The step "compare" saves the state before the program dies.
  const std::pair<const char*, ContentQuotaType> games[] = {
      {"tap CONTENTS_FOLLOWER; compare; freeze; tap btnRecruitmentFree",
       ContentQuotaType::FOLLOWER_RECRUITMENT},
      {"tap CONTENTS_MONSTER_RACE; tap Button_Select; compare; freeze; tap startBtn",
       ContentQuotaType::MONSTER_RACE},
  };
  const std::vector<std::string> asMid{"--account", "mid", "--ports", "0,0,0"};
  for (const auto& [steps, entries] : games) {
    auto left = [&] { return saved(folder / "as-mid").GetContentQuota(entries, 1)->Value; };
    int64 before = 0;
    {
      Sitting dies(folder, fmt::format("arrive; tap btnContents; {}; compare; freeze", steps), "UTC", asMid);
      dies.play();
      before = left();
      dies.play();
      EXPECT_EQ(left(), before - 1) << dies.said;
    }
    EXPECT_EQ(Sitting(folder, "arrive", "UTC", asMid).play().program.exitCode(), 0);
    EXPECT_EQ(left(), before) << steps;
  }
}

TEST_F(MishapTest, whatTheServerHasCountedIsPaidOnceThoughTheProgramDiesBeforeThePlayerClaimsIt) {
  auto diamondsAfter = [this](const std::string& steps) {
    Sitting sitting(folder, "arrive; report; " + steps, "UTC", {"--account", "mid", "--ports", "0,0,0"});
    return sitting.play().reported("diamonds");
  };
  constexpr double smallestShare = 300;
  for (const char* fight : {"tap UIContentsWorldBoss/btnChallenge; await exitButton; wait 10",
                            "tap CHALLENGE_RAID; tap UIContentsRaid/btnChallenge; await RaidReward/btnOk"}) {
    const double before = diamondsAfter(fmt::format("tap btnChallenge; {}; freeze", fight));
    const double after = diamondsAfter("wait 1");
    EXPECT_GE(after, before + smallestShare) << fight;
    EXPECT_LT(diamondsAfter("wait 1"), after + smallestShare) << fight;
  }
}

TEST_F(MishapTest, whatWasOpenInAnEarlierVersionIsBackAfterTheUpdate) {
  const std::vector<std::string> asMid{"--account", "mid", "--ports", "0,0,0"};
  auto arrive = [&] {
    EXPECT_EQ(Sitting(folder, "arrive", "UTC", asMid).play().program.exitCode(), 0);
    return *saved(folder / "as-mid").UserProp;
  };
  const UserProperty before = arrive();
  writeFile(folder / "as-mid/deposits",
            fmt::format("[[{},0,0,0,[[{},0,{}.0]],[[21,1,639340178544471155]]]]", before.UserNo,
                        static_cast<int32>(ItemType::DIAMOND), treasure));
  EXPECT_GE(arrive().Diamond, before.Diamond + treasure);
}

TEST_F(MishapTest, aGameThatHasBroughtItsPrizeStaysPaidThoughTheProgramDiesRightAfterAnUpload) {
  const std::vector<std::string> asMid{"--account", "mid", "--ports", "0,0,0"};
  auto left = [this] {
    return saved(folder / "as-mid").GetContentQuota(ContentQuotaType::FOLLOWER_RECRUITMENT, 1)->Value;
  };
  int64 before = 0;
  {
    // The player gets the prize by closing the window. Then the program is killed.
    Sitting dies(folder,
                 "arrive; tap btnContents; tap CONTENTS_FOLLOWER; compare; freeze; tap btnRecruitmentFree; "
                 "wait 1; back; wait 1; stage 500; wait .05; freeze",
                 "UTC", asMid);
    dies.play();
    before = left();
    dies.play();
  }
  EXPECT_EQ(Sitting(folder, "arrive", "UTC", asMid).play().program.exitCode(), 0);
  EXPECT_EQ(left(), before - 1);
}

TEST_F(MishapTest, nobodyPaysForTheNameThatAServerWithAnOlderCopyGivesHimBack) {
  auto playAsMid = [this](const std::string& steps) {
    Sitting sitting(folder, "arrive; " + steps, "UTC", {"--account", "mid", "--ports", "0,0,0"});
    EXPECT_EQ(sitting.play().program.exitCode(), 0) << sitting.said;
    return *saved(folder / "as-mid").UserProp;
  };
  const fs::path server = folder / "server", older = folder / "older";
  playAsMid("wait 1");
  fs::copy_file(server / "server.db.copy", older);
  const UserProperty renamed = playAsMid(
      "open ChangeUserName; type ChangeUserName/inputField Zork; tap ChangeUserName/confirmBtn; wait 1");
  ASSERT_EQ(renamed.UserName, "Zork");

  fs::rename(older, server / "server.db.copy");
  fs::remove(server / "server.db");
  const UserProperty after = playAsMid("wait 1");
  EXPECT_EQ(after.UserName, "Midori");
  EXPECT_GE(after.Diamond, renamed.Diamond);
}

// Time

TEST_F(MishapTest, sleepIsPaidOnceAsTimeAway) {
  Sitting sitting(folder, "arrive; stage 5; wait 5; away 8; report; wait 5; report");
  EXPECT_NEAR(sitting.play().reported("away_seconds"), 8 * 3600, 5) << sitting.said;
  EXPECT_EQ(sitting.reported("away_seconds", 1), sitting.reported("away_seconds"));
  EXPECT_GT(sitting.reported("hero_level"), 10);
  EXPECT_EQ(Sitting(folder, "arrive; report").play().reported("away_seconds"), 0);
}

TEST_F(MishapTest, timeAwayIsPaidOnceThoughTheGameDiesBeforeItIsSaved) {
  SteppedClock clock(SystemClock().utcTime());
  auto server = place.startServer(clock);
  const std::vector<std::string> asMid{"--account", "mid", "--connect", place.address()};
  EXPECT_EQ(Sitting(folder, "arrive; wait 5", "UTC", asMid).play().program.exitCode(), 0);
  clock.step(8 * 3600);
  {
    Sitting dies(folder, "freeze; login; report; wait 5; freeze", "UTC", asMid);
    dies.play().program.setDiskFull(true);
    EXPECT_NEAR(dies.play().reported("away_seconds"), 8 * 3600, 120) << dies.said;
  }
  clock.step(25);  // the server's time is now later than the game's last one
  Sitting next(folder, "login; report", "UTC", asMid);
  EXPECT_EQ(next.play().reported("away_seconds"), 0) << next.said;
}

TEST_F(MishapTest, hoursWithoutTheServerArePaidOnceWhenItIsBack) {
  SteppedClock clock(SystemClock().utcTime());
  auto server = place.startServer(clock);
  Sitting sitting(
      folder, "arrive; freeze; await CommonPopup; away 8; report; freeze; wait 10; report; wait 40; report",
      "UTC", {"--account", "mid", "--connect", place.address()});
  sitting.play();
  server.reset();
  EXPECT_EQ(sitting.play().reported("away_seconds"), 0) << sitting.said;

  clock.step(8 * 3600);
  server = place.startServer(clock);
  EXPECT_EQ(sitting.play().program.exitCode(), 0) << sitting.said;
  EXPECT_NEAR(sitting.reported("away_seconds", 1), 8 * 3600, 120) << sitting.said;
  EXPECT_EQ(sitting.reported("away_seconds", 2), sitting.reported("away_seconds", 1));
  EXPECT_GT(sitting.reported("played_seconds", 2), sitting.reported("played_seconds", 1)) << "he plays on";
}

TEST_F(MishapTest, timeAwayIsTheTimeThatHasPassedInAnyZone) {
  play("arrive; stage 5", "CET-1");
  letPass(24);  // keeps the clock ahead of real time: no run starts before that
  play("login", "CET-1");
  for (const char* zone : {"CEST-2", "CET-1", "HST10", "JST-9"}) {
    letPass(0.5);
    Sitting sitting(folder, "login; report", zone);
    EXPECT_NEAR(sitting.play().reported("away_seconds"), 1800, 20) << zone;
  }
}

// Two devices

TEST_F(MishapTest, aSecondDeviceReplacesASilentOneWhichThenLeavesItsWorkAlone) {
  SteppedClock clock(SystemClock().utcTime());
  const auto server = place.startServer(clock);
  const std::vector<std::string> asMid{"--account", "mid", "--connect", place.address()};
  const fs::path other = place.folder / "other";

  Sitting first(folder, "arrive; freeze; away 2; wait 60", "UTC", asMid);
  first.play();
  ASSERT_TRUE(eventually([&] { return server->unansweredMessages() == 0; }));
  clock.step(3600);
  EXPECT_EQ(Sitting(other, earnsTreasure, "UTC", asMid).play().program.exitCode(), 0);

  first.play();  // the first device wakes up, but may not continue
  clock.step(3600);
  Sitting again(folder, "arrive; report", "UTC", asMid);
  EXPECT_GE(again.play().reported("diamonds"), treasure) << again.said;
}

TEST_F(MishapTest, nothingIsGivenBackThatTheOtherDevicesStateNeverPaid) {
  SteppedClock clock;
  const auto server = place.startServer(clock);
  const std::vector<std::string> asMid{"--account", "mid", "--connect", place.address()};
  const fs::path other = place.folder / "other";
  auto left = [this](const fs::path& device) {
    return saved(device / "as-mid").GetContentQuota(ContentQuotaType::FOLLOWER_RECRUITMENT, 1)->Value;
  };
  {
    Sitting dies(folder,
                 "arrive; tap btnContents; tap CONTENTS_FOLLOWER; tap btnRecruitmentFree; wait .1; freeze",
                 "UTC", asMid);
    dies.play();
  }
  clock.step(600);
  EXPECT_EQ(Sitting(other, "arrive; wait 5", "UTC", asMid).play().program.exitCode(), 0);
  EXPECT_EQ(left(folder), left(other) - 1);
  clock.step(600);
  EXPECT_EQ(Sitting(folder, "arrive; wait 5", "UTC", asMid).play().program.exitCode(), 0);
  EXPECT_EQ(left(folder), left(other));
}

TEST_F(MishapTest, aFightWithTheWorldBossUsesItsEntryOnAllDevices) {
  SteppedClock clock;
  const auto server = place.startServer(clock);
  const std::vector<std::string> asMid{"--account", "mid", "--connect", place.address()};
  const fs::path other = place.folder / "other";
  auto left = [this](const fs::path& device) {
    return saved(device / "as-mid").GetContentQuota(ContentQuotaType::WORLD_BOSS_CHALLENGE, 0)->Value;
  };
  EXPECT_EQ(Sitting(other, "arrive", "UTC", asMid).play().program.exitCode(), 0);
  const int32 before = left(other);
  {
    // The answer to a later request shows that the server has received the upload.
    Sitting dies(folder,
                 "arrive; tap btnChallenge; tap UIContentsWorldBoss/btnChallenge; await exitButton; wait 2; "
                 "answered WORLD_BOSS_LIVE_TOP5_REQ; freeze",
                 "UTC", asMid);
    dies.play();
  }
  clock.step(600);
  EXPECT_EQ(Sitting(other, "arrive", "UTC", asMid).play().program.exitCode(), 0);
  EXPECT_EQ(left(other), before - 1);
}

// Two servers

TEST_F(MishapTest, aPlayerHasAHeroOnEachServerWithoutNamingAFolder) {
  SteppedClock clock(SystemClock().utcTime());
  const auto server = place.startServer(clock);
  setenv("XDG_DATA_HOME", place.folder.c_str(), 1);  // the program chooses a folder in this one
  const std::vector<std::string> atHome{"--ports", "0,0,0"}, asGuest{"--connect", place.address()};
  auto diamondsAfter = [](const std::string& steps, const std::vector<std::string>& where) {
    Sitting sitting("", "arrive; " + steps + "; report", "UTC", where);
    EXPECT_EQ(sitting.play().program.exitCode(), 0) << sitting.said;
    return sitting.reported("diamonds");
  };
  diamondsAfter(fmt::format("give DIAMOND {}", treasure), atHome);
  diamondsAfter(fmt::format("give DIAMOND {}", 2 * treasure), asGuest);
  EXPECT_NEAR(diamondsAfter("compare", atHome), treasure, treasure / 2);
  EXPECT_NEAR(diamondsAfter("wait 1", asGuest), 2 * treasure, treasure / 2);
  unsetenv("XDG_DATA_HOME");
}

TEST_F(MishapTest, aHeroWhoWasReplacedOnAnotherServerComesBackWithHisKey) {
  play(earnsTreasure);
  SteppedClock clock(SystemClock().utcTime());
  const auto server = place.startServer(clock);
  // Both heroes have the same number. After a minute, the guest's state is the newer one.
  Sitting guest(folder, "print CommonPopup/Content; tap CommonPopup/Cancel; arrive; wait 60", "UTC",
                {"--connect", place.address()});
  EXPECT_EQ(guest.play().program.exitCode(), 0) << guest.said;
  EXPECT_TRUE(guest.says("open your friend's first")) << guest.said;
  fs::rename(folder / "save.earlier1", folder / "save.json");
  Sitting back(folder, "arrive; report");
  EXPECT_GE(back.play().reported("diamonds"), treasure) << back.said;
}

TEST_F(MishapTest, aHeroWhoIsLoadedOnAnotherServerKeepsHisStateAtHome) {
  play(earnsTreasure);
  fs::copy(folder / "save.json", folder / "platform/SaveData.bin");  // as "Save game" does
  SteppedClock clock(SystemClock().utcTime());
  const auto server = place.startServer(clock);
  Sitting guest(folder, "tap CommonPopup/Cancel; arrive; wait 60; tap btnSetting; tap loadId; tap BG/OK",
                "UTC", {"--connect", place.address()});
  EXPECT_EQ(guest.play().program.exitCode(), 0) << guest.said;
  Sitting back(folder, "arrive; report");
  EXPECT_GE(back.play().reported("diamonds"), treasure) << back.said;
}

}  // namespace
