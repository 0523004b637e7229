/*
 * Shows what the player gains and owns, by filling a controller's fields and handing it to
 * UIManager. Show, Book and Card hold the steps that several pictures share. Where something must
 * be pressed, a coroutine is started that waits for the view to be built and then acts on it. The
 * compound picture also rewrites counts in the player's own bag before its screen is opened.
 */
#include "config/XmlSysConfig.h"
#include "entities/Award.h"
#include "entities/Combine.h"
#include "entities/Pack.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerPet.h"
#include "features/collection/CompoundController.h"
#include "features/collection/GetSingleRoleView.h"
#include "features/collection/HandBookController.h"
#include "features/collection/SingleRoleInfoController.h"
#include "features/collection/StrongController.h"
#include "program/Pictures.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/UIManager.h"

// What the player obtains and collects.

namespace {
Rec<GetSingleRoleConroller> Show(GetSingleType type, int id = 0) {
  auto show = New<GetSingleRoleConroller>();
  show->type = type, show->RoleId = id;
  // The controller is handed over before it is returned, and callers such as obtained_tree fill in
  // more fields afterwards. This needs the screen to read those fields later than this call.
  UIManager::NextMoudle(show);
  return show;
}
Rec<DollHouseTreeInfo> Tree(int level) {
  auto tree = New<DollHouseTreeInfo>();
  // The division rounds up to tens: level 20 gives (20 + 9) / 10 = 2 and level 21 gives 3. The
  // pair in obtained_tree therefore differs in model as well as in level and in gold, 40000
  // against 42000.
  tree->level = level, tree->gold = 2000 * level, tree->modelId = (level + 9) / 10;
  return tree;
}
Rec<PlayerPet> Pet(int id, int growth) {
  auto pet = New<PlayerPet>();
  pet->petId = static_cast<int16_t>(id), pet->growth = static_cast<int16_t>(growth), pet->quality = 4;
  return pet;
}
}  // namespace

PICTURE(obtained_role, "level60", 3) { Show(GetSingleType::ROLE, 3100); }
PICTURE(obtained_card, "level60", 3) { Show(GetSingleType::GOTROLE, 3040); }
PICTURE(obtained_garment, "level60", 3) {
  // Takes the second suit of role 12, so the configuration must hold at least two for it.
  Show(GetSingleType::ROLE, 3120)->roleConf = XmlSysConfig::FindRoleGarmentSuits(12)[1];
}
PICTURE(obtained_furniture, "", 3) { Show(GetSingleType::FITMENT, 11030); }
PICTURE(obtained_bed, "", 3) { Show(GetSingleType::FITMENT, 11101); }
PICTURE(obtained_lamp, "", 3) { Show(GetSingleType::FITMENT, 11160); }
PICTURE(obtained_painting, "", 3) { Show(GetSingleType::FITMENT, 11121); }
PICTURE(obtained_wallpaper, "", 2) { Show(GetSingleType::FITMENT, 9101); }
PICTURE(obtained_pet, "", 3) { Show(GetSingleType::PET)->petId = 7; }
static Routine Compare(Rec<GetSingleRoleConroller> show) {
  // Two seconds let the view come up. It is tested afterwards, because there is nothing to call if
  // it has not been made or is gone by then.
  co_await Seconds(2);
  if (show->view) show->view->DoMaskCallBack();
}
PICTURE(obtained_pets, "", 4) {  // two of a kind
  auto show = Show(GetSingleType::PET);
  show->petAward = New<PetAward>();
  show->petAward->old = Pet(7, 24), show->petAward->newgot = Pet(7, 61);
  // isBetter is set by hand to agree with the growth of 61 against 24; nothing here compares the
  // two pets.
  show->petAward->isBetter = true, show->petAward->money = 12000;
  PersistInstance::Instance().StartRoutine(Compare(show));
}
PICTURE(obtained_tree, "", 3) {
  auto show = Show(GetSingleType::Tree);
  show->old_dhTreeInfo = Tree(20), show->dhTreeInfo = Tree(21);
}

// As if the bag held what one recipe needs, and all but one piece of another.
PICTURE(compound, "level60", 3) {
  auto& bag = UserInstance::instance->playerExtra->packList;
  auto give = [&](int id, int count) {
    // Only changes the count of goods already in the bag. An id that is not found is passed over,
    // so give cannot add anything.
    auto own = bag.Find([=](auto& pack) { return pack->goodsId == id; });
    if (own) own->goodsCount = count;
  };
  // Pieces of a recipe whose id divides by 50 are set to 7, others to 3: recipe 3100 gives 7,
  // recipe 3140 gives 3. A piece used by several recipes keeps the count from the last of them.
  for (auto& recipe : XmlSysConfig::CombineList())
    for (auto& piece : recipe->baseInfo) give(piece->itemId, recipe->id % 50 ? 3 : 7);
  auto compound = New<CompoundController>();
  compound->isDefalut = false, compound->type = 4, compound->itemId = 3100;
  // Must follow the loop, which would otherwise overwrite these counts with its 3 or 7.
  give(3101, 7), give(3102, 5), give(3103, 9), give(3121, 7), give(3122, 4);
  UIManager::NextMoudle(compound);
}

static void Book(int page) {
  auto book = New<HandBookController>();
  book->type = page;
  UIManager::NextMoudle(book);
}
PICTURE(book, "level120", 2) { Book(HandBookController::Role); }
PICTURE(book_furniture, "level120", 2) { Book(HandBookController::Furniture); }
PICTURE(book_pets, "level120", 2) { Book(HandBookController::Pet); }
PICTURE(book_garments, "level120", 2) { Book(HandBookController::Fashion); }

// Both parameters are taken by value, so the coroutine holds the screen and the caption itself
// while it waits, after Card has returned.
static Routine Press(Rec<BaseController> screen, std::string tab) {
  co_await Seconds(1);
  // The view is asked for after the wait, when it should exist. Buttons without a caption are
  // skipped, and the text must equal the tab's exactly.
  for (auto& button : screen->GetView()->Object().GetAllInChildren<Button>())
    if (button->Caption() && button->Caption()->Text() == tab) button->Clicked({});
}
static void Card(const char* tab) {
  UIManager::NextMoudle(New<CompoundController>());
  auto card = New<SingleRoleInfoController>();
  card->RoleId = 4, card->palyerRoleList = UserInstance::instance->playerExtra->fighters;
  // The card is opened as a new window over the compound screen, which therefore has to be put up
  // first.
  UIManager::NextMoudleForNewWin(card);
  PersistInstance::Instance().StartRoutine(Press(card, tab));
}
PICTURE(rolecard, "level120", 3) { Card("介绍"); }
PICTURE(rolecard_skills, "level120", 3) { Card("技能"); }
PICTURE(rolecard_rings, "level120", 3) { Card("洗练"); }
PICTURE(rolecard_bonds, "level120", 3) { Card("羁绊"); }

PICTURE(strong, "level60", 2) { UIManager::NextMoudle(New<StrongController>()); }
PICTURE(strong_ways, "level60", 3) { UIManager::NextMoudle(New<StrongController>()), TapSoon("角色"); }
