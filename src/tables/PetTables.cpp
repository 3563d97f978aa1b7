#include "tables/PetTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void PetTables::read(TableReader& read) {
  read(RING, rings_, firstWins);
  read(RING_COLLECTION, collections_, firstWins);
  read(RING_COLLECTION_ABILITY, collectionLevels_);
  read(PET, pets_, available);
}
