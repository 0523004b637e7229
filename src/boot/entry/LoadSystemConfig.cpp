/*
 * Fills the loading time with work in a fixed order: the role resources first, then the pictures,
 * then the configuration tables. ReadPersistent is a routine that hands frames back between its
 * steps, so the screen can keep drawing, and it moves the bar through ranges that join end to end,
 * from 0.05 to 0.75. Only at the very end does it tell the loading view that the work is finished.
 */
#include "boot/entry/LoadSystemConfig.h"

#include "assets/FxsLoader.h"
#include "assets/ResInstance.h"
#include "assets/TextureLoaders.h"
#include "config/DbUtil.h"
#include "config/XmlSysConfig.h"
#include "entities/ExceptionEntity.h"
#include "entities/RoleConfig.h"
#include "net/ManagedException.h"
#include "state/GameTool.h"
#include "ui/LoadingManager.h"

namespace {
// Reading a table once loads it and builds its indexes.
void (*const kBatches[])() = {
    [] {
      XmlSysConfig::SkillList(), XmlSysConfig::houseItem(), XmlSysConfig::roleGarment(), XmlSysConfig::GateDefine();
    },
    [] {
      XmlSysConfig::GateStarAward(), XmlSysConfig::CombineList(), XmlSysConfig::PermitQuestDefines();
      XmlSysConfig::RoleEquipList(), XmlSysConfig::RelationConf();
    },
    [] { XmlSysConfig::SkillLevelList(); },
    [] {  // texts of error codes: these replace the built-in ones
      // When the table cannot be had, nothing is added and the built-in texts stay.
      if (auto texts = DbUtil::LoadConfig<ExceptionEntity>())
        for (auto& row : texts->list) ManagedException::getInstance().AddMoreException(row->code, row->info);
    },
    [] { XmlSysConfig::NcpRoleList(), XmlSysConfig::AttackConstList(); },
    [] {
      XmlSysConfig::ItemList(), XmlSysConfig::RoleBaseList(), XmlSysConfig::ActiveDefineList();
      XmlSysConfig::TaskDefineList(), XmlSysConfig::AchieDefineList();
    },
};

// They load beside everything else.
void WarmUpPictures() {
  auto warmUp = [](const std::string& path) { GameTool::WarmUpAddressableTextureAsync(path); };
  for (const char* name : {"Activity/direct1", "Activity/direct2", "Activity/direct3", "Activity/direct4"})
    warmUp(GameTool::GetBigBackground(name));
  for (auto& role : XmlSysConfig::RoleList())
    if (role->display) warmUp(GameTool::GetBigHeadIconByItemId(role->id));
}
}  // namespace

Routine LoadSystemConfig::ReadPersistent(Ref<LandLoadingView> llv) {
  LoadingManager::SubLoad(0.05f, 0.2f);
  auto loader = New<FxsLoader>();
  LoadingManager::SubLoad(0.2f, 0.6f);
  co_await loader->LoadDefaultRoleRes();
  LoadingManager::SubLoad(0.6f, 0.65f);
  WarmUpPictures();
  co_await EndOfFrame();
  // A batch is the unit between two frames: a table added to a batch lengthens that frame, while a
  // batch of its own costs one frame more.
  for (auto read : kBatches) {
    read();
    co_await EndOfFrame();
  }
  LoadingManager::SubLoad(0.65f, 0.75f);
  LoadingManager::EasyMove(0.8f);
  llv->LoadFileFinish();
}
