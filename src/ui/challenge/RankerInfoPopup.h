// What everybody can see of another player: league, appearance, equipment and skills.
#pragma once

struct RankerDetailInfo;

void showRankerInfo(const RankerDetailInfo& ranker);
