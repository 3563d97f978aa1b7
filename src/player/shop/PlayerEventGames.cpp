#include "player/shop/PlayerEventGames.h"

#include <algorithm>

#include "app/Items.h"
#include "app/Popup.h"
#include "base/NumberText.h"
#include "engine/text/Markup.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/account/Deposits.h"
#include "player/account/PostOffice.h"
#include "player/account/Superfluous.h"
#include "player/shop/PlayerShop.h"
#include "records/PrizeNote.h"
#include "records/messages/Lottery.h"
#include "tables/CommonData.h"

namespace {

// Takes the price of a game and one use of its quota. If something is missing, shows a toast and returns
// false.
bool enter(Change& change, const ShopData& game, std::string_view line) {
  int32 left = player().GetQuotaLeft(game.ContentQuotaType, game.ContentQuotaSubType);
  if (left < 1) {
    toast("TEXT_NOTIFICATION_NOT_ENOUGH_CONTENTQUOTA");
    return false;
  }
  Price price = player().GetShopPrice(game);
  double before = price.owned();
  if (price.currency != ItemType::GROCERY || !change.pay(price)) return false;
  change.use(game.ContentQuotaType, game.ContentQuotaSubType);
  audit(line, price.itemId, -price.amount, price.owned(), left, before);
  return true;
}

}  // namespace

int32 eventCurrency() {
  const ShopData* first = tables().GetShopDatas(ShopType::SHOP_EVENT_ITEM).row(0);
  return first ? first->PriceDataId : 0;
}

std::optional<RewardData> PlayerShop::EventDraw(int32 shopId, int32& rewardIndex) {
  const ShopData* shop = tables().GetShopData(ShopType::SHOP_EVENT_DRAW, shopId);
  if (!shop || shop->PriceType != ItemType::GROCERY) return std::nullopt;
  Change change;
  if (!change.pay(GetShopPrice(*shop))) return std::nullopt;

  auto places = tables().GetRandomRewardDatas(eventBoard);
  std::optional<RewardData> last;
  for (const RandomRewardData& drawn : CalcRandombox(tables(), shop->Reward.DataId, chance())) {
    if (auto* place = places.first([&](const RandomRewardData& row) {
          return row.RewardType == drawn.RewardType && row.Id == drawn.Id && row.ValueMin == drawn.ValueMin;
        }))
      rewardIndex = static_cast<int32>(place - places.begin());
    RewardData reward{drawn.RewardType, drawn.Id, drawn.ValueMin};
    if (isSwitchedOn("ENABLE_EVENT_DRAW_ONE_PLUS")) reward.Value *= 2;
    player().GiveReward(reward);
    auditReward(reward, "AD, ED, val:{0}, cul:{1}", "AG, ED, dataId:{0}, val:{1}, cul:{2}");
    if (reward.ItemType == ItemType::VIP)
      audit("AV, ED, type:{0}, val:{1}, cul:{2}", reward.ItemType, reward.Value, player().GetVipPoint());
    player().ShowItemAcquisitionNotification(reward);
    last = reward;
  }
  return last;
}

// Takes the price and enters the draw. The server chooses the prize and sends it in its answer.
bool PlayerShop::PrizeEntry() {
  const ShopData* shop = tables().GetShopData(ShopType::SHOP_EVENT_PRIZE_ENTRY, 1);
  if (!shop || !isOpen("CONTENTS_LIMIT_EVENT_PRIZE")) return false;
  if (player().UserName() == Player::defaultName) {
    toast("TEXT_PLEASE_CHANGE_USER_NAME");
    return false;
  }
  if (!isConnected()) {
    toast("TEXT_PURCHASE_NO_CONNECTION");
    return false;
  }
  if (isAsked<PrizeEntryReqPacket>()) return false;
  Change change;
  if (!enter(change, *shop, "CG, EVP, id:{0}, val:{1}, cur:{2}, Quota:{3}, bef:{4}")) return false;
  auditUse(shop->ContentQuotaType, shop->ContentQuotaSubType,
           formatText("UQ, EVP, cur:{0}",
                      player().GetQuotaLeft(shop->ContentQuotaType, shop->ContentQuotaSubType)));
  send(PrizeEntryReqPacket{}, change.receipt());
  return true;
}

// The reward for taking part is given when the answer arrives, so that nothing has to be taken back if the
// server refuses.
void takePrizeAnswer(const PrizeEntryResPacket& answer) {
  Change change;
  const ShopData* shop = tables().GetShopData(ShopType::SHOP_EVENT_PRIZE_ENTRY, 1);
  const bool isInLetter = PostOffice::Instance->claimFor(PROTOCOL::PRIZE_ENTRY_REQ);
  if (!isInLetter && shop && shop->Reward.ItemType == ItemType::DIAMOND) {
    player().GiveReward(shop->Reward);
    player().ShowItemAcquisitionNotification(shop->Reward);
    audit("AD, EVP, val:{0}, cur:{1}", whole(shop->Reward.Value), account().Diamond);
  }
  if (answer.RewardNo == 0) return toast("TEXT_NOTIFICATION_EVENT_PRIZE_MISS");
  player().GetEventPrize(answer.RewardNo);
  change.upload();
}

void PlayerShop::GetEventPrize(int32 rewardNo) {
  const PrizeNote note{player().EventPrizeInfo.PrizeDay, rewardNo};
  if (PostOffice::Instance->claimFor(note.text())) return;
  if (const EventPrizeData* prize = tables().GetEventPrizeData(note.day, note.rewardNo)) givePrize(*prize);
}

const EventPrizeData* prizeIn(const MailProperty& mail) {
  const std::optional<PrizeNote> note = PrizeNote::read(mail.Content.str());
  return note ? tables().GetEventPrizeData(note->day, note->rewardNo) : nullptr;
}

void givePrize(const EventPrizeData& prize) {
  std::string content = GetText("TEXT_EVENT_PRIZE_WINNER_CHAT", literal(player().UserName()),
                                GetItemName(prize.Reward.ItemType, prize.Reward.DataId));
  Change change;
  if (isSuperfluous(prize.Reward)) {
    content +=
        " (" + GetText("TEXT_EVENT_PRIZE_ALREADY_OWNED_DESC", ToMoneyString(prize.AlternativeReward)) + ")";
    player().UpdateMoney(0, prize.AlternativeReward);
    audit("AD, EVPAL, val:{0}, cur:{1}, day:{2}, rewardNo:{3}", prize.AlternativeReward, account().Diamond,
          prize.Day, prize.RewardNo);
    player().ShowItemAcquisitionNotification(ItemType::DIAMOND, 0, prize.AlternativeReward);
  } else {
    player().GiveReward(prize.Reward);
    player().ShowItemAcquisitionNotification(prize.Reward);
  }
  Popup::ShowOKCancel(
      {.title = GetText("TEXT_EVENT_PRIZE_WINNING_CHAT"), .content = content, .size = Popup::ExpandedSize});
}

bool PlayerShop::GetJackpotReward(int32 ratio) {
  const ShopData* shop = tables().GetShopData(ShopType::SHOP_EVENT_JACKPOT, 1);
  Change change;
  if (!shop || !isOpen("CONTENTS_LIMIT_EVENT_JACKPOT") ||
      !enter(change, *shop, "CG, EJ, id:{0}, val:{1}, cur:{2}, Quota:{3}, bef:{4}"))
    return false;

  double prob = tables().GetEventJackpotRatio(ratio);
  int32 roll = chance().range(1, 100);
  auditUse(shop->ContentQuotaType, shop->ContentQuotaSubType,
           formatText("UQ, EJ, cur:{0}, ratio:{1}, prob:{2}, randProb:{3}",
                      player().GetQuotaLeft(shop->ContentQuotaType, shop->ContentQuotaSubType), ratio, prob,
                      roll));
  if (shop->Reward.ItemType != ItemType::DIAMOND) return true;
  if (prob < roll) {
    toast("TEXT_EVENT_JACKPOT_MISS");
    return true;
  }
  int64 won = whole(shop->Reward.Value * ratio);
  player().GiveReward(ItemType::DIAMOND, 0, static_cast<double>(won), true);
  audit("AD, EJ, val:{0}, cur:{1}", won, account().Diamond);
  change.raise(Player::OnEventJackpotResult, ratio, won);
  return true;
}

void PlayerShop::GiveEventDungeonReward(int32 eventDungeonId, int32 wave) {
  const EventDungeonData* dungeon = tables().GetEventDungeonData(eventDungeonId);
  if (!dungeon) return;
  Change change;
  for (const RandomRewardData& drawn : CalcRandombox(tables(), dungeon->RandomBoxId, chance())) {
    RewardData reward{drawn.RewardType, drawn.Id, drawn.ValueMin * wave};
    player().GiveReward(reward);
    audit("AG, EDG, dataId:{0}, val:{1}, cul:{2}", reward.DataId, reward.Value,
          player().GetItemCount(reward.DataId));
    player().ShowItemAcquisitionNotification(reward, 1.3);
  }
}
