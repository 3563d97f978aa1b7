// The goods that players buy with the game's currencies, the draws, and the materials.
#pragma once

#include "tables/Table.h"

// An item of the type GROCERY: a material, a ticket or a currency.
TABLE_ROW(GroceryData, (int32, Id), (std::string, IdAlias, "idalias"), (::ItemType, ItemType),
          (std::string, NameAlias, "namealias"), (std::string, Icon),
          // Not used by the game:
          (std::string, DescAlias, "descalias"));

TABLE_ROW(ShopData, (::ShopType, ShopType), (int32, DataId), (ShopPurchaseCondition, PurchaseCondition),
          (int32, ConditionValue), (std::string, NameAlias), (ItemType, PriceType), (int32, PriceDataId),
          (int32, PriceValue), (RewardData, Reward, "reward_type", "reward_data_id", "reward_value"),
          // The quota that limits purchases; NONE: no limit. It has no effect unless PriceType is GROCERY.
          (::ContentQuotaType, ContentQuotaType), (int16, ContentQuotaSubType),
          // The product that sells the same thing for Vorn Cash or Vorn Points.
          (::IapType, IapType), (int32, IapId),
          // Not used by the game:
          (std::string, DescAlias), (std::string, Icon, "icon_img"));

// A draw and its two buttons. Each button buys a row of the shop: ShopDataId1 or ShopDataId2, plus the
// player's summon level, which counts from 0 here.
TABLE_ROW(SummonData, (::SummonType, SummonType), (::ShopType, ShopType), (int32, ShopDataId1, "shop_id_1"),
          (int32, ShopDataId2, "shop_id_2"), (::DrawType, DrawType), (std::string, NameAlias));

class ShopTables {
 public:
  void read(TableReader& read);

  const GroceryData* GetGroceryData(std::string_view idAlias) const { return groceries_.find(idAlias); }
  const GroceryData* GetGroceryData(int32 id) const {
    return groceries_.rows().first([&](auto& grocery) { return grocery.Id == id; });
  }
  TableRows<ShopData> GetShopDatas(ShopType type) const { return shops_.rows(type); }
  const ShopData* GetShopData(ShopType type, int32 id) const { return shops_.find(type, id); }
  TableRows<SummonData> GetSummonData(SummonType type) const { return summons_.rows(type); }

 private:
  Table<GroceryData, &GroceryData::IdAlias> groceries_;
  Table<ShopData, &ShopData::ShopType, &ShopData::DataId> shops_;
  Table<SummonData, &SummonData::SummonType> summons_;
};
