/*
 * Lays out small interface parts on pages of their own, without a game screen behind them. Page
 * parses a template and clones it under the interface's root, and Part finds a named object in it
 * and returns its component. The pictures then fill these with made-up goods, awards and players,
 * chosen so that different looks appear side by side.
 */
#include "config/XmlSysConfig.h"
#include "engine/Input.h"
#include "engine/ui/Arrangement.h"
#include "entities/Award.h"
#include "entities/ItemBase.h"
#include "entities/OtherPlayer.h"
#include "entities/Pack.h"
#include "entities/TinyPlayerRole.h"
#include "program/Pictures.h"
#include "ui/AwardStrip.h"
#include "ui/FastCountInputer.h"
#include "ui/FillGrid.h"
#include "ui/HeadIconItem.h"
#include "ui/HeadInfo.h"
#include "ui/PlayerBaseInfo.h"
#include "ui/UIManager.h"

namespace {
// A page that stands in no screen: a template of its own, over the scene.
Ref<SceneObject> Page(const std::string& xml) {
  Rec<SceneObject> page = Template::Parse(xml, "picture");
  // Gives null for a template that does not parse. Part uses the page without a test, so a picture
  // that goes on to fill its page needs valid markup.
  return page ? page->Clone(UIManager::getGameObject()) : nullptr;
}
template <class T>
Ref<T> Part(const Ref<SceneObject>& page, const char* name) {
  // The name must be in the template and carry a T, as callers use the result at once.
  return page->Find(name)->Get<T>();
}
}  // namespace

PICTURE(items) {  // of all qualities, as the bag shows them
  auto page = Page(R"(<sheet title="背包" buttons="true" paper="812,452">
    <object name="grid" at="-283,129"><Grid cell="103,105" perLine="7"/>
      <propItem name="goItem" size="90"/></object></sheet>)");
  std::vector<Rec<Pack>> packs;
  for (int id : {97, 17, 96, 14,   46,   89,   21,   19,   20,  13, 16, 12, 22, 23,
                 31, 41, 51, 3010, 3121, 3052, 3103, 3234, 101, 24, 32, 33, 53, 113}) {
    auto pack = New<Pack>();
    // Counts vary with the id and stay between 1 and 130: 97 gives 98, and 3010 gives 3010 % 130 +
    // 1 = 21.
    pack->goodsId = id, pack->goodsCount = id % 130 + 1;
    packs.push_back(pack);
  }
  // The object goItem in the template serves as the pattern for the cells. Index 3 is chosen,
  // which is the pack with id 14.
  FillGrid<PropItem>(Part<Grid>(page, "grid"), page->Find("goItem"), packs,
                     [](PropItem& item, const Rec<Pack>& pack, int index) {
                       item.Show(pack);
                       item.SetChosen(index == 3);
                     });
}

PICTURE(awards) {
  auto page = Page(R"(<window size="446,300" title="恭喜获得">
    <awardStrip name="awards" at="0,-14" size="74" gap="18" perLine="4" named="true"/></window>)");
  // Eight awards at four to a line fill two rows.
  Part<AwardStrip>(page, "awards")->Show("0,17,2;0,14,10;0,3052,15;3,0,20000;2,0,100;0,19,3;8,3010,1;11,3,1");
}

PICTURE(heads) {
  auto page = Page(R"(<sheet title="角色" buttons="true" paper="812,452">
    <object name="heads" at="-270,110"><Grid cell="110,110" perLine="7"/>
      <headIconItem name="head" size="88" marks="true"><TapArea/></headIconItem></object>
    <object name="team" at="-270,-60"><Grid cell="110,110" perLine="7"/>
      <headInfo name="info" size="88" marks="true"/></object>
    <include template="UIPrefab/Common/PlayerBaseInfo" name="card" at="-160,-190"/>
    <include template="UIPrefab/Common/CountPicker" name="picker" at="160,-190"/></sheet>)");
  FillGrid<HeadIconItem>(Part<Grid>(page, "heads"), page->Find("head"), std::vector{4, 1, 9, 5, 11, 1005, 13},
                         [](HeadIconItem& head, int id, int index) {
                           // Goes by index, so it needs an entry for every id in the list above.
                           // Id 1005 at index 5 takes the other branch and leaves the 8 unused; id
                           // 13 at index 6 gets 12 and is the one passed false.
                           constexpr int kGrades[] = {0, 1, 2, 3, 5, 8, 12};
                           if (id > 1000) head.SetHeadIcon(id);
                           else head.SetHeadIcon(id, kGrades[index], index != 6);
                         });
  FillGrid<HeadInfo>(Part<Grid>(page, "team"), page->Find("info"), std::vector{6, 7, 8, 12, 14, 18},
                     [](HeadInfo& info, int id, int index) {
                       auto role = New<TinyPlayerRole>();
                       // Levels follow the ids, from 46 for role 6 to 58 for role 18.
                       role->roleId = static_cast<int16_t>(id), role->level = 40 + id;
                       role->rebirth = static_cast<uint8_t>(index * 4);
                       info.Init(role);
                       // Odd places get a blood value of 0.2, 0.6 and 1.0; even ones are left
                       // without the call, so both kinds can be compared.
                       if (index % 2) info.UpdateBlood(0.2f * static_cast<float>(index));
                     });
  auto player = New<OtherPlayer>();
  player->name = "小桃", player->level = 60, player->fighting = 1285600, player->vipLevel = 6, player->head = 4;
  player->sex = 0, player->faceLevel = 70;
  Part<PlayerBaseInfo>(page, "card")->init(player);
  Part<FastCountInputer>(page, "picker")->InitMaxCount(20);
}

PICTURE(emoji) {
  // The words in round brackets are what is tried here, alone, in a row and beside colour tags.
  // The last, (随便), is there as a name that should stay plain text, as the line itself says.
  Page(R"(<window size="446,252" title="塔层增益">
    <emojiLabel text="[d93a4f](火)属性[-]角色攻击提高15%" at="0,40"/>
    <emojiLabel text="(白羊)与(双鱼)的角色先行动" at="0,0"/>
    <emojiLabel text="(水)(地)(风) 防御提高，(随便)不变" at="0,-40" style="note"/></window>)");
}

PICTURE(tap) {  // a finger lies on the screen: look at it after 0.2 seconds
  Page(R"(<sheet title="背包" paper="812,452"/>)");
  // The finger is put down and not lifted. The point is given in pixels, without the conversion
  // from canvas units that the formation drag uses.
  Input::Down(0, {700, 300});
}
