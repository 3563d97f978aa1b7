// The pools of the whole game. They never grow, so the numbers are the most that can be seen at a time.
#include <fmt/format.h>

#include <vector>

#include "app/ObjectPool.h"
#include "net/DataPlay.h"

namespace {

struct Pool {
  std::string address;
  int count;
};

const std::vector<Pool>& allPools() {
  static const std::vector<Pool> all = [] {
    std::vector<Pool> pools = {
        {"TextNotify", 10},
        {"SpriteNotify", 10},
        {"SkillDamageNotify", 15},
        {"HealNotify", 10},
        {"DamageNotify", 10},
        {"DamageHurtNotify", 30},
        {"CriticalEffect", 10},
        {"CriticalDamageNotify", 20},
        {"Notify", 20},
        {"Items/Diamond", 20},
        {"Items/Equipment", 20},
        {"UIEffect/BalloonPopExplosion", 10},
        {"UIEffect/MagicCircleBlastYellow", 30},
        {"UIEffect/MagicEnchantRed", 30},
        {"UIEffect/MagicEnchantYellow", 30},
        {"UIEffect/MagicEnchantBlue", 30},
        {"UIEffect/MagicEnchantGreen", 10},
        {"UIEffect/MagicPillarBlastBlue", 10},
        {"UIEffect/MagicPillarBlastYellow", 10},
        {"UIEffect/gocha_highlevel_big", 20},
        {"UIEffect/UI_eff_ella", 5},
        {"UIEffect/UI_eff_win", 3},
        {"Effect/eff_damage_new", 15},
        {"Effect/eff_blood_boom", 15},
        {"Effect/Vorn_m_spawn", 15},
        {"Effect/eff_dust", 10},
        {"ItemFrame2", 10},
    };
    auto add = [&](const std::string& folder, int count, std::initializer_list<const char*> names) {
      for (const char* name : names) pools.push_back({folder + name, count});
    };
    add("ItemFrame2_", 100, {"Gray", "Green", "Blue", "Red", "Purple", "Yellow"});
    add("Battle/Slider_HealthBar_", 80, {"Enemy"});
    add("Battle/Slider_HealthBar_", 3, {"Hero"});
    add("SkillHitEffect/SwordHitMagic", 10, {"Blue", "Green", "Yellow", "Red"});
    add("Skill/", 10, {"sp_atk01"});
    add("Skill/", 4, {"sp_atk02", "sp_stun"});
    add("Skill/", 10, {"sp_atk03"});
    add("Skill/", 4, {"sp_atk04", "sp_atk05", "sp_atk06", "sp_atk07", "sp_atk08"});
    add("Skill/", 10, {"sp_atk09"});
    add("Skill/", 4,
        {"sp_bf01", "sp_bf02", "sp_bf03", "sp_bf04", "sp_bf05", "sp_dbf03", "sp_dbf04", "sp_dbf05",
         "sp_heal02", "sp_util01", "skill_HolyInfusion", "skill_BloodMagic_Shield", "skill_EvilCrystalsAura",
         "skill_Aura_Silence", "skill_HolyAura", "skill_UnderworldMagic_GroundPuddle"});
    add("Skill/", 10, {"sp_psv01"});
    add("Skill/", 4, {"sp_psv02", "sp_psv03", "sp_psv04"});
    add("Skill/", 10, {"sp_psv05"});
    add("Skill/", 4, {"sp_psv06", "sp_psv07", "sp_psv08", "sp_psv09", "sp_psv10", "sp_psv11", "sp_psv12"});
    add("Skill/", 30, {"monster_arrow", "monster_spear", "monster_spear2"});
    add("Skill/", 2, {"eff_Dragon_FireBreath", "eff_Dragon_FrostBreath"});
    add("Skill/", 100, {"fx2_splatter_red"});
    add("Hit/summoner_", 4, {"invincible", "vertigo", "poison_hit"});
    add("Character/", 8, {"Hero_Classic"});
    add("Character/", 2, {"Enemy_Classic"});
    add("Character/", 11, {"Soldier_Classic"});
    add("", 12, {"LevelText"});
    for (auto [folder, count] : {std::pair("Pet/Pet", 2), {"UIPet/UI_Pet", 7}})
      for (int pet = 1; pet <= 16; ++pet)
        if (pet != 10) pools.push_back({folder + std::to_string(pet), count});
    add("Boss/", 1,
        {"BossWorldBoss", "BossDragon", "BossDragon2", "BossGriffin", "BossGryphon", "BossHarpy", "BossOgre",
         "BossMedusa", "BossLavakan", "BossDevilOrge", "BossGargoyle", "BossHawk", "enemy5-e", "enemy4-e",
         "enemy3-e", "enemy2-e", "enemy1-e"});
    for (int family = 1; family <= 5; ++family)
      for (char kind = 'a'; kind <= (family == 5 ? 'e' : 'f'); ++kind)
        pools.push_back({fmt::format("Monster/enemy{}-{}", family, kind), 1});
    return pools;
  }();
  return all;
}

}  // namespace

void DataPlay::CreateObjectPool() {
  if (std::exchange(poolsWanted_, true)) return;
  constexpr int perFrame = 25;  // nothing but the loading bar has to move meanwhile
  for (const Pool& pool : allPools())
    ObjectPool::Instance->CreatePool(
        pool.address, pool.count, [this] { ++createPoolCount_; }, perFrame);
}

float DataPlay::CreatePoolProgress() const {
  return static_cast<float>(createPoolCount_) / static_cast<float>(allPools().size());
}
