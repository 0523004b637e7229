#pragma once
#include "engine/ui/Arrangement.h"
#include "engine/ui/Blocker.h"
#include "engine/ui/Toggle.h"
#include "features/collection/CompoundController.h"
#include "features/collection/Recipes.h"
#include "ui/PropItem.h"

struct PvpSearch;

// Recipes on the left; on the right what one makes, with its pieces in a ring around it.
//
// CompoundView.cpp: recipes and pieces; Compounding.cpp: making them; Robbing.cpp: the lock against robbers, and robbing.
class CompoundView : public EasyBaseView<CompoundController> {
 public:
  // --- Recipes
  FIELDS(Toggle, toggleList);  // one for each category
  FIELD(Grid, grid);
  FIELD(PropItem, goItem);
  FIELD(SceneObject, recipeGo);  // what shows of a recipe
  FIELD(SceneObject, from);      // in its place: where things of a category without recipes come from
  FIELD(Label, label_From);
  FIELD(SceneObject, ring);
  FIELD(PropItem, goPiece);  // stands where the first piece does
  FIELD(PropItem, product);
  FIELD(Label, label_Name);
  FIELD(Label, label_Gold);

  // --- Making them
  FIELD(SceneObject, compoundFx);
  FIELD(Blocker, blocker);
  HANDLER(OnClickCompoundButton);
  void CombinePiece(int buyNum);

  // --- Robbers
  FIELD(Button, lockButton);
  FIELD(Label, label_Lock);
  FIELD(Sprite, robIcon);
  FIELD(Label, label_Rob);
  HANDLER(OnClickOpenProtectedButton);

  void InitView() override;
  void InitData() override;  // also after a window over it has closed: what it shows may have changed
  void ClickBack() override;

 private:
  void JoinGuide();
  void InitCompoundDataByType(int type, int index);
  void UpdateAllData();
  void ShowRedPoints();
  void UpdateCompoundIconData(int index);
  void ShowPieces(const Combine& recipe);
  int HaveCount(int itemId) const;
  Rec<Combine> Current() const;

  void GetCompoundResult(bool success);
  void Free();
  Routine ShowResult();
  void ShowProduct();

  void ShowLock();
  void CloseItemLock();
  void OpenItemLock();
  void BuyLocks();
  void ShowRobCount();
  void GoToRobplayerUI(int goodsId);
  void OpenRobScreen(bool isOpen, const Rec<PvpSearch>& found, int goodsId);

  void GuiderOnclickTiePi();
  void ChooseGuided();
  void GuiderClickDebirs();
  void GuiderClickRob();
  void GuiderCompound();

  std::map<int, List<Combine>> recipes_;
  int buttonCateg = Recipes::None, curIndex = 0;
  int combineNum = 0;          // how many are being made
  bool isCompounding = false;  // a request is under way, or its result shows
  bool isNewRole = false;      // the player doesn't have the character whose card is being made
  bool isGuider = false;       // the guide explains
  bool guided_ = false;        // and makes this one
};
