#include <gtest/gtest.h>

#include <filesystem>

#include "base/Files.h"
#include "records/Debug.h"
#include "records/PropertyStorage.h"

namespace fs = std::filesystem;

// A refused record is logged only while the log is on, into files in the current folder.
TEST(Debug, speaksOnlyWhenSwitchedOn) {
  fs::path before = fs::current_path();
  std::string name = (fs::temp_directory_path() / "debugXXXXXX").string();
  fs::path folder = mkdtemp(name.data());
  fs::current_path(folder);

  PropertyStorage store(true);
  auto equipment = std::make_shared<EquipmentProperty>(EquipmentProperty{
      .UserNo = 7, .Type = EquipmentType::RING, .CreatureType = CreatureType::KNIGHT, .DataId = 14});
  store.AddEquipment(equipment);
  store.AddEquipment(equipment);
  EXPECT_TRUE(fs::is_empty(folder));

  Debug::writeConsole = false;
  Debug::logEnable = true;
  store.AddEquipment(equipment);
  store.UpdateItem(ItemType::GROCERY, 5, -3, false);
  Debug::Log("the last line", false);
  Debug::Save();
  Debug::logEnable = false;
  fs::current_path(before);

  std::string errors;
  for (const auto& file : fs::directory_iterator(folder / "error_log")) errors += *readFile(file.path());
  EXPECT_EQ(errors,
            "already exists, userNo:7, type:RING, creatureType:KNIGHT, dataId:14\n"
            "no item, userNo:0, itemType:GROCERY, itemId:5, value:-3\n");
  std::string lines;
  for (const auto& file : fs::recursive_directory_iterator(folder / "log"))
    lines += readFile(file.path()).value_or("");
  EXPECT_NE(lines.find("LOG the last line"), lines.npos) << lines;
  EXPECT_EQ(std::ranges::count(lines, '\n'), 3) << "each line once:\n" << lines;
  fs::remove_all(folder);
}
