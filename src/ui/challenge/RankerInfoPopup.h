// What everybody can see of a player: league, appearance, equipment and skills.
#pragma once

struct RankerDetailInfo;

void showRankerInfo(const RankerDetailInfo& ranker);
