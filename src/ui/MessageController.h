#pragma once
#include <string>

#include "engine/Callback.h"
#include "net/List.h"
#include "state/GlobalManager.h"

class MessagerView;
struct Award;

// The one modal message box: a title, a text, and one button or two. There is no queue: a new request changes the open
// box, or is refused by the box's level.
//   Dialog().Show("体力不足");
//   Dialog().Show("", "是否离开家族？", On(this, &LeagueView::Leave), {});
class MessageController : public Living {
 public:
  // One button. An empty title is "提示".
  void Show(const std::string& content, Callback<> actionOK = {}) { Show("", content, actionOK); }
  void Show(const std::string& title, const std::string& content, Callback<> actionOK);
  void ShowPro(const std::string& content, Callback<> actionOK);  // over all that may be replaced

  // Two buttons. An empty caption keeps the one that the box has.
  void Show(const std::string& title, const std::string& content, Callback<> actionOK, Callback<> actionCancel);
  void Show(const std::string& title, const std::string& content, const std::string& ok, const std::string& cancel,
            Callback<> actionOK, Callback<> actionCancel);
  void ShowPro(const std::string& title, const std::string& content, Callback<> actionOK, Callback<> actionCancel,
               int level);
  void ShowPro(const std::string& title, const std::string& content, Callback<> actionOK, Callback<> actionCancel,
               const std::string& ok, const std::string& cancel, int level);

  void Show(const std::string& title, const List<Award>& awards);  // things, and one button
  void Show();                                                     // for functions that are not open yet
  void ShowADSweep(const std::string& title, const std::string& content, Callback<> actionOK, Callback<> actionCancel,
                   bool isADSweep);  // a third button sweeps for an advertisement
  // Diamonds are missing: offers the charge screen, or says so where charging is hidden.
  // Offers the way to the charge screen. Where charging is hidden, a line says what is missing.
  void OfferCharge(const std::string& missing, const std::string& title, const std::string& text,
                   const std::string& okLabel, Callback<> open);
  void ShowChargeDialog(const std::string& text, int panelType, const std::string& okLabel,
                        const std::string& errorLabel);

  enum Level { kOrdinary = 0, kRetry = 8, kStays = 10 };
  Ref<MessagerView> view();                   // the open box, or a new one; none without a UI root
  bool IsOpen() const;                        // the player has a message before him
  void Withdraw(const std::string& content);  // closes the box if it still asks this: no answer is needed any more
  void ForgetPlayer() {}

 private:
  void One(int level, const std::string& title, const std::string& content, Callback<> actionOK);
  void Two(int level, const std::string& title, const std::string& content, const std::string& ok,
           const std::string& cancel, Callback<> actionOK, Callback<> actionCancel);
  Ref<MessagerView> _view;
};
inline MessageController& Dialog() { return *GlobalManager::instance->messageController; }
