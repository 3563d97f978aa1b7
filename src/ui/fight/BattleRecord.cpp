#include "app/Amounts.h"
#include "engine/Templates.h"
#include "engine/View.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"

namespace {

std::string rateText(int64 wins, int64 losses) {
  double rate =
      wins + losses < 1 ? 0 : 100.0 * static_cast<double>(wins) / static_cast<double>(wins + losses);
  return formatText("{0:N1}%", std::clamp(rate, 0.0, 100.0));
}

// The results of the player's duels: six rows for today and six for all time. Each half first has the win
// rates and then the numbers of wins: in total, against the computer and against players.
class BattleRecord : public View {
  ROW(ItemWiget, (Label, name, "Name"), (Label, value, "Ability"))
  ROWS((ItemWiget, today), (ItemWiget, total))

  void redraw() override {
    RankingProperty record = store().RankingProp ? *store().RankingProp : RankingProperty{};
    draw(today, record.DailyWin, record.DailyLose, record.DailyMonsterWin, record.DailyMonsterLose);
    draw(total, record.Win, record.Lose, record.MonsterWin, record.MonsterLose);
  }

  static void draw(Rows<ItemWiget>& rows, int64 won, int64 lost, int64 monsterWins, int64 monsterLosses) {
    const int64 wins[] = {won, monsterWins, won - monsterWins};
    const int64 losses[] = {lost, monsterLosses, lost - monsterLosses};
    rows.fill(6, [&](ItemWiget& row, int i) {
      row.name->setAlias(formatText("TEXT_BATTLE_RECORD_{0}", i + 1));
      row.value->setText(i < 3 ? rateText(wins[i], losses[i]) : ToMoneyString(wins[i - 3]));
    });
  }
};

COMPONENT(BattleRecord)

}  // namespace
