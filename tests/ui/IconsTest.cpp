/*
 * Builds the item, head, texture and emoji widgets from small XML snippets and checks which
 * picture, frame and text each ends up with. Pictures are never loaded: SetUp swaps in a loader
 * that notes the path and callback of every request in the static list `asked`, and a test reads
 * the path or plays the answer itself. The tables are set before any widget is made, and TearDown
 * puts the former loader back.
 */
#include "config/XmlSysConfig.h"
#include "engine/ui/UiStage.h"
#include "entities/Award.h"
#include "entities/ItemBase.h"
#include "entities/Pack.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "SetTables.h"
#include "state/UserInstance.h"
#include "ui/HeadIconItem.h"
#include "ui/PropItem.h"
#include "ui/UIEmojiLabel.h"

namespace {
constexpr const char* kTables = R"({
  "ItemBase": [{"id": 14, "name": "高级经验瓶", "itemType": 1, "quality": 4},
               {"id": -2, "name": "钻石", "quality": 5},
               {"id": 10230, "name": "小桃名片", "itemType": 1, "quality": 6},
               {"id": 20013, "name": "蓝莓碎片", "itemType": 4, "quality": 3}],
  "PetConfig": [{"id": 3, "name": "团子", "modelId": 1003, "element": 2}],
  "RoleConfig": [{"id": 4, "element": 2, "roleClass": 1, "quality": 3}],
  "NpcRole": [{"modelId": 1005, "element": 1, "roleClass": 2, "rebirth": 0}]})";

struct IconsTest : UiStage {
  // Requests in the order they were made, so `asked[0]` is the oldest. It is static because Load
  // is handed over as a plain function and has no fixture to reach, which is why it must be
  // cleared around each test.
  inline static std::vector<std::pair<std::string, UITexture::Arrived>> asked;
  static Rec<Texture> Load(UITexture::Source, const std::string& path, UITexture::Arrived arrived) {
    asked.emplace_back(path, arrived);
    // Null means that nothing is at hand yet; a picture comes only if the test calls the noted
    // callback.
    return nullptr;
  }
  UITexture::Loader before;
  static std::string Asked() { return asked.empty() ? "" : asked.back().first; }

  void SetUp() override {
    UiStage::SetUp();
    SetTables(kTables);
    asked.clear();
    // SetLoader returns the loader it replaces, which TearDown needs.
    before = UITexture::SetLoader(&Load);
  }
  void TearDown() override {
    UITexture::SetLoader(before);
    asked.clear();
    UiStage::TearDown();
  }
  template <class T>
  Ref<T> Make(const std::string& xml) {
    return Show(xml)->GetInChildren<T>();
  }
  static Rec<Award> AwardOf(int type, int id, int num) {
    auto award = New<Award>();
    award->type = static_cast<uint8_t>(type), award->itemId = id, award->num = num;
    return award;
  }
};

TEST_F(IconsTest, AnItemShowsAnyAward) {
  // One item serves all cases, so each case also proves that nothing is left over from the one
  // before: the name must become empty again at 999, and the count at 20013.
  auto item = Make<PropItem>(R"(<propItem size="74" named="true"/>)");
  struct Case {
    int type, id, num;
    const char *picture, *frame, *name, *count, *tips;
  };
  // The frame follows the row's quality, so quality 4 gives headframe_04; the pet gets 07 and an
  // id without a row 01. 12345 is shortened to 1.23万 while 1000 is written out, and an amount of 0
  // shows no count. Role award 10237 uses picture 10239 but the name and tips of row 10230, with
  // 名片 cut from the name. The second number of the tips is 2 for the pet and 1 for the others.
  for (const Case& c : {Case{Award::TYPE_ITEM, 14, 12345, "Props/14", "headframe_04", "高级经验瓶", "1.23万", "14,1"},
                        Case{Award::TYPE_ROLE, 10237, 1, "Props/10239", "headframe_06", "小桃", "1", "10230,1"},
                        Case{Award::TYPE_DIAMOND, 0, 50, "Props/-2", "headframe_05", "钻石", "50", "-2,1"},
                        Case{Award::TYPE_ITEM, 20013, 0, "Props/20010", "headframe_03", "蓝莓碎片", "", "20013,1"},
                        Case{Award::TYPE_PET, 3, 1000, "BigHeadIco/1003", "headframe_07", "团子", "1000", "3,2"},
                        Case{Award::TYPE_ITEM, 999, 2, "Props/999", "headframe_01", "", "2", "999,1"}}) {
    SCOPED_TRACE(c.picture);
    item->Show(AwardOf(c.type, c.id, c.num));
    EXPECT_EQ(Asked(), std::string("bundle/Icos/") + c.picture);
    EXPECT_EQ(item->frame->Name(), c.frame);
    EXPECT_EQ(item->itemName->Text(), c.name);
    EXPECT_EQ(item->num->Text(), c.count);
    EXPECT_EQ(item->Get<TapArea>()->Parameter<std::string>(), c.tips);
    // The fragment mark may not exist before the first fragment is shown, hence the null check; on
    // other things it has to be missing or inactive.
    EXPECT_EQ(item->debris && item->debris->Object().Active(), c.id == 20013);
  }
  EXPECT_EQ(item->debris->Name(), "p3");
}

// InitTexture and its like change only what they name.
TEST_F(IconsTest, PartsThatAnOperationLeavesAlone) {
  auto item = Make<PropItem>(R"(<propItem size="74" named="true"/>)");
  item->InitTexture(AwardOf(Award::TYPE_ITEM, 14, 7));
  // Show would give this pet headframe_07, its name and a count of 2; InitTexture leaves all three
  // as the first call set them.
  item->InitTexture(AwardOf(Award::TYPE_PET, 3, 2));
  EXPECT_EQ(item->frame->Name() + item->itemName->Text() + item->num->Text(), "headframe_04高级经验瓶7");
  // An amount of 0 keeps the old count here, whereas Show empties it.
  item->InitTexture(AwardOf(Award::TYPE_ITEM, 20013, 0));
  EXPECT_EQ(item->num->Text(), "7");
}

TEST_F(IconsTest, WhatThePlayerHasOfWhatIsNeeded) {
  auto item = Make<PropItem>(R"(<propItem size="74"/>)");
  auto row = XmlSysConfig::ItemDict().at(14);
  int tapped = -1;
  // 5 is the index handed to the callback, 3 is the amount needed and 2 the amount held. Too few
  // turns the count red; 3 of 3 below is white again.
  item->Init(row, 0, true, [&](int index) { tapped = index; }, 5, 3, 2);
  EXPECT_EQ(item->num->Text(), "2/3");
  EXPECT_EQ(item->num->Style().colour, glm::vec4(1, 0, 0, 1));
  item->Init(row, 0, true, [&](int index) { tapped = index; }, 5, 3, 3);
  EXPECT_EQ(item->num->Style().colour, glm::vec4(1));
  Tap(0, 0);
  EXPECT_EQ(tapped, 5);
}

TEST_F(IconsTest, AHeadWearsTheColoursOfItsGrade) {
  std::string colours;
  // Each index is a single digit, so the digit at position n belongs to phase n - 1: phase -1
  // gives 4, phase 0 gives 1, phase 2 gives 3, phase 21 gives 8, and 22 and 23 give 0.
  for (int phase = -1; phase <= 23; ++phase) colours += std::to_string(HeadIconItem::GetIndexByPhase(0, phase));
  EXPECT_EQ(colours, "4123445556666777788888800");

  auto extra = New<PlayerExtra>();
  auto role = New<PlayerRole>();
  role->roleId = 4;
  extra->fighters.push_back(role);
  // The player's data shares this role object, so a later change of `rebirth` counts at the next
  // call on the head, with no need to store it again.
  UserInstance::instance->playerExtra = extra;
  auto head = Make<HeadIconItem>(R"(<headIconItem size="74" marks="true"/>)");
  auto look = [&] { return head->frame->Name() + (head->textureIco->Grey() ? " grey" : ""); };
  role->rebirth = 2;
  head->SetHeadIcon(4);
  EXPECT_EQ(look() + head->element->Name() + head->roleClass->Name(), "sheadframe_03element_2class_1");
  // 1005 is found as a modelId in NpcRole; its rebirth of 0 gives index 1.
  head->SetHeadIcon(1005);
  EXPECT_EQ(look(), "sheadframe_01");
  role->rebirth = 20;
  // Only `rebirth` differs between the two calls: at 20 the result is false and the head is grey,
  // at 21 it is true and the frame has colour 8.
  EXPECT_FALSE(head->SetRelationShipHeadIcon(1002, 4, true));
  EXPECT_EQ(look(), "no-color-sheadframe grey");
  role->rebirth = 21;
  EXPECT_TRUE(head->SetRelationShipHeadIcon(1002, 4, true));
  EXPECT_EQ(look(), "sheadframe_08");
}

TEST_F(IconsTest, APictureThatWasOvertakenIsNotShown) {
  auto picture = Make<UITexture>(R"(<texture size="10"/>)");
  auto old = New<Texture>(), current = New<Texture>();
  picture->mainTextureLater("old");
  picture->mainTextureLater("current");
  // The answers come in the wrong order: the later request first, then the one it replaced, whose
  // texture must be ignored.
  asked[1].second(current);
  asked[0].second(old);
  EXPECT_EQ(picture->MainTexture(), current);

  Rec<Texture> told;
  picture->mainTextureLaterIfExistsWithAction("none", [&](const Rec<Texture>& shown) { told = shown; });
  EXPECT_EQ(picture->MainTexture(), current);
  // A null answer leaves the picture as it is, yet the action still runs and is told the texture
  // that stays on show.
  asked[2].second(nullptr);
  EXPECT_EQ(told, current);
}

TEST_F(IconsTest, WordsInParenthesesArePictures) {
  auto label = Make<UIEmojiLabel>(R"(<emojiLabel align="left" font="20"/>)");
  auto pictures = [&] {
    std::string all;
    for (auto& p : label->Object().Children())
      all += p->name + "@" + std::to_string(static_cast<int>(p->LocalPosition().x)) + " ";
    return all;
  };
  // At font size 20 a picture is 20 wide, so the centres lie at 10 and 30. Colour tags take no
  // room, each picture leaves one full-width space in the text, and an unknown word keeps its
  // parentheses.
  label->ShowEmojiText("[ff0000](火)(白羊)[-](随便)");
  EXPECT_EQ(pictures(), "element_3@10 star_1@30 ");
  EXPECT_EQ(WithoutMarkup(label->Text()), "　　(随便)");
  // A new text also removes the pictures of the old one; otherwise the star would still be listed.
  label->ShowEmojiText("(水)");
  EXPECT_EQ(pictures(), "element_2@10 ");
}
}  // namespace
