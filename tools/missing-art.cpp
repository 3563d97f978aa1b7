// Tells which pictures the design tables name that no atlas holds. Without any, it succeeds.
//
//   build/missing-art
#include <iostream>
#include <set>

#include "base/Files.h"
#include "engine/art/Art.h"
#include "tables/ContentCheck.h"
#include "tables/TableStore.h"

int main() {
  Art art("assets/art", {}, nullptr, 1);
  std::set<std::string> drawn;
  for (const std::string& atlas : art.atlases())
    for (const std::string& name : art.names(atlas)) drawn.insert(atlas + "/" + name);

  int missing = 0;
  TableStore store(builtFolder("tables"));
  store.load();
  checkContent(store, {[&](const std::string& atlas, const std::string& sprite) {
                         std::string name = atlas + "/" + sprite;
                         // insert succeeds only for a picture that is neither drawn nor already
                         // reported, so each missing one is printed and counted once.
                         if (drawn.insert(name).second) std::cout << name << '\n', ++missing;
                         return true;
                       },
                       {}});
  // The count itself would not do as exit status: many systems keep only its low eight bits, so
  // 256 would look like success.
  return missing > 0;
}
