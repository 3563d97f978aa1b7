#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <thread>

#include "base/Files.h"
#include "base/Log.h"
#include "base/Worker.h"
#include "codec/Payload.h"
#include "net/PropertySnapshots.h"
#include "records/Difference.h"
#include "support/FullState.h"
#include "support/TestFolder.h"

namespace {

using enum PropertySyncType;
namespace fs = std::filesystem;

const DateTime now(2026, 3, 14, 12);

class PropertySnapshotsTest : public testing::Test {
 protected:
  PropertySnapshotsTest() { fs::create_directories(folder); }

  // Loads the state as the next start does.
  PropertyStorage load(std::size_t damaged = 0) {
    PropertyStorage store(true);
    EXPECT_EQ(PropertySnapshots(folder).Load(store).size(), damaged);
    return store;
  }

  TestFolder folder{"vorn-snapshots"};
};

}  // namespace

TEST_F(PropertySnapshotsTest, keepTheWholeState) {
  auto state = makeFullState();
  PropertySnapshots snapshots(folder);
  snapshots.ForceSaving(*state);
  snapshots.Step(*state, 0, now);
  EXPECT_EQ(state->UserProp->LastUpdated, now);

  PropertyStorage loaded = load();
  // The server owns these three, so they have no file.
  loaded.MailList = state->MailList;
  loaded.RaidRankingList = state->RaidRankingList;
  loaded.LotteryTicketProp = state->LotteryTicketProp;
  EXPECT_EQ(difference(*state, loaded), "");
  EXPECT_FALSE(fs::exists(folder / "d17"));

  snapshots.DeleteAllProperty();
  EXPECT_TRUE(fs::is_empty(folder));
  EXPECT_EQ(load().UserNo(), 0);
}

// The file is a save of the first version, with two records in each part. Never renew it: if it can't be
// read, the saves of all players can't be read either. See docs/saving.md.
TEST_F(PropertySnapshotsTest, readWhatTheFirstVersionHasSaved) {
  const std::string packed = readFile("tests/net/first-save").value();
  std::string_view save = packed;
  writeFile(folder / "d.latest", unpackStream(save).value());
  PropertyStorage store(true);
  for (PropertySyncType part : PropertySnapshots(folder).Load(store))
    ADD_FAILURE() << "the members of a saved record have changed: " << nameOf(part);
  EXPECT_EQ(store.UserNo(), 1001);
}

TEST_F(PropertySnapshotsTest, saveWhatChangedEveryThreeSeconds) {
  PropertyStorage state(true);
  PropertySnapshots snapshots(folder);
  snapshots.Step(state, 10, now);  // nobody has logged in yet
  state.UserProp->UserNo = 1001;
  state.AddPet(std::make_shared<PetProperty>(PetProperty{.DataId = 2}));
  snapshots.Step(state, 2.9, now);
  EXPECT_TRUE(fs::is_empty(folder));
  snapshots.Step(state, 4.6, now);  // 7.5 seconds in all: it saves now and in the next frame
  EXPECT_TRUE(fs::exists(folder / "d1") && fs::exists(folder / "d22"));
  EXPECT_TRUE(snapshots.DataChanged(USER) && snapshots.DataChanged(PET));
  EXPECT_FALSE(state.DataChanged(PET) || snapshots.DataChanged(ITEM));

  snapshots.ResetDataChanged(PET);
  state.UpdatePet(2, 7);
  state.SetAllDataChanged();
  snapshots.Step(state, 0, now);
  EXPECT_EQ(load().GetPet(2)->Level, 7);
  EXPECT_TRUE(snapshots.DataChanged(PET) && snapshots.DataChanged(ITEM) &&
              snapshots.DataChanged(TREASURE_PLATE));
  EXPECT_FALSE(snapshots.FileExists(ITEM));  // no item was ever saved
}

TEST_F(PropertySnapshotsTest, forgetWhatIsGone) {
  auto state = makeFullState();
  PropertySnapshots snapshots(folder);
  snapshots.ForceSaving(*state);
  snapshots.Step(*state, 0, now);
  for (const auto& jewel : state->GetAllJewel()) state->RemoveJewel(jewel->InstanceId);
  snapshots.Step(*state, 3, now);
  EXPECT_TRUE(load().JewelList.empty());
}

TEST_F(PropertySnapshotsTest, aDamagedFileCostsNoOther) {
  auto state = makeFullState();
  PropertySnapshots snapshots(folder);
  snapshots.ForceSaving(*state);
  snapshots.Step(*state, 0, now);
  std::string pets = *readFile(folder / "d22");
  fs::copy_file(folder / "d23", folder / "d22", fs::copy_options::overwrite_existing);  // rings, not pets
  writeFile(folder / "d7", readFile(folder / "d7")->substr(0, 5000));
  writeFile(folder / "d36", "");
  fs::remove(folder / "d1");

  PropertyStorage loaded = load(3);
  EXPECT_TRUE(loaded.PetList.empty() && loaded.AchievementList.empty() && loaded.JewelList.empty());
  EXPECT_EQ(difference(loaded.EquipmentList, state->EquipmentList), "");
  EXPECT_EQ(loaded.UserNo(), state->UserNo());
}

TEST_F(PropertySnapshotsTest, aFullDiskOnlyDelaysThem) {
  PropertyStorage state(true);
  state.UserProp->UserNo = 1001;
  PropertySnapshots snapshots(folder);
  snapshots.Step(state, 3, now);
  state.AddPet(std::make_shared<PetProperty>(PetProperty{.DataId = 2}));

  rlimit before;
  getrlimit(RLIMIT_FSIZE, &before);
  rlimit full{100, before.rlim_max};
  auto handler = std::signal(SIGXFSZ, SIG_IGN);
  setrlimit(RLIMIT_FSIZE, &full);
  int warnings = 0;
  LogCapture log([&](LogLevel, std::string_view) { ++warnings; });
  snapshots.Step(state, 3, now.addSeconds(3));
  setrlimit(RLIMIT_FSIZE, &before);
  std::signal(SIGXFSZ, handler);
  EXPECT_EQ(warnings, 1);
  EXPECT_EQ(load().UserProp->LastUpdated, now);
  EXPECT_TRUE(load().PetList.empty());

  snapshots.Step(state, 3, now.addSeconds(6));
  EXPECT_TRUE(load().GetPet(2));
}

TEST_F(PropertySnapshotsTest, whatCantGetToItsPlaceIsReadAllTheSame) {
  PropertyStorage state(true);
  state.UserProp->UserNo = 1001;
  state.AddPet(std::make_shared<PetProperty>(PetProperty{.DataId = 2}));
  fs::create_directories(folder / "d22" / "in its way");
  PropertySnapshots(folder).Save(state, now);
  EXPECT_TRUE(load().GetPet(2));
  fs::remove_all(folder / "d22");
  EXPECT_TRUE(load().GetPet(2));
  EXPECT_TRUE(fs::is_regular_file(folder / "d22"));
}

TEST_F(PropertySnapshotsTest, aDamagedSaveLeavesTheOneBefore) {
  PropertyStorage state(true);
  state.UserProp->UserNo = 1001;
  PropertySnapshots(folder).Save(state, now);
  fs::rename(folder / "d1", folder / "kept");
  fs::create_directories(folder / "d1" / "in its way");
  state.AddPet(std::make_shared<PetProperty>(PetProperty{.DataId = 2}));
  PropertySnapshots(folder).Save(state, now.addSeconds(3));

  fs::remove_all(folder / "d1");
  fs::rename(folder / "kept", folder / "d1");
  fs::resize_file(folder / "d.latest", fs::file_size(folder / "d.latest") - 1);
  EXPECT_EQ(load().UserProp->LastUpdated, now);
  EXPECT_TRUE(load().PetList.empty());
}

TEST_F(PropertySnapshotsTest, aCrashLeavesAWholeSave) {
  int32 last = 0;
  for (int round = 0; round < 12; ++round) {
    int progress[2];
    ASSERT_EQ(pipe(progress), 0);
    pid_t child = fork();
    if (child == 0) {
      PropertyStorage state(true);
      PropertySnapshots snapshots(folder);
      state.UserProp->UserNo = 1001;
      state.AddRing(std::make_shared<RingProperty>(RingProperty{.DataId = 1}));
      state.AddDungeon(std::make_shared<DungeonProperty>(DungeonProperty{.DataId = 1}));
      for (int32 count = last + 1;; ++count) {
        state.UpdateMaxStage(count);
        state.UpdateRing(1, count, true);
        state.UpdateDungeon(1, static_cast<int16>(count));
        snapshots.Step(state, 3, now);
        if (write(progress[1], "", 1) < 0) _exit(1);
      }
    }
    char saved;
    EXPECT_EQ(read(progress[0], &saved, 1), 1);
    std::this_thread::sleep_for(std::chrono::milliseconds(2 * round));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    close(progress[0]);
    close(progress[1]);

    PropertyStorage loaded = load();
    int32 count = loaded.UserProp->MaxStageNo;
    EXPECT_GT(count, last);
    EXPECT_EQ(loaded.GetRing(1)->Count, count);
    EXPECT_EQ(loaded.GetDungeon(1)->ClearStage, count);
    last = count;
  }
}

TEST_F(PropertySnapshotsTest, finishTheFolderOfAnOlderVersion) {
  PropertyStorage state(true);
  state.UserProp->UserNo = 1001;
  state.UpdateMaxStage(6);
  PropertySnapshots(folder).Save(state, now);
  const fs::path broken = folder / "d.saved";
  for (auto [stage, secondsLater, expected] : {std::tuple(7, 1, 7), {8, -1, 7}}) {
    state.UpdateMaxStage(stage);
    PropertySnapshots(broken).Save(state, now);
    fs::last_write_time(broken, fs::last_write_time(folder / "d1") + std::chrono::seconds(secondsLater));
    EXPECT_EQ(load().UserProp->MaxStageNo, expected);
    EXPECT_FALSE(fs::exists(broken));
  }
}

TEST_F(PropertySnapshotsTest, canLeaveTheFilesToAThread) {
  auto state = makeFullState();
  {
    Worker worker;
    PropertySnapshots snapshots(folder, [&](auto job) { worker.run(std::move(job)); });
    snapshots.ForceSaving(*state);
    snapshots.Step(*state, 0, now);
    state->UpdateMaxStage(5000);
    snapshots.Step(*state, 3, now);
  }
  EXPECT_EQ(load().UserProp->MaxStageNo, 5000);
}
