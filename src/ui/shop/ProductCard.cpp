#include "ui/shop/ProductCard.h"

#include <algorithm>

#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/Engine.h"
#include "engine/art/Art.h"
#include "player/PlayerAccess.h"
#include "player/shop/Products.h"
#include "widgets/Countdown.h"

using enum IapType;

namespace {

// The values for the placeholders in a product's description. Each kind of product has its own order.
class Values {
 public:
  explicit Values(const IapData& product) : product_(product), package_(packageOf(product)) {}

  Values& diamonds() { return amount(product_.Value); }
  Values& reward(std::size_t place) {
    return amount(place < package_.RewardList.size() ? package_.RewardList[place].Value : 0);
  }
  Values& ability(std::size_t place) {
    return amount(place < package_.AbilityList.size() ? package_.AbilityList[place].Value : 0);
  }
  Values& purchases() {
    return add(std::to_string(timesBought(product_))).add(std::to_string(package_.PurchaseLimit));
  }
  // Adds the name and the amount of each thing. Products with "one plus" are delivered twice, so each amount
  // is added twice.
  Values& namedContents() {
    const int times = product_.IsOnePlus ? 2 : 1;
    for (int i = 0; i < times; ++i) diamonds();
    for (const RewardData& reward : package_.RewardList) {
      add(GetItemName(reward.ItemType, reward.DataId));
      for (int i = 0; i < times; ++i) amount(reward.Value);
    }
    return *this;
  }
  Values& allNumbers() {
    for (const RewardData& reward : package_.RewardList)
      if (reward.Value > 0) amount(reward.Value);
    if (product_.Value > 0) diamonds();
    for (const AbilityInfo& ability : package_.AbilityList)
      if (ability.Value > 0) amount(ability.Value);
    return *this;
  }
  Values& timeLeft() { return add(timeText(secondsOfOffer(product_))); }

  std::string text() const {
    return std::apply([this](const auto&... values) { return GetText(product_.DescAlias, values...); },
                      values_);
  }

 private:
  Values& amount(double value) { return add(ToMoneyString(value)); }
  Values& add(std::string value) {
    if (count_ < values_.size()) values_[count_++] = std::move(value);
    return *this;
  }

  const IapData& product_;
  const PackageData& package_;
  std::array<std::string, 13> values_;  // as many as a "one plus" package with three rewards has
  std::size_t count_ = 0;
};

std::string describePass(const IapData& pass) {
  constexpr int32 diamondPass = 101, feverPass = 111;
  Values values(pass);
  if (pass.DataId == feverPass) return values.ability(0).ability(1).diamonds().text();
  values.diamonds().reward(0);
  return pass.DataId == diamondPass ? values.text() : values.ability(0).text();
}

std::string describe(const IapData& product) {
  constexpr std::size_t mostThingsTold = 4;
  constexpr std::ptrdiff_t smallGrowingPackages = 11;  // the later ones have two rewards
  Values values(product);
  switch (product.IapType) {
    case IAP_VIP:
      return describePass(product);
    case IAP_LIMITED_PACKAGE:
      values.diamonds();
      if (!packageOf(product).RewardList.empty() && contentsOf(product).size() <= mostThingsTold)
        values.reward(0);
      return values.purchases().text();
    case IAP_GROWING_PACKAGE:
      values.reward(0);
      if (&product - productsOf(IAP_GROWING_PACKAGE).begin() >= smallGrowingPackages) values.reward(1);
      return values.diamonds().purchases().text();
    case IAP_GROWING_PACKAGE_VORN:
      return values.reward(0).diamonds().purchases().text();
    case IAP_EVENT_DAILY_FREE_PACKAGE:
    case IAP_EVENT_PACKAGE:
      return values.namedContents().purchases().text();
    case IAP_LEAGUE_PACKAGE:
      return values.allNumbers().timeLeft().text();
    default:
      return values.diamonds().text();
  }
}

OfferCard::Mark markOf(const IapData& product) {
  using enum OfferCard::Mark;
  if (product.IsOnePlus) return OnePlus;
  if (product.PriceKR == 0) return Free;
  return product.IsNew ? New : None;
}

}  // namespace

OfferCard::Offer offerOf(const IapData& product) {
  Art* art = player().engine().art;
  return {.title = GetText(product.NameAlias),
          .desc = describe(product),
          .picture = art ? art->find("UI_CommonIcon", product.IconImg) : nullptr,
          .contents = contentsOf(product),
          .mark = markOf(product),
          .vipPoints = product.ExtraRuby > 0 ? vipPointsText(product) : ""};
}

std::string vipPointsText(const IapData& product) { return "+" + ToMoneyString(product.ExtraRuby); }
