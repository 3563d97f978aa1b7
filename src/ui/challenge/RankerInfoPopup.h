// Another player as everybody may see him: league, looks, what he wears and the skills that he fights with.
#pragma once

struct RankerDetailInfo;

void showRankerInfo(const RankerDetailInfo& ranker);
