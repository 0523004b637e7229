/*
 * Binds the labels, pictures and buttons of the profile page and declares the moves between its
 * main panel and those laid over it. Handlers open a panel through Show, and the panels call the
 * public ClosePanel when they finish. Both work on open, the one record of what covers the main
 * panel.
 */
#pragma once
#include "engine/ui/ProgressBar.h"
#include "features/social/profile/ArmyInformationController.h"
#include "features/social/profile/CharmPanels.h"
#include "features/social/profile/DecorationPanel.h"
#include "features/social/profile/ProfilePanels.h"
#include "ui/SystemConfig.h"

class ArmyInformationView : public EasyBaseView<ArmyInformationController> {
 public:
  FIELD(SceneObject, panel_teamInfo);
  FIELD(UITexture, sprite_head);
  FIELD(UITexture, tex_headBg);
  FIELD(UITexture, stage);
  FIELD(Label, label_name);
  FIELD(Label, label_id);
  FIELD(Label, label_soicety);
  FIELD(Label, label_maxLv);
  FIELD(Sprite, label_vipLevel);
  FIELD(UITexture, sprite_titleRole);
  FIELD(Label, label_process);
  FIELD(ProgressBar, processbar);
  FIELD(Label, label_fightStr);
  FIELD(Label, label_sex);
  FIELD(Sprite, icon_sex);
  FIELD(Label, label_face);
  FIELD(SceneObject, buttonActivitionCode);

  FIELD(ModifyNickName, panel_modifyNickName);
  FIELD(ModifySex, panel_modefySex);
  FIELD(SelectArmyImage, panel_modifyHeadImg);
  // The same component serves twice. Each opening tells it which kind to list, here backgrounds
  // and below head frames.
  FIELD(DecorationPanel, panel_modifyBgImg);
  FIELD(DecorationPanel, panel_modifyHeadBgImg);
  FIELD(ConvertCode, panel_convertCode);
  FIELD(LookTeamFace, panel_teamFace);
  FIELD(TitleInfor, panel_detailTitleInfo);
  // Parent of the settings prefab, which is cloned under it.
  FIELD(SceneObject, panel_system);

  void InitView() override;
  void InitData() override;

  HANDLER(OnClickModifyNickNameButton);
  HANDLER(OnClickModifySexButton);
  HANDLER(OnClickChangeImageButton);
  HANDLER(OnClickChangeBgButton);
  HANDLER(OnClickChangeHeadBgButton);
  HANDLER(OnClickSystemConfigButton);
  HANDLER(OnClickConvertCodeButton);
  HANDLER(OnClickDetailTitleButton);
  HANDLER(OnClickTeamFaceButton);
  HANDLER(OnClickPrivacyButton);
  HANDLER(OnClickCancellation);
  HANDLER(OnClickStrong);
  HANDLER(Logout);
  HANDLER(ClosePanel);  // whichever is open

 private:
  void UpdateArmyInfor();
  // Null means back to the main panel, which is then redrawn.
  void Show(SceneObject* panel);
  Ref<SceneObject> open;  // over the main panel
  // Null until the settings are first opened, then reused.
  Ref<SystemConfig> systemConfig;
};
