/*
 * Shrinks the panel away on the tween_ that Open also uses.
 */
#include "features/characters/HelpPanel.h"

#include "engine/Template.h"

namespace {
COMPONENT(HelpPanel);
}
void HelpPanel::Close() { AppearEffect(AppearType::SHRINK).EasyTurnOut(Object(), tween_); }
