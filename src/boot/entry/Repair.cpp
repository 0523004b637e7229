#include "assets/ContentUpdate.h"
#include "boot/account/LoginHelper.h"
#include "boot/entry/GameStartUpdater.h"
#include "boot/entry/SelectServiceView.h"
#include "config/DbUtil.h"
#include "engine/Files.h"
#include "ui/MessageController.h"
#include "ui/MessagerView.h"

// The repair button throws away all that was downloaded, and begins anew at the first scene.

void SelectServiceView::ResetRes() {
  Dialog().Show("资源修复", "注意！仅在游戏画面无法正常显示时使用此功能，下次登录时将重新下载资源，确认要进行修复吗？",
                On(this, [this] { StartRoutine(DoResetRes()); }), {});
}

static void BeginAnew() {
  LoginHelper->isChannelAccountLogin = false;
  DbUtil::SetArchive({});
  ContentUpdate::Forget();
  UIManager::ClearAsset(true);
  UIManager::LoadLevel("BeginScence");
}

Routine SelectServiceView::DoResetRes() {
  GameStartUpdater::End();
  Dialog().Show("正在进行资源修复，过程中可能引起卡顿，请不要关闭游戏");
  if (auto box = Dialog().view()) box->btnKnow->Object().SetActive(false);
  co_await Seconds(1);
  for (const std::string& what :
       {DbUtil::path + "ResEntryInfo.xml", DbUtil::path, std::string(ContentUpdate::kFolder), std::string("aa/")}) {
    Files::Private().Delete(what);
    co_await EndOfFrame();
  }
  // What could not be deleted is asked for again by its hash: the box never stays without a button.
  Dialog().Show("资源修复完成，点击确定重新登录", &BeginAnew);
}
