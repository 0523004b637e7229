#include "engine/Scenes.h"
#include "ui/UIManager.h"

void UIManager::LoadLevel(const std::string& sceneName) { Scenes::Load(sceneName); }

void UIManager::BackViewWithLoading(Rec<BaseController> controller) {
  const BaseController& wanted = *controller;
  while (UIList().size() > 1) {
    Rec<BaseController> top = UIList().back();
    if (const BaseController* c = top.get(); c && typeid(*c) == typeid(wanted)) return top->DoShow(nullptr, nullptr);
    Close(top);
  }
  NextMoudle(controller);
}
