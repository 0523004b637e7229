#pragma once
#include "entities/Award.h"
#include "net/List.h"
#include "ui/EasySmallController.h"

class MessageItemView;
class MessageItemTextView;

// The pop-up of things obtained. While it is open, a new request fills it anew, and what should have followed the old
// one is dropped. What is asked for before anybody has seen it is shown together. Screens use ShowAwards and Claimed
// (ui/Awards.h).
class MessageItemController : public EasySmallController<MessageItemView> {
 public:
  void Show(const List<Award>& list, Callback<> actionOK = {});
  // With a second button, which doubles the awards for an advertisement.
  void ShowDoubleAward(const List<Award>& list, Callback<> actionOK, Callback<> actionDouble);
  Ref<MessageItemView> view() const;  // while it is open
  void CloseWindow();                 // without what should have followed

 private:
  struct Request {
    List<Award> awards;
    Callback<> ok, twice;
    bool canDouble;
  };
  void Fill(Request request);
  void Join(const Request& more);
  Request coming_;           // what the pop-up will show that is still loading
  Ref<UIManager> comingTo_;  // the scene's for which it loads, or none
};

// The same for one line of text, after a league has risen for example.
class MessageItemTextController : public EasySmallController<MessageItemTextView> {
 public:
  void Show(const std::string& content, Callback<> actionOK = {});
  void CloseWindow();
};
