#include "widgets/RankingList.h"

#include <algorithm>

#include "app/DataGame.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/art/Art.h"
#include "tables/CommonData.h"

namespace {

constexpr float gap = 8;

const CommonData& data() { return *DataGame::Instance->CommonData(); }

const Sprite* picture(const Component& screen, std::string_view atlas, std::string_view name) {
  Art* art = screen.engine().art;
  return art ? art->find(atlas, name) : nullptr;
}

}  // namespace

void RankingList::show(std::vector<RankingLine::Entry> entries) {
  if (entries.size() > longest) entries.resize(longest);
  for (int i = 0; i < std::ssize(entries); ++i)
    if (RankingLine::Entry& entry = entries[static_cast<std::size_t>(i)]; !entry.rank) entry.rank = i + 1;
  if (!entries.empty() && entries == entries_) return;
  entries_ = std::move(entries);

  const float pitch = lines[0].node().size().y + gap;
  const int inView = static_cast<int>(node().size().y / pitch) + 2;
  const int count = std::min(inView, static_cast<int>(entries_.size()));
  shown_.assign(static_cast<std::size_t>(count), -1);
  lines.fill(count, [this](Line& row, int line) {
    row.button->clicked = [this, line] {
      if (tapped) tapped(shown_[static_cast<std::size_t>(line)]);
    };
  });
  lines.node().resize({node().size().x, pitch * static_cast<float>(entries_.size())});
  empty->setActive(entries_.empty());
  scroll->setPosition(1);
  place();
}

void RankingList::frame() { place(); }

// A row that is scrolled out of the window at one end is used again at the other end.
void RankingList::place() {
  const int count = static_cast<int>(shown_.size());
  const float pitch = lines[0].node().size().y + gap;
  const float scrolled = (1 - scroll->position()) * std::max(0.f, lines.node().size().y - node().size().y);
  const int first = std::min(static_cast<int>(scrolled / pitch), static_cast<int>(entries_.size()) - count);
  for (int index = first; index < first + count; ++index) {
    const auto line = static_cast<std::size_t>(index % count);
    if (std::exchange(shown_[line], index) == index) continue;
    Node& place = lines[line].node();
    place.resize({node().size().x, place.size().y});
    place.position = {0, -pitch * (static_cast<float>(index) + 0.5f)};
    lines[line].line->show(entries_[static_cast<std::size_t>(index)]);
  }
}

std::string rankText(int32 rank) { return rank < 1 ? GetText("TEXT_OUT_OF_RANK") : numberText(rank); }

// Returns the face for a costume, or the plain hero's face if there is no such costume.
const Sprite* faceOf(const Component& screen, int32 costumeId) {
  const CostumeData* costume = data().GetCostumeData(costumeId);
  if (!costume) costume = data().GetCostumeData(1);
  return costume ? picture(screen, "UI_CostumeFace", costume->FaceIconImg) : nullptr;
}

const Sprite* faceFrameOf(const Component& screen, int32 frameId) {
  const CostumeFrameData* frame = data().GetCostumeFrameData(frameId);
  return frame ? picture(screen, "UI_ChatFrame", frame->IconImg) : nullptr;
}

const Sprite* flagOf(const Component& screen, std::string_view countryCode) {
  if (countryCode.empty()) return nullptr;
  const NationFlagData* flag = data().GetNationFlagData(countryCode);
  return picture(screen, "UI_NationFlag", flag ? flag->IconImg : "NONE");
}

const Sprite* guildMarkOf(const Component& screen, int32 emblemId) {
  const GuildEmblemData* emblem = data().GetGuildEmblemData(emblemId);
  return emblem ? picture(screen, "UI_GuildMark", emblem->IconName) : nullptr;
}

COMPONENT(RankingList)
