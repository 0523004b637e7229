#include "state/GlobalManager.h"

#include "entities/OpenLevelDefine.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"

PerRun<GlobalManager> GlobalManager::instance;

void SharedBase::Keep(RecBase thing, void (*forget)(const RecBase&)) {
  thing_ = std::move(thing);
  forget_ = forget;
  GlobalManager::instance->made_.push_back(this);
}

void GlobalManager::ForgetPlayer() {
  for (size_t i = 0; i < made_.size(); ++i) made_[i]->forget_(made_[i]->thing_);
}

void GlobalManager::GoToDollHouse(const List<DollHouse>& houses, const List<PlayerRoleGarment>& garments,
                                  const Rec<PlayerFriendInfo>& friend_, bool isMyself) {
  auto opening = Hooks::OpenLevelRows().Find([](auto& row) { return row && row->ico == "dollhouse"; });
  if (opening && UserInstance::UserData()->level < opening->level) return Hooks::Toast("未达到开放等级");
  if (!houses.empty()) Hooks::VisitDollHouse(houses, garments, friend_, isMyself);
}

void GlobalManager::GoToCharget() { Hooks::OpenCharge(); }

void GlobalManager::GoToBuyDiamond() { Hooks::OfferCharge("你的钻石不足，去充点小钱吧?", "确定", "钻石不足"); }
