/*
 * Declares the mail box screen, which rows and panels call back: rows through Open, panels through
 * CloseDetail and InitData once a mail has been dealt with.
 */
#pragma once
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "entities/Mail.h"
#include "entities/PvpRecord.h"
#include "features/social/mail/EmailController.h"
#include "features/social/mail/MailPanels.h"

class EmailView : public EasyBaseView<EmailController> {
 public:
  FIELD(Label, lbTitle);
  FIELDS(Toggle, toggleList);
  FIELD(ScrollView, list);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, item);
  FIELD(SceneObject, noEmail);
  FIELD(SceneObject, goBottomBar);
  FIELD(Button, GetAllBtn);
  FIELD(Button, DeleteAllBtn);
  FIELD(SceneObject, nothingOpen);
  FIELD(EmailDisplayMessage, edm);
  FIELD(RobDisplayMessage, robView);
  FIELD(EmailPay, payView);

  void InitView() override;
  void InitData() override;  // also after each change
  HANDLER(OnTab, const UiEvent& e);
  HANDLER(OnClickGetAll);
  HANDLER(OnClickDeleteAll);

  void Open(const Rec<Mail>& mail);
  void Open(const Rec<PvpRecord>& report);
  void CloseDetail();

 private:
  void GetMailListData(const List<Mail>& mails, const List<PvpRecord>& reports);
  void InitScrollViewByType();
  template <class T>
  void Fill(List<T> some);
  void ShowOpened(const Rec<Mail>& mail);
  void UpdateRedPointInfo();
  List<Mail> _mailList, _payList;
  List<PvpRecord> _robList;
  // Is 0 while nothing is open. Mails and reports share it, so it has to be reset when the tab
  // changes.
  int64_t opened = 0;  // the mail or report that lies open
  // Starts at -1, which matches no tab, so the first draw does not try to keep a scroll position.
  int shown = -1;      // the tab whose list stands there
  Newest newest;       // of what was tapped last
};
