#include <sqlite3.h>

#include "Client.h"
#include "records/messages/Account.h"
#include "server/Database.h"
#include "support/Waiting.h"

using DamageTest = ServerTest;

namespace {

// A change of the database that damages it, and what the server says about it at its next start.
struct Damage {
  Sql change;
  const char* said;
  bool hasCopy = true, staysInGuild = true;
};
constexpr Damage damages[] = {
    {"UPDATE account SET key = 'x' || no", "the key of account 1 is damaged"},
    {"DELETE FROM account", "the key of account 1 is damaged", false},
    {"UPDATE account SET no = no + 5000", "the key of account 1 is damaged", false},
    {"UPDATE spare_key SET key = 'x', account = 7", ""},
    {"UPDATE part SET content = 'x' WHERE name = 'UserProp'", "account 1 is damaged: it goes back"},
    {"UPDATE part SET name = 'x' WHERE name = 'UserProp'", "account 1 is damaged: it goes back"},
    {"UPDATE part SET name = 'x' WHERE name = 'UserProp'", "account 1 is damaged, and isn't in the copy",
     false},
    {"DELETE FROM part WHERE name = 'PetList'", "account 1 is damaged: it goes back"},
    {"UPDATE part SET content = 'x'", "account 1 is damaged, and isn't in the copy. It has lost: UserProp",
     false},
    {"DELETE FROM part", "account 1 is damaged, and isn't in the copy", false},
    {"UPDATE guild SET content = 'x'", "guild 1 is damaged: it goes back"},
    {"DELETE FROM guild", "guild 1 is damaged: it goes back"},
    {"UPDATE guild SET content = 'x'", "guild 1 is damaged: it is lost", false, false},
    {"UPDATE guild_member SET content = 'x'", "guild member 1 is damaged: it goes back"},
    {"UPDATE guild_member SET content = 'x'", "guild member 1 is damaged: it is lost", false, false},
    // Changes a byte of the guild's number, which follows the account's.
    {"UPDATE guild_member SET content = CAST(substr(content, 1, instr(content, x'01000000000000000100') + 8)"
     " || x'04' || substr(content, instr(content, x'01000000000000000100') + 10) AS BLOB) WHERE account = 1",
     "guild member 1 is damaged: it goes back"},
    {"DELETE FROM guild_member", "guild member 1 is damaged: it goes back"},
    {"DELETE FROM guild_member", "guild member 1 is damaged: it is lost", false, false},
    {"REPLACE INTO world_boss VALUES (1, 'x')", "the state of the world boss is lost"},
    {"UPDATE prize SET no = no + 5", ""},
    {"REPLACE INTO guild_paper VALUES (1, 'GameStruct.GuildBuffNotifyPacket', 'x')",
     "the GameStruct.GuildBuffNotifyPacket of guild 1 is lost"},
    {"DELETE FROM number", "the number of \"founded\" is lost"},
};

}  // namespace

TEST_F(DamageTest, shutsNobodyOut) {
  const std::string key = keyOf("max");
  const int64 guild = Player(port(), key).state.UserProp->GuildNo;
  ASSERT_GT(guild, 0);
  server.reset();
  const std::filesystem::path file = settings().data / "server.db", copy = file.string() + ".copy";
  const std::string sound = readFile(file, SIZE_MAX).value();

  for (const Damage& damage : damages) {
    SCOPED_TRACE(damage.change.text);
    writeFile(file, sound);
    Database(file).run(damage.change);
    writeFile(copy, sound);
    if (!damage.hasCopy) std::filesystem::remove(copy);
    // The second start finds nothing damaged any more, in the file or in its new copy.
    for (const bool isRepaired : {false, true}) {
      std::string said;
      {
        const LogCapture capture([&](LogLevel, std::string_view line) { said.append(line) += '\n'; });
        start();
        EXPECT_EQ(Player(port(), key).state.UserProp->GuildNo, damage.staysInGuild ? guild : 0);
        EXPECT_GT(Player(port(), newKey()).no(), 101) << "the numbers of others";
        server.reset();
      }
      EXPECT_TRUE(isRepaired || said.find(damage.said) != said.npos) << said;
      EXPECT_TRUE(!isRepaired || said.empty()) << said;
    }
  }
}

// The rows alone don't show that these changes are damage: the server makes such changes, too.
TEST_F(DamageTest, undoesWhatHasChangedWhileTheServerWasOff) {
  struct Case {
    const char *table, *change;
    Sql result;
  };
  const std::string key = keyOf("max");
  server.reset();
  const std::filesystem::path file = settings().data / "server.db", copy = file.string() + ".copy";
  const std::string sound = readFile(file, SIZE_MAX).value();
  auto resultOf = [&](Sql query) {
    double result = 0;
    Database(file).each(query, [&](double value) { result = value; });
    return result;
  };
  for (const auto& [table, change, result] : {
           Case{"tower", "DELETE FROM tower WHERE account > 50", "SELECT count(*) FROM tower"},
           {"coupon", "UPDATE coupon SET value = 1e9", "SELECT total(value) FROM coupon"},
           {"prize", "UPDATE prize SET no = no + 5", "SELECT total(no) FROM prize"},
           {"lottery_winner", "INSERT INTO lottery_winner VALUES ('x')",
            "SELECT count(*) FROM lottery_winner"},
       })
    for (const bool hasCopy : {true, false}) {
      SCOPED_TRACE(change);
      writeFile(file, sound);
      const double before = resultOf(result);  // renews the copy, too
      if (!hasCopy) std::filesystem::remove(copy);
      sqlite3* database = nullptr;
      sqlite3_open(file.c_str(), &database);
      ASSERT_EQ(sqlite3_exec(database, change, nullptr, nullptr, nullptr), SQLITE_OK);
      sqlite3_close(database);

      std::string said;
      const LogCapture capture([&](LogLevel, std::string_view line) { said.append(line) += '\n'; });
      start();
      EXPECT_GT(Player(port(), key).no(), 0);
      server.reset();
      EXPECT_NE(said.find(fmt::format("the table \"{}\" has changed", table)), said.npos) << said;
      EXPECT_EQ(resultOf(result) == before, hasCopy);
      said.clear();
      start();
      server.reset();
      EXPECT_EQ(said, "");
    }
}

// An earlier version doesn't know the checksums, so they are still there if it was killed.
TEST_F(DamageTest, keepsWhatAnEarlierVersionHasStoredSinceALogin) {
  server.reset();
  const std::filesystem::path file = settings().data / "server.db";
  sqlite3* earlier = nullptr;
  sqlite3_open(file.c_str(), &earlier);
  ASSERT_EQ(sqlite3_exec(earlier, "REPLACE INTO account SELECT * FROM account; UPDATE coupon SET value = 5",
                         nullptr, nullptr, nullptr),
            SQLITE_OK);
  sqlite3_close(earlier);
  start();
  server.reset();
  double value = 0;
  Database(file).each("SELECT max(value) FROM coupon", [&](double found) { value = found; });
  EXPECT_EQ(value, 5);
}

TEST_F(DamageTest, aPlayerWithADamagedKeyMayComeLater) {
  const std::string key = newKey();
  { const Player player(port(), key); }
  server.reset();
  const std::filesystem::path file = settings().data / "server.db";
  const std::string sound = readFile(file, SIZE_MAX).value();
  Database(file).run("UPDATE account SET key = 'x' || no");
  writeFile(file.string() + ".copy", sound);
  for (int starts = 0; starts < 3; ++starts) start();
  EXPECT_GT(Player(port(), key).no(), 0);
}

// Bought goods are nowhere else while they wait in the mailbox, and must not come back once they are claimed.
TEST_F(DamageTest, theCopyHasAMailSoonAndItsClaim) {
  auto isCopied = [&](const char* row) {
    return eventually([&] {
      sqlite3* copy = nullptr;
      int rows = 0;
      auto count = [](void* found, int, char**, char**) { return ++*static_cast<int*>(found), 0; };
      sqlite3_open_v2((settings().data / "server.db.copy").c_str(), &copy, SQLITE_OPEN_READONLY, nullptr);
      sqlite3_exec(copy, row, count, &rows, nullptr);
      sqlite3_close(copy);
      return rows == 1;
    });
  };
  const DateTime now = clock.localTime();
  Player player(port(), keyOf("new"));
  const auto bought = player.ask<InsertMailSuccessRes>(InsertMailReq{std::make_shared<MailProperty>(
      MailProperty{.Title = "Bought", .Value = 1, .ReceiveTime = now, .ExpiredTime = now.addDays(7)})});
  EXPECT_TRUE(isCopied("SELECT * FROM mail_posted"));
  player.ask<ReceiveMailItemSuccessRes>(ReceiveMailItemReq{{bought.MailProp}});
  EXPECT_TRUE(isCopied("SELECT * FROM mail_released"));
  start();
  Player(port(), keyOf("new")).ask(InstantCouponUseReqPacket{"WELCOME"});  // the server writes this mail
  EXPECT_TRUE(isCopied("SELECT * FROM coupon_use"));
}

// If a record has other members than before, no state can be read. The version before still could.
TEST_F(DamageTest, keepsTheFileBeforeRowsAreReplaced) {
  server.reset();
  const std::filesystem::path file = settings().data / "server.db", kept = file.string() + ".damaged";
  Database(file).run("UPDATE part SET content = 'x'");
  std::filesystem::remove(file.string() + ".copy");
  start();
  server.reset();
  int64 unread = 0;
  Database(kept).each("SELECT count(*) FROM part WHERE length(content) = 1",
                      [&](int64 count) { unread = count; });
  EXPECT_GT(unread, 100);
}

// A dump writes text only up to its first zero byte. Earlier versions stored all values as text.
TEST_F(DamageTest, aDumpIsComplete) {
  server.reset();
  const std::filesystem::path file = settings().data / "server.db";
  Database(file).run("UPDATE part SET content = CAST(content AS TEXT) WHERE name = 'PetList'");
  start();
  { const Player player(port(), keyOf("max")); }
  server.reset();
  int64 cut = -1;
  Database(file).each(
      "SELECT count(*) FROM (SELECT content FROM part UNION ALL SELECT content FROM guild"
      " UNION ALL SELECT content FROM guild_member UNION ALL SELECT content FROM guild_paper"
      " UNION ALL SELECT content FROM world_boss) WHERE typeof(content) != 'blob'",
      [&](int64 count) { cut = count; });
  EXPECT_EQ(cut, 0);
}
