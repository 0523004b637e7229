/*
 * Fills the player's profile page and swaps the panels that lie over its main one. A button
 * handler passes its panel to Show, which hides the one before and records the new one in open,
 * and the panel then loads its data. ClosePanel reads open to decide whether to run the
 * controller's callback, leave the page or return to the main panel. That return goes through
 * Show(nullptr), which redraws the main panel from the shared player data, so a change must be
 * stored there before its panel closes.
 */
#include "features/social/profile/ArmyInformationView.h"

#include "boot/login/NoticeManager.h"
#include "boot/login/NoticeView.h"
#include "engine/Settings.h"
#include "entities/ActivityControl.h"
#include "entities/Player.h"
#include "entities/PlayerExtra.h"
#include "features/collection/StrongController.h"
#include "state/GameTool.h"
#include "state/GlobalManager.h"
#include "state/PlayerRoleInfo.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"
#include "ui/NameLabel.h"
#include "ui/Open.h"
#include "ui/UIManager.h"

SCREEN(ArmyInformationController, ArmyInformationView, Window, PrefabAttr("Army/Prefab_ArmyInformation", REMOTE),
       NoStaticTop);

void ArmyInformationView::InitView() {
  const Rec<ActivityControl> codes = UserInstance::instance->playerExtra->activityList.Find(
      [](auto& a) { return a->id == ActivityControl::TYPE_显示激活码兑换; });
  // The code button is hidden only when the activity is listed and inactive; with no such entry it
  // stays visible.
  buttonActivitionCode->SetActive(!codes || codes->isActive);
  if (GetController()->defalutPanel == ArmyInformationController::kTitles) OnClickDetailTitleButton();
  // Comes after the titles check, so if the controller asks for both, the charm panel replaces the
  // titles.
  if (GetController()->IsFromPetPreFightPanel) OnClickTeamFaceButton();
}
void ArmyInformationView::InitData() { UpdateArmyInfor(); }

void ArmyInformationView::UpdateArmyInfor() {
  const Player& p = *UserInstance::UserData()->player;
  sprite_head->mainTextureLater(GameTool::GetShowUserHeadIcon(p.head, p.headPlus));
  tex_headBg->mainTextureLaterIfExists(GameTool::GetPlayerHeadBgBig(p.headFrame));
  // A bg of 0 means that none has been chosen, and picture 1 is shown.
  stage->mainTextureLater(DecorationPanel::PictureOf(p.bg ? p.bg : 1));
  // Markup goes off before the name is set, so that characters in a player's name are not read as
  // formatting.
  label_name->SetMarkup(false), ShowName(*label_name, p.name, 160);
  label_id->SetText(p.playerId);
  label_soicety->SetText(p.leagueName.empty() ? "未加入家族" : p.leagueName);
  label_maxLv->SetText(std::to_string(p.level) + "级");
  label_vipLevel->SetName(std::to_string(p.vipLevel));
  label_process->SetText(fmt::format("{}/{}", p.exp, p.levelMaxExp));
  // Floats keep the fraction, so 500 of 1000 gives 0.5. The bar is held to at least 0.1: 30 of
  // 1000 would be 0.03 but shows as 0.1. A maximum of 0 is taken as 1 to avoid dividing by zero.
  processbar->SetValue(std::max(0.1f, static_cast<float>(p.exp) / static_cast<float>(std::max(p.levelMaxExp, 1))));
  sprite_titleRole->mainTextureLater(GameTool::GetFaceTitle(p.sex, p.faceLevel));
  label_fightStr->SetText(PlayerRoleInfo::FindAllFighting(UserInstance::instance->playerExtra->playerDefaultRole));
  label_sex->SetText(p.sex == Player::SEX_MAN ? "男" : "女");
  icon_sex->SetName(p.sex == Player::SEX_MAN ? "男生" : "女生");
  label_face->SetText(p.face);
}

// --- Panels over the main one

void ArmyInformationView::Show(SceneObject* panel) {
  // The old panel is hidden before open moves on, so no two panels opened through here overlap.
  // open is null at first and after a return to the main panel.
  if (open) open->SetActive(false);
  open = panel;
  panel_teamInfo->SetActive(!panel);
  if (panel) panel->SetActive(true);
  else UpdateArmyInfor();
}
void ArmyInformationView::ClosePanel() {
  // The panels are of different component types, so they are compared by the scene object they sit
  // on, which is what Show recorded.
  auto closes = [this](const Component& panel) { return open.get() == &panel.Object(); };
  // The callback replaces the closing altogether: the titles stay up unless it does something
  // about them.
  if (closes(*panel_detailTitleInfo) && GetController()->OverrideClickClose)
    return GetController()->OverrideClickClose();
  if ((closes(*panel_teamFace) || closes(*panel_modifyHeadBgImg)) && GetController()->IsFromPetPreFightPanel)
    return ClickBack();
  Show(nullptr);
}

void ArmyInformationView::OnClickModifyNickNameButton() {
  Show(&panel_modifyNickName->Object());
  panel_modifyNickName->UpdateDiamond();
}
void ArmyInformationView::OnClickModifySexButton() {
  Show(&panel_modefySex->Object());
  panel_modefySex->Init();
}
void ArmyInformationView::OnClickChangeImageButton() {
  Show(&panel_modifyHeadImg->Object());
  panel_modifyHeadImg->InitHeadData();
}
// The page's Show must come first: the decoration panel's Fill returns at once while its object is
// inactive, and its lists would not be filled.
void ArmyInformationView::OnClickChangeBgButton() {
  Show(&panel_modifyBgImg->Object());
  panel_modifyBgImg->Show(DecorationPanel::Background);
}
void ArmyInformationView::OnClickChangeHeadBgButton() {
  Show(&panel_modifyHeadBgImg->Object());
  panel_modifyHeadBgImg->Show(DecorationPanel::HeadFrame);
}
void ArmyInformationView::OnClickConvertCodeButton() { Show(&panel_convertCode->Object()); }
void ArmyInformationView::OnClickDetailTitleButton() {
  Show(&panel_detailTitleInfo->Object());
  panel_detailTitleInfo->UpdateCurInfo();
}
void ArmyInformationView::OnClickTeamFaceButton() {
  Show(&panel_teamFace->Object());
  panel_teamFace->Init();
}
void ArmyInformationView::OnClickSystemConfigButton() {
  // The settings prefab is cloned on the first opening and kept for later ones. Its close callback
  // leads to ClosePanel, as with the other panels.
  if (!systemConfig) {
    systemConfig =
        Template::Load("UIPrefab/Common/Prefab_SystemSetting")->Clone(panel_system.get())->Get<SystemConfig>();
    systemConfig->OnCloseCallback = On(this, &ArmyInformationView::ClosePanel);
  }
  Show(panel_system.get());
  systemConfig->Init();
}

// --- What leads away

void ArmyInformationView::OnClickPrivacyButton() {
  GlobalManager::instance->NoticeInstance->ShowNoticePanel([](NoticeView& notice) { notice.ShowPrivacy(); }, {});
}
void ArmyInformationView::OnClickCancellation() {
  // Only shows a text with the contact taken from Settings; no request is sent from here.
  Dialog().Show(
      "如您需要注销账户，请联系客服（联系方式：" + Settings::Get("supportContact") +
      "），经过验证及确认后，我们的客服人员将为您注销账户。账户注销后，我们将对您的个人信息进行删除或匿名化处理。");
}
void ArmyInformationView::OnClickStrong() { Open<StrongController>(); }
void ArmyInformationView::Logout() { UIManager::BackMainMenu(); }
