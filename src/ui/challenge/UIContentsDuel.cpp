// The duel ranking: the player's place, and the opponents that the server offers. Each duel uses up one entry
// of the day, but only after the server has accepted it.
#include "app/HelpPopup.h"
#include "engine/Templates.h"
#include "engine/text/Markup.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/challenge/Challenges.h"
#include "records/messages/Duel.h"
#include "records/messages/LoginData.h"
#include "ui/challenge/ChallengeParts.h"
#include "widgets/RankingList.h"
#include "widgets/UICharacterWidget.h"

namespace {

constexpr int refreshSeconds = 5;

class UIContentsDuel : public View {
 public:
  void created() override {
    listen(reply<FinishDuelNotifyPacket>(), &UIContentsDuel::search);
    btnRefresh->clicked = [this] { refreshTargetList(); };
    btnHelp->clicked = [] { showHelp("duel"); };
  }

  void shown() override { search(); }

  void frame() override {
    if (btnRefresh->interactable()) return;
    refreshInterval_ -= delta();
    const int left = std::min(static_cast<int>(refreshInterval_) + 1, refreshSeconds);
    const bool ready = refreshInterval_ <= 0;
    refreshText->setText(
        ready ? GetText("TEXT_DUEL_REFRESH")
              : formatText("{0} {1}", GetText("TEXT_SKILL_COOLTIME"), GetText("TEXT_COOL_TIME", left)));
    btnRefresh->setInteractable(ready);
  }

 private:
  ROW(ItemWiget, (Label, rank, "Rank"), (Label, rating, "Rating"), (Label, userName, "UserName"),
      (Image, face), (Image, markIcon, "Mark"), (Button, challengeBtn, "Button_Challenge"))
  ROWS((ItemWiget, targetList))
  PARTS((Label, rank), (Label, challengeDesc), (Label, leftQuota), (Node, noTarget),
        (UICharacterWidget, hero), (Button, btnHelp), (Button, btnRefresh),
        (Label, refreshText, "btnRefresh/Text"))

  void redraw() override {
    challengeDesc->setText("< " + GetText("TEXT_DUEL_CHALLENGE_DESC") + " >");
    auto record = store().GetRankingProperty();
    rank->setText(GetText("TEXT_DUEL_RANK", record ? record->Rank : 0));
    const int32 costume = store().GetEquippedCostumeId(CostumeType::COSTUME);
    hero->show(MountType::NONE, HeroSkins::of(tables().GetCostumeData(CostumeType::COSTUME, costume)));
    leftQuota->setText(quotaLine(duelEntries));
    noTarget->setActive(isOpen("CONTENTS_LIMIT_FOR_DUEL") && player().DuelTargetList.empty());
    targetList.fill(player().DuelTargetList, [this](ItemWiget& row, const Ref<DuelRankingUser>& target) {
      row.rank->setText(GetText("TEXT_DUEL_RANK", target->Rank));
      row.userName->setText(literal(target->UserName));
      row.face->setSprite(faceOf(*this, target->CostumeId));
      row.rating->setText(leagueText(target->MaxStageNo));
      if (const LeagueData* league = tables().GetLeague(target->MaxStageNo))
        row.markIcon->setSprite("UI_LeagueIcon", league->IconImg);
      showUsable(*row.challengeBtn, duelEntries.left() > 0);
      row.challengeBtn->setInteractable(!isAsked<RequestDuelReqPacket>());
      row.challengeBtn->clicked = [this, user = target->UserNo] {
        onceBack([this, user] { challenge(user); });
      };
    });
  }

  // Requests a new list of opponents, because the ranking may have changed. Does nothing while this page is
  // closed or duels are locked.
  void search() {
    if (isShown() && isOpen("CONTENTS_LIMIT_FOR_DUEL")) send(SearchDuelTargetReqPacket());
  }

  void refreshTargetList() {
    search();
    refreshInterval_ = refreshSeconds;
    btnRefresh->setInteractable(false);
  }

  void challenge(int64 userNo) {
    if (isAsked<RequestDuelReqPacket>() || !mayBeginChallengeOrToast() || !duelEntries.admitsOrToast())
      return;
    send(RequestDuelReqPacket{ContentsType::DUEL, userNo, 0}, [panel = Weak<UIContentsDuel>(this)] {
      if (!panel) return;
      panel->dirty();
      panel->search();
    });
    dirty();
  }

  float refreshInterval_ = 0;
};

COMPONENT(UIContentsDuel)

}  // namespace
