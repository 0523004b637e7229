/*
 * Draws the top bar over a plain sheet, with the bar's design and its resource label chosen by
 * each entry.
 */
#include "engine/Template.h"
#include "program/Pictures.h"
#include "ui/StaticModelController.h"
#include "ui/UIManager.h"

// The top bar as it stands over a screen.
static void ShowTop(StaticTopType design, StaticModelController::Resource resource) {
  Template::Parse("<sheet title='商城' paper='812,452'/>", "sheet")->Clone(UIManager::getGameObject());
  // The design is chosen before the bar is shown, and the label state is set last.
  StaticModelController::DoChangeDisplayType(design);
  StaticModelController::ShowStaticMoudle();
  StaticModelController::SetLabelState(resource);
}
PICTURE(top) { ShowTop(StaticTopType::OLD, StaticModelController::ENERY); }
PICTURE(top_new) { ShowTop(StaticTopType::NEW, StaticModelController::ENERY); }
PICTURE(top_league) { ShowTop(StaticTopType::OLD, StaticModelController::LEAGUECONTRI); }
