/*
 * Turns marked words in a text into child pictures. The text is first rewritten with a blank for
 * each mark and set, and then the pictures are placed, because their positions are asked of the
 * text that was set. The pictures are remembered, so that the next text can remove them first.
 */
#include "ui/UIEmojiLabel.h"

#include "engine/ui/Sprite.h"

namespace {
using EmojiLabel = UIEmojiLabel;
COMPONENT(EmojiLabel, Widget::Describe(a); a("text", &EmojiLabel::ShowEmojiText), a("style", &EmojiLabel::SetStyle),
                                           a("font", &EmojiLabel::SetFontSize), a("align", &EmojiLabel::SetAlign),
                                           a("fit", &EmojiLabel::SetFit), a("leading", &EmojiLabel::SetLeading),
                                           a("top", &EmojiLabel::SetTop));

struct Emoji {
  std::string_view word, sprite;
};
constexpr Emoji kEmojis[] = {
    {"地", "element_1"}, {"水", "element_2"}, {"火", "element_3"}, {"风", "element_4"},
    {"白羊", "star_1"},  {"金牛", "star_2"},  {"双子", "star_3"},  {"巨蟹", "star_4"},
    {"狮子", "star_5"},  {"处女", "star_6"},  {"天秤", "star_7"},  {"天蝎", "star_8"},
    {"射手", "star_9"},  {"摩羯", "star_10"}, {"水瓶", "star_11"}, {"双鱼", "star_12"},
};
constexpr std::string_view kRoom = "　";  // a blank as wide as it is high
constexpr float kMiddle = 0.36f;          // of a letter, above the baseline
}  // namespace

void UIEmojiLabel::ShowEmojiText(std::string_view strText) {
  DestroyEmojiSpr();
  std::string text;
  std::vector<std::pair<int, const Emoji*>> places;
  while (!strText.empty()) {
    // The closing bracket must follow the word at once: "(水瓶)" does not match "水" but goes on to
    // match "水瓶".
    auto emoji = std::ranges::find_if(kEmojis, [&](const Emoji& e) {
      return strText[0] == '(' && strText.substr(1).starts_with(e.word) && strText.substr(1 + e.word.size(), 1) == ")";
    });
    if (emoji == std::end(kEmojis)) {
      text += strText[0];
      strText.remove_prefix(1);
    } else {
      // Counts bytes of the rewritten text, not of the source: "a(火)b" gives 1.
      places.emplace_back(static_cast<int>(text.size()), emoji);
      text += kRoom;
      strText.remove_prefix(emoji->word.size() + 2);
    }
  }
  SetText(text);
  for (auto [byte, emoji] : places) {
    auto picture = SceneObject::Create(std::string(emoji->sprite), &Object())->Add<Sprite>();
    picture->SetName(emoji->sprite);
    picture->SetSize(glm::vec2(FontSize()));
    if (emoji->sprite.starts_with("star")) picture->SetColour(Style().colour);  // signs are written, not painted
    // At font size 20 the centre lies 10 to the right and 7.2 up.
    picture->Object().SetLocalPosition({PlaceOf(byte) + glm::vec2(0.5f, kMiddle) * FontSize(), 0});
    mEmojiList.push_back(&picture->Object());
  }
}

void UIEmojiLabel::DestroyEmojiSpr() {
  // A picture may have gone already, which leaves its reference empty.
  for (auto& picture : mEmojiList)
    if (picture) picture->Destroy();
  mEmojiList.clear();
}
