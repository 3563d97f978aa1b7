// Texts whose font depends on the language:
//
//   <text class="UIRichTextSize" font="32" sizes="30 0 28"/>
//       a size for each language, in the order of Language. 0 keeps the text's own size, and the last size is
//       used for all remaining languages.
//   <text class="UIRichTextFixedFont" language="JAPANESE"/>
//       the font of that language, whichever language the player has chosen
#include <algorithm>

#include "app/DataGame.h"
#include "engine/Attributes.h"
#include "engine/Templates.h"
#include "engine/motion/Curve.h"
#include "engine/widgets/Label.h"

namespace {

class UIRichTextSize : public Component {
  void created() override { own_ = node().get<Label>()->fontSize(); }
  void settle() override {
    if (sizes_.empty() || std::exchange(translation_, engine().translations) == engine().translations) return;
    auto language = static_cast<std::size_t>(DataGame::Instance->clientStoredData.Language);
    float size = sizes_[std::min(language, sizes_.size() - 1)];
    node().get<Label>()->fontSize() = size > 0 ? size : own_;
  }
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "sizes") return false;
    for (std::string_view size : splitWords(value)) sizes_.push_back(numberOf(size));
    return true;
  }

  std::vector<float> sizes_;
  float own_ = 0;
  int translation_ = -1;
};
COMPONENT(UIRichTextSize)

class UIRichTextFixedFont : public Component {
  void started() override {
    node().get<Label>()->font = DataGame::Instance->CommonData()->GetFontAlias(language_);
  }
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "language") return false;
    language_ = valueOf<Language>(value).value_or(Language::ENGLISH);
    return true;
  }

  Language language_ = Language::ENGLISH;
};
COMPONENT(UIRichTextFixedFont)

}  // namespace
