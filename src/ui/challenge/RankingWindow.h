// A window with a ranking from the server. It opens when the ranking has arrived:
//
//   askForRanking("TowerRankingPopup", floor);
//
// A window ignores answers that it hasn't requested, and answers that arrive after it was closed.
#pragma once

#include <string>
#include <vector>

#include "app/PopupManager.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "widgets/RankerWidget.h"
#include "widgets/RankingList.h"

// Requests a ranking for the window `popup`. `subject` is the number of the raid or of the tower's floor. For
// RankingPopup, it can be `ofGuilds`.
inline constexpr int32 ofGuilds = 1;
void askForRanking(const std::string& popup, int32 subject = 0);

class RankingWindow : public StackPopup {
 public:
  virtual void request(int32 subject) = 0;
  bool isWaiting() const { return unanswered_ > 0; }

 protected:
  PARTS((RankingList, list), (Label, myRankText), (Label, myScore))

  template <class Request>
  void ask(const Request& question) {
    ++unanswered_;
    send(question, [window = Weak<RankingWindow>(this)] {
      if (window) window->takeAnswer();
    });
  }

  // Opens the window when the answer arrives. If there is no list, the player sees a message, and the window
  // only opens with `openEmpty`.
  template <class Reply, class Show>
  void onAnswer(Show show, bool openEmpty = false) {
    listen(reply<Reply>(), [this, show, openEmpty](const Reply& answer) {
      if (!takeAnswer()) return;
      if (answer.Ranking.absent()) toast("TEXT_RANKING_REFRESH_SOON");
      if (answer.Ranking.absent() && !openEmpty) return;
      PopupManager::Instance->ShowPopup<RankingWindow>(node().name);
      callWith(show, answer);
    });
  }

  void showOwn(std::string_view captionAlias, std::string_view value);
  void OnDeactivated() override { unanswered_ = 0; }

  template <class Users, class Score>
  void showPlayers(const Users& users, int32 myRank, Score score) {
    std::vector<RankingLine::Entry> entries;
    for (const auto& user : users)
      entries.push_back({.name = user->UserName,
                         .score = score(*user),
                         .guild = user->GuildName,
                         .face = faceOf(*this, user->CostumeId),
                         .frame = faceFrameOf(*this, user->CostumeFrameId),
                         .flag = flagOf(*this, user->CountryCode.str()),
                         .mine = user->UserNo == player().UserNo()});
    list->show(std::move(entries));
    showOwn("TEXT_RANKING_MY_RANK", rankText(myRank));
  }

  // Shows the guilds of a ranking. Returns the rank of the player's guild, which is its position in the list,
  // or 0 if it isn't there.
  template <class Guilds, class Score>
  int32 showGuilds(const Guilds& guilds, Score score) {
    std::vector<RankingLine::Entry> entries;
    int32 myRank = 0;
    for (const auto& guild : guilds) {
      const bool mine = guild->GuildNo == account().GuildNo;
      entries.push_back({.name = guild->GuildName,
                         .score = score(*guild),
                         .face = guildMarkOf(*this, guild->EmblemId),
                         .mine = mine});
      if (mine) myRank = static_cast<int32>(entries.size());
    }
    list->show(std::move(entries));
    showOwn("TEXT_RANKING_MY_GUILD_RANK", rankText(myRank));
    return myRank;
  }

 private:
  // Counts an answer. Returns false if the window hasn't requested it.
  bool takeAnswer() { return unanswered_ > 0 && unanswered_-- > 0; }

  int unanswered_ = 0;
};

// Shows the heroes of the first three players in a ranking.
class Podium : public View {
 public:
  template <class Users>
  void show(const Users& users) {
    node().setActive(true);
    rankerList.fill(std::min(3, static_cast<int>(users.size())), [&](Place& place, int index) {
      const auto& user = *users[static_cast<std::size_t>(index)];
      std::string guild;
      if constexpr (requires { user.GuildName; }) guild = user.GuildName.str();
      place.ranker->UpdateInfo(user.UserName.str(), guild, user.PetId, user.CostumeId);
    });
  }

 private:
  ROW(Place, (RankerWidget, ranker, ""))
  ROWS((Place, rankerList))
};
