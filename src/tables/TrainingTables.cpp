#include "tables/TrainingTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void TrainingTables::read(TableReader& read) {
  using enum AbilityType;
  read(TRAINING_INFO, lines_, available | firstWins);
  read(TRAINING_TIME, times_, firstWins);
  read.levels(TRAINING_ABILITY, abilities_, {DAMAGE, HP, CRITICAL_DAMAGE});
}
