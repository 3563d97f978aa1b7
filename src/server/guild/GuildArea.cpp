#include "base/Format.h"
#include "base/PlainText.h"
#include "records/messages/GuildActions.h"
#include "server/Areas.h"
#include "server/Mail.h"
#include "server/guild/Guilds.h"
#include "tables/DataText.h"

using enum PACKET_RESULT;
using namespace GuildRules;

// Lets players found, join and run guilds. The client takes the diamonds that this costs.
class GuildArea : public Area {
 public:
  explicit GuildArea(World& world) : world_(world) {
    for (Sql table : std::initializer_list<Sql>{
             "CREATE TABLE IF NOT EXISTS guild_proposal"
             " (kind INTEGER, guild INTEGER, account INTEGER, made INTEGER,"
             " PRIMARY KEY (kind, guild, account))",
             "CREATE TABLE IF NOT EXISTS guild_paper"
             " (guild INTEGER, name TEXT, content BLOB, PRIMARY KEY (guild, name))",
             "CREATE TABLE IF NOT EXISTS guild_leaver (account INTEGER PRIMARY KEY, may_join INTEGER)",
         })
      world.database.run(table);
    // An earlier version let players wait until dates that a wrong clock had shown.
    world.database.run("DELETE FROM guild_leaver WHERE may_join > ?",
                       world.now().addHours(hoursBetweenGuilds).ticks());
    // Members can be missing if the database was damaged.
    for (auto next = world.guilds.begin(); next != world.guilds.end();) findLeader(world, (next++)->second);

    Requests& requests = world.requests;
    requests.add(this, &GuildArea::create);
    requests.add(this, &GuildArea::join);
    requests.add(this, &GuildArea::accept);
    requests.add(this, &GuildArea::refuse);
    requests.add(this, &GuildArea::inviteByName);
    requests.add(this, &GuildArea::decline);
    requests.add(this, &GuildArea::leave);
    requests.add(this, &GuildArea::disband);
    requests.add(this, &GuildArea::banish);
    requests.add(this, &GuildArea::changeGrade);
    requests.add(this, &GuildArea::changeInfo);
    requests.add(this, &GuildArea::changeNotice);
    requests.add(this, &GuildArea::checkIn);
    requests.add(this, &GuildArea::buyBuff);
    requests.add(this, &GuildArea::buyGoods);
    entering_ = world.entering.subscribe([this](Account& player) { welcome(player); });
    returning_ = world.returning.subscribe([this](Account& player) { catchUp(player); });
    looksNew_ = world.looksNew.subscribe([this](Account& player) {
      if (world_.guildOf(player)) publish(world_, seatOf(world_, player));
    });
    vanishing_ = world.vanishing.subscribe([this](Account& player) { forget(player); });
  }

 private:
  static constexpr double hoursBetweenGuilds = 1;  // for a player who has left a guild
  static constexpr std::size_t mostApplications = 10;

  void welcome(Account& player) {
    if (world_.guildOf(player)) tellEverything(world_, seatOf(world_, player));
    tellProposals(world_, player);
  }

  // The guild may have banished the player while the connection was broken, so the client is told again.
  void catchUp(Account& player) {
    welcome(player);
    if (!world_.guildOf(player) && mayJoinFrom(player))
      player.session->send(PROTOCOL::BANISH_GUILD_MEMBER_NOTIFY);
  }

  void forget(Account& player) {
    for (const Proposal& application : proposals(world_, Proposal::Application, anybody, player.no()))
      if (const ServerGuild* guild = findGuild(world_, application.guildNo))
        closeApplication(world_, *guild, player.no(), false);
    world_.database.run("DELETE FROM guild_proposal WHERE account = ?", player.no());
    world_.database.run("DELETE FROM guild_leaver WHERE account = ?", player.no());
    if (world_.guildOf(player)) dismiss(world_, player);
  }

  // Checks

  // Returns the time from which the player may join a guild, or nothing if the player has never left or lost
  // one.
  std::optional<DateTime> mayJoinFrom(const Account& player) {
    std::optional<DateTime> from;
    world_.database.each(
        "SELECT may_join FROM guild_leaver WHERE account = ?", [&](int64 ticks) { from = DateTime(ticks); },
        player.no());
    return from;
  }

  void checkFree(const Account& player, PACKET_RESULT member, PACKET_RESULT tooSoon) {
    if (world_.guildOf(player)) throw Refusal{member};
    if (const auto from = mayJoinFrom(player); from && world_.now() < *from) throw Refusal{tooSoon};
  }

  bool has(Proposal::Kind kind, const ServerGuild& guild, int64 userNo) {
    return userNo != anybody && !proposals(world_, kind, guild.record->GuildNo, userNo).empty();
  }

  Text checkedText(const Text& typed, int64 longest, PACKET_RESULT invalid) {
    std::string text = plainText(typed, longest);
    if (utf16Length(typed) > longest || world_.tables().IsInsultText(text)) throw Refusal{invalid};
    return text;
  }

  Text checkedName(const Text& typed, int64 guildNo, PACKET_RESULT invalid, PACKET_RESULT taken) {
    Text name = checkedText(typed, longestName, invalid);
    if (utf16Length(name) < shortestName) throw Refusal{invalid};
    const ServerGuild* owner = findGuild(world_, name.str());
    if (owner && owner->record->GuildNo != guildNo) throw Refusal{taken};
    return name;
  }

  void takeChoices(GuildProperty& guild, const auto& request) {
    const bool known = world_.tables().GetGuildEmblemData(request.EmblemId) &&
                       request.OpenType <= static_cast<uint8>(GuildOpenType::OPEN_PRIVATE) &&
                       request.JoinType <= static_cast<uint8>(GuildJoinType::JOIN_PERMISSION);
    if (!known) throw Refusal{INVALID_PARAMETER};
    guild.EmblemId = request.EmblemId;
    guild.OpenType = request.OpenType;
    guild.JoinType = request.JoinType;
  }

  Seat otherMemberOf(const Seat& seat, int64 userNo, PACKET_RESULT stranger) {
    Account* account = world_.find(userNo);
    if (!account || !seat.guild.members.contains(userNo)) throw Refusal{stranger};
    return seatOf(world_, *account, stranger);
  }

  // Returns the player who has applied. If the application has ended meanwhile, refuses the request and tells
  // the officer's client to delete it.
  Account& applicantOf(const ServerGuild& guild, int64 userNo, Account& officer, PACKET_RESULT gone) {
    Account* applicant = world_.find(userNo);
    if (applicant && has(Proposal::Application, guild, userNo)) return *applicant;
    officer.session->send(RefuseGuildAdmissionNotifyPacket{userNo});
    throw Refusal{gone};
  }

  // Joining

  CreateGuildResPacket create(Account& player, const CreateGuildReqPacket& request) {
    checkFree(player, CREATE_GUILD_FAIL_GUILD_ALREADY_JOINED, CREATE_GUILD_FAIL_REJOINED_TIME_LIMIT);
    GuildProperty record{.LeaderUserNo = player.no(), .Notice = "", .Created = world_.now()};
    record.GuildName = checkedName(request.GuildName, record.GuildNo, CREATE_GUILD_FAIL_INVALID_GUILD_NAME,
                                   CREATE_GUILD_FAIL_DUPLICATED_GUILD_NAME);
    record.Introduction =
        checkedText(request.Introduction, longestIntroduction, CREATE_GUILD_FAIL_INVALID_NOTICE);
    takeChoices(record, request);

    ServerGuild& guild = foundGuild(world_, record);
    afterReply(player, [this, &guild, &player] { admit(world_, guild, player, GuildMemberGrade::LEADER); });
    return {guild.record};
  }

  ApplyGuildResPacket join(Account& player, const ApplyGuildReqPacket& request) {
    checkFree(player, APPLY_GUILD_FAIL_GUILD_ALREADY_JOINED, APPLY_GUILD_FAIL_REJOINED_TIME_LIMIT);
    ServerGuild* guild = findGuild(world_, request.GuildNo);
    if (!guild) throw Refusal{GET_GUILD_MEMBER_FAIL_NO_GUILD};
    const bool invited = has(Proposal::Invitation, *guild, player.no());
    if (request.HasInvitation && !invited) throw Refusal{APPLY_GUILD_FAIL_NO_INVITED_USER};
    if (isFull(world_, *guild)) throw Refusal{APPLY_GUILD_FAIL_GUILD_MEMBER_FULL};
    if (invited || guild->record->JoinType == static_cast<uint8>(GuildJoinType::JOIN_FREE)) {
      afterReply(player, [this, guild, &player] { admit(world_, *guild, player); });
      return {request.GuildNo, Joins};
    }

    if (has(Proposal::Application, *guild, player.no()))
      throw Refusal{APPLY_GUILD_FAIL_ALREADY_IN_WAITING_LIST};
    if (proposals(world_, Proposal::Application, anybody, player.no()).size() >= mostApplications)
      throw Refusal{APPLY_GUILD_FAIL_APPLYING_COUNT_EXCEEDED};
    apply(world_, *guild, player);
    return {request.GuildNo, Waits};
  }

  AcceptGuildAdmissionResPacket accept(Account& player, const AcceptGuildAdmissionReqPacket& request) {
    ServerGuild& guild = officersSeat(world_, player, ACCEPT_GUILD_ADMISSION_FAIL_NOT_GUILD_MEMBER,
                                      ACCEPT_GUILD_ADMISSION_FAIL_NO_AUTHORITY)
                             .guild;
    Account& applicant =
        applicantOf(guild, request.UserNo, player, ACCEPT_GUILD_ADMISSION_FAIL_NOT_IN_WAITING_LIST);
    if (isFull(world_, guild)) throw Refusal{ACCEPT_GUILD_ADMISSION_FAIL_GUILD_MEMBER_FULL};
    closeApplication(world_, guild, request.UserNo, true, &player);
    afterReply(player, [this, &guild, &applicant] { admit(world_, guild, applicant); });
    return {request.UserNo};
  }

  RefuseGuildAdmissionResPacket refuse(Account& player, const RefuseGuildAdmissionReqPacket& request) {
    const Seat seat = officersSeat(world_, player, REFUSE_GUILD_ADMISSION_FAIL_NO_AUTHORITY,
                                   REFUSE_GUILD_ADMISSION_FAIL_NO_AUTHORITY);
    applicantOf(seat.guild, request.UserNo, player, REFUSE_GUILD_ADMISSION_FAIL_NOT_IN_WAITING_LIST);
    closeApplication(world_, seat.guild, request.UserNo, false, &player);
    return {request.UserNo};
  }

  void inviteByName(Account& player, const InviteGuildReqPacket& request) {
    const Seat seat =
        officersSeat(world_, player, INVITE_GUILD_FAIL_NOT_GUILD_MEMBER, INVITE_GUILD_FAIL_NO_AUTHORITY);
    Account* guest = world_.findName(plainText(request.UserName, longestName));
    if (!guest) throw Refusal{INVITE_GUILD_FAIL_INVALID_USER_NAME};
    if (world_.guildOf(*guest)) throw Refusal{INVITE_GUILD_FAIL_GUILD_ALREADY_JOINED};
    if (isFull(world_, seat.guild)) throw Refusal{INVITE_GUILD_FAIL_GUILD_MEMBER_FULL};
    if (has(Proposal::Application, seat.guild, guest->no()))
      throw Refusal{INVITE_GUILD_FAIL_ALREADY_IN_WAITING_LIST};
    if (has(Proposal::Invitation, seat.guild, guest->no())) throw Refusal{INVITE_GUILD_FAIL_ALREADY_INVITED};
    invite(world_, seat.guild, *guest);
  }

  // Declines an invitation. If the invitation is already gone, the answer is the same, so that the client
  // deletes it.
  RefuseGuildInvitationResPacket decline(Account& player, const RefuseGuildInvitationReqPacket& request) {
    closeInvitation(world_, request.GuildNo, player.no());
    return {request.GuildNo};
  }

  // Leaving

  void part(Account& player, double hoursToWait) {
    world_.database.run("REPLACE INTO guild_leaver VALUES (?, ?)", player.no(),
                        world_.now().addHours(hoursToWait).ticks());
    dismiss(world_, player);
  }

  void leave(Account& player, const LeaveGuildReqPacket&) {
    const Seat seat = seatOf(world_, player, LEAVE_GUILD_FAIL_NO_GUILD_MEMBER);
    if (gradeOf(seat.member) == GuildMemberGrade::LEADER) throw Refusal{LEAVE_GUILD_FAIL_NO_AUTHORITY};
    part(player, hoursBetweenGuilds);
  }

  void disband(Account& player, const DisbandGuildReqPacket&) {
    const Seat seat =
        leadersSeat(world_, player, DISBAND_GUILD_FAIL_NO_GUILD_MEMBER, DISBAND_GUILD_FAIL_NO_AUTHORITY);
    if (seat.guild.members.size() > 1) throw Refusal{DISBAND_GUILD_FAIL_GUILD_MEMBER_EXISTS};
    part(player, 0);
  }

  void banish(Account& player, const BanishGuildMemberReqPacket& request) {
    const Seat seat = leadersSeat(world_, player, BANISH_GUILD_MEMBER_FAIL_NOT_GUILD_MEMBER,
                                  BANISH_GUILD_MEMBER_FAIL_NO_AUTHORITY);
    Account& outcast = otherMemberOf(seat, request.UserNo, BANISH_GUILD_MEMBER_FAIL_NOT_GUILD_MEMBER).account;
    if (&outcast == &player) throw Refusal{BANISH_GUILD_MEMBER_FAIL_NO_AUTHORITY};
    afterReply(player, [this, &outcast] {
      part(outcast, 0);
      if (outcast.session) outcast.session->send(PROTOCOL::BANISH_GUILD_MEMBER_NOTIFY);
    });
  }

  // Running the guild

  ChangeGuildMemberGradeResPacket changeGrade(Account& player,
                                              const ChangeGuildMemberGradeReqPacket& request) {
    const Seat leader = leadersSeat(world_, player, CHANGE_GUILD_MEMBER_GRADE_FAIL_NOT_GUILD_MEMBER,
                                    CHANGE_GUILD_MEMBER_GRADE_FAIL_NO_AUTHORITY);
    const Seat target =
        otherMemberOf(leader, request.TargetUserNo, CHANGE_GUILD_MEMBER_GRADE_FAIL_TARGET_NO_GUILD_MEMBER);
    const auto grade = static_cast<GuildMemberGrade>(request.GradeToChange);
    if (grade < GuildMemberGrade::LEADER || grade > GuildMemberGrade::MEMBER)
      throw Refusal{INVALID_PARAMETER};
    if (grade == gradeOf(target.member)) throw Refusal{CHANGE_GUILD_MEMBER_GRADE_FAIL_SAME_GRADE};
    if (&target.account == &player) throw Refusal{CHANGE_GUILD_MEMBER_GRADE_FAIL_NO_AUTHORITY};
    if (grade != GuildMemberGrade::LEADER && !hasFreeSeat(world_, leader.guild, grade))
      throw Refusal{CHANGE_GUILD_MEMBER_GRADE_FAIL_CO_LEADER_EXCEEDED};
    afterReply(player, [=, this] { appoint(world_, target, grade); });
    return {request.GradeToChange};
  }

  void changeInfo(Account& player, const UpdateGuildInfoReqPacket& request) {
    const Seat seat = leadersSeat(world_, player, UPDATE_GUILD_INFO_FAIL_NOT_GUILD_MEMBER,
                                  UPDATE_GUILD_INFO_FAIL_NO_AUTHORITY);
    GuildProperty record = *seat.guild.record;
    if (request.GuildName != record.GuildName) {
      const Text name =
          checkedName(request.GuildName, record.GuildNo, UPDATE_GUILD_INFO_FAIL_INVALID_GUILD_NAME,
                      UPDATE_GUILD_INFO_FAIL_DUPLICATED_GUILD_NAME);
      if (name != record.GuildName) {  // the leader may only have typed a space after the old name
        if (!mayRename(record, world_.now()))
          throw Refusal{UPDATE_GUILD_INFO_FAIL_GUILD_NAME_CHANGE_TIME_LIMIT};
        record.GuildName = name;
        record.NameChanged = world_.now();
      }
    }
    record.Introduction =
        checkedText(request.Introduction, longestIntroduction, UPDATE_GUILD_INFO_FAIL_INVALID_NOTICE);
    takeChoices(record, request);
    *seat.guild.record = record;
    afterReply(player, [=, this] { publish(world_, seat.guild); });
  }

  ChangeGuildNoticeResPacket changeNotice(Account& player, const ChangeGuildNoticeReqPacket& request) {
    const Seat seat = officersSeat(world_, player, CHANGE_GUILD_NOTCIE_FAIL_NOT_GUILD_MEMBER,
                                   CHANGE_GUILD_NOTCIE_FAIL_NO_AUTHORITY);
    seat.guild.record->Notice =
        checkedText(request.Notice, longestNotice, CHANGE_GUILD_NOTCIE_FAIL_INVALID_NOTICE);
    afterReply(player, [=, this] { publish(world_, seat.guild); });
    return {seat.guild.record->Notice};
  }

  // Points

  void checkIn(Account& player, const UpdateGuildAttendanceReqPacket&) {
    const Seat seat = seatOf(world_, player, UPDATE_GUILD_ATTENDANCE_FAIL_NOT_GUILD_MEMBER);
    if (hasAttended(world_, seat)) throw Refusal{ALREADY_PROCESSED};
    afterReply(player, [=, this] { attend(world_, seat, world_.now()); });
  }

  void buyBuff(Account& player, const PurchaseGuildBuffReqPacket& request) {
    const Seat seat = seatOf(world_, player, PURCHASE_GUILD_BUFF_FAIL_NOT_GUILD_MEMBER);
    const GuildBuffData* buff = world_.tables().GetGuildBuffData(request.DataId);
    if (!buff) throw Refusal{INVALID_PARAMETER};
    const bool fromFunds = request.UseGuildPoint;
    if (fromFunds && !maySpendFunds(seat.member)) throw Refusal{BUY_GUILD_SHOP_ITEM_FAIL_NO_AUTHORITY};
    if (fromFunds && seat.guild.record->GuildFunds < buff->GuildPointCost)
      throw Refusal{PURCHASE_GUILD_BUFF_FAIL_NOT_ENOUGHT_ITEM};
    afterReply(player, [=, this] { startBuff(world_, seat, *buff, fromFunds); });
  }

  void buyGoods(Account& player, const BuyGuildShopItemReqPacket& request) {
    const Seat seat = seatOf(world_, player, BUY_GUILD_SHOP_ITEM_FAIL_NOT_GUILD_MEMBER);
    const GuildShopData* goods = world_.tables().GetGuildShopData(request.DataId);
    if (!goods) throw Refusal{INVALID_PARAMETER};
    if (seat.guild.record->GuildLevel < goods->GuildLevel)
      throw Refusal{BUY_GUILD_SHOP_ITEM_FAIL_NO_AUTHORITY};
    if (seat.member.GuildFunds < goods->Contribution)
      throw Refusal{BUY_GUILD_SHOP_ITEM_FAIL_NOT_ENOUGHT_ITEM};
    afterReply(player, [=, this] { sell(seat, *goods); });
  }

  void sell(const Seat& buyer, const GuildShopData& goods) {
    buyer.member.GuildFunds -= goods.Contribution;
    publish(world_, buyer);
    mailAnswer(world_, buyer.account, PROTOCOL::BUY_GUILD_SHOP_ITEM_REQ, "TEXT_GUILD_SHOP", goods.Reward);
    bookExpense(world_, buyer, firstShopEntry + goods.Id, goods.Contribution);
  }

  World& world_;
  Subscription entering_, returning_, looksNew_, vanishing_;
};

NewArea makeGuildArea(World& world) { return std::make_unique<GuildArea>(world); }
