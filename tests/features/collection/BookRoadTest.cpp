/*
 * Opens the collection book at a given page, taps the first cell of the wanted type and checks
 * which screen follows, once for each of four pages.
 */
#include "features/collection/HandBookController.h"
#include "features/collection/HandBookItems.h"
#include "hub/Road.h"

namespace {
struct BookRoad : Road {
  template <class Cell>
  void TapFirst(int page, const char* opens) {
    auto book = New<HandBookController>();
    // The page must be chosen before the book is opened.
    book->type = page;
    UIManager::NextMoudle(book);
    ASSERT_TRUE(person.WaitFor(Open("HandBookController"), 10)) << Texts();
    person.Wait(1);
    const auto cell = book->GetView()->Object().GetInChildren<Cell>();
    ASSERT_TRUE(cell) << opens;
    person.TapAt(Person::Middle(cell->Object(), {}));
    EXPECT_TRUE(person.WaitFor(Open(opens), 5)) << opens << " from " << Texts();
    // Returns to the hub, so that the next call in the same test starts from the same place.
    UIManager::BackUIMainGameView();
    ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10)) << Texts();
  }
};
}  // namespace

TEST_F(BookRoad, ACellOpensWhatItShows) {
  TapFirst<HandBookRoleItem>(HandBookController::Role, "RoleShowController");
  TapFirst<HandBookFitmentItem>(HandBookController::Furniture, "SingleFurnitureInfoController");
  TapFirst<HandBookPetItem>(HandBookController::Pet, "SinglePetInfoController");
  TapFirst<HandBookFashionItem>(HandBookController::Fashion, "RoleShowController");
}
