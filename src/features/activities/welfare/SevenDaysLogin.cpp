/*
 * Lists the login packs and shows the character that the player is working towards. Load asks for
 * the packs. The reply picks the character from the list in its received order, then sorts a copy
 * for the grid, so the two steps must not be swapped. A claim, with an ad first where both
 * switches allow it, stores the new sevenDays record and leads back to Load, which chooses the
 * character afresh from that record.
 */
#include "config/XmlSysConfig.h"
#include "entities/Award.h"
#include "entities/PlayerExtra.h"
#include "entities/RoleConfig.h"
#include "entities/SevenDays.h"
#include "features/activities/ActivityItem.h"
#include "features/activities/Obtained.h"
#include "features/activities/SortBy.h"
#include "features/activities/welfare/WelfarePanel.h"
#include "features/characters/ModelAnimationControl.h"
#include "features/characters/RoleNameRebirthColor.h"
#include "requests/ReqSevenDays.h"
#include "state/GameTool.h"
#include "ui/FillGrid.h"
#include "ui/StageView.h"

namespace {
constexpr int kDays = 7;

// A pack for each of the first seven days, and the character to whom they lead.
class SevenDaysLogin : public WelfarePanel {
 public:
  FIELD(SceneObject, sevenDaysGrid);
  FIELD(SceneObject, sevenDaysItem);
  FIELD(SceneObject, sevenDaysModelUI);
  FIELD(Sprite, roleType);
  FIELD(Sprite, starIcon);
  FIELD(Sprite, classIcon);
  FIELD(Label, roleName);
  FIELD(Sprite, roleFrame);
  FIELD(Sprite, roleBg);
  FIELD(StageView, sevenDaysModelPos);
  void Load() override { ReqSevenDays().Query(On(this, &SevenDaysLogin::ShowSevenDaysPanel)); }

 private:
  void ShowSevenDaysPanel(const List<AwardPack>& awardPackList);
  void SetModelUI(const Rec<RoleConfig>& role);
  void OnClickSevenDaysGetAward(int day);
  void GetLoginAward(int day);
};
COMPONENT(SevenDaysLogin);

// Gives the first award in the pack that is a character's card, or 0 if it has none.
int RoleIn(const AwardPack& pack) {
  for (const Rec<Award>& award : pack.awards)
    if (int role = RoleOfCard(award->itemId)) return role;
  return 0;
}
// The next one that is to come, else the last one that came.
int GetRoleId(const List<AwardPack>& packs, int getDay) {
  // Clamped to the last day and to the last pack. With getDay 3 and seven packs the search starts
  // at index 3, the fourth pack, and with getDay 7 at index 6. An empty list would give -1, so
  // callers must rule it out.
  const int from = std::min({getDay, kDays - 1, packs.size() - 1});
  for (int i = from; i < packs.size(); ++i)
    if (int role = RoleIn(*packs[i])) return role;
  for (int i = from; i >= 0; --i)
    if (int role = RoleIn(*packs[i])) return role;
  return 0;
}
// Packs that cannot be taken yet get 3 and so sort behind those with a smaller status, which keep
// their own number.
int Rank(const Rec<AwardPack>& pack) { return pack->status == Award::CANNOT_GET ? 3 : pack->status; }

void SevenDaysLogin::ShowSevenDaysPanel(const List<AwardPack>& awardPackList) {
  if (awardPackList.empty()) return;
  const Rec<SevenDays>& days = UserInstance::instance->playerExtra->sevenDays;
  // Counts the unbroken run of set bits from the lowest one: 0b0111 gives 3, and 0b0101 gives 1
  // because the gap ends the run.
  const int roleId = GetRoleId(awardPackList, std::countr_one(static_cast<unsigned>(days->status)));
  // Leaving here or above keeps loaded_ false, so the next Open asks the server again.
  if (!roleId) return;
  List<AwardPack> sorted = awardPackList;
  SortBy(sorted, &Rank);
  const bool ads = ADPlayHelper::IsOpen() && UserInstance::instance->playerExtra->sevenOpen;
  FillGrid<ActivityItem>(sevenDaysGrid, sevenDaysItem, sorted, [&](ActivityItem& row, const Rec<AwardPack>& pack) {
    row.InitItem("第" + std::to_string(pack->id) + "天", "可领取", "加油领取", pack,
                 On(this, &SevenDaysLogin::OnClickSevenDaysGetAward), ads);
  });
  // Looks at the first row alone, so it depends on the sort having put a claimable pack there.
  Points().hasSevenDaysAward = sorted[0]->status == Award::CAN_GET;
  loaded_ = true;
  if (Rec<RoleConfig> role = XmlSysConfig::GetRoleConfig(roleId)) SetModelUI(role);
}

void SevenDaysLogin::SetModelUI(const Rec<RoleConfig>& role) {
  roleType->SetName(std::string(role->isMaster ? "human" : "fairy") + (role->sex == 1 ? "_male" : "_female"));
  starIcon->SetName("element_" + std::to_string(role->element));
  classIcon->SetName("class_" + std::to_string(role->roleClass));
  roleName->SetText(role->name);
  roleName->SetColour(RoleNameRebirthColor::GetInkByQuality(role->quality));
  roleFrame->SetName("headframe_0" + std::to_string(role->quality));
  roleBg->SetName("headframe_bg_0" + std::to_string(role->quality));
  sevenDaysModelUI->SetActive(true);
  ModelAnimationControl::ShowForActivity(sevenDaysModelPos->Place(), role);
}

void SevenDaysLogin::OnClickSevenDaysGetAward(int day) {
  if (!ADPlayHelper::IsOpen() || !UserInstance::instance->playerExtra->sevenOpen) return GetLoginAward(day);
  ADPlayHelper::CallPlayAD(AdConfig::TYPE_LOGIN_AWARD_AD, On(this, [this, day] { GetLoginAward(day); }));
}
void SevenDaysLogin::GetLoginAward(int day) {
  // Replaces the shared record from the reply, since ShowSevenDaysPanel reads the day bits from
  // there and not from the pack list.
  auto state = [](const List<Award>&, const Rec<SevenDays>& days) {
    UserInstance::instance->playerExtra->sevenDays = days;
  };
  auto show = [this](const List<Award>& list) { ShowObtained(list, On(this, &SevenDaysLogin::Load)); };
  ReqSevenDays().ReceiveAward(On(this, state, show), day, 0);
}
}  // namespace
