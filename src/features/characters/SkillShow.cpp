/*
 * Shows a character's skills and raises them, one by holding its plus or all in one go. Show gives
 * each item an index, which picks the skill, its level and the grade that opens it. While the plus
 * is held an item only counts, letting showLevel_ run ahead of level_, the last level known from
 * the server. The count goes out as one request shortly after the release, or at once when the
 * item is disabled or given another character.
 */
#include "features/characters/SkillShow.h"

#include "assets/SoundLoaders.h"
#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "entities/PlayerRole.h"
#include "entities/RoleConfig.h"
#include "entities/SingleSkillLevel.h"
#include "entities/SkillConst.h"
#include "entities/SkillInfo.h"
#include "features/characters/Growth.h"
#include "features/characters/RoleShowView.h"
#include "requests/ReqRole.h"
#include "state/CostHelper.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/MsgToastController.h"

namespace {
COMPONENT(SkillItem);
COMPONENT(SkillShow);

// This table and the two below run in parallel by the item's index, so they must be reordered
// together. Index 2, for example, needs rebirth 3 and uses skill3 and skill3Level.
constexpr int kOpensAt[] = {0, 2, 3, 5};  // grades
constexpr int PlayerRole::* kLevels[] = {&PlayerRole::skill1Level, &PlayerRole::skill2Level, &PlayerRole::skill3Level,
                                         &PlayerRole::skill4Level};
constexpr int RoleConfig::* kSkills[] = {&RoleConfig::skill1, &RoleConfig::skill2, &RoleConfig::skill3,
                                         &RoleConfig::skill4};
constexpr float kStep = 0.65f, kSend = 0.3f, kEffect = 1.96f;  // seconds
constexpr const char* kTooHigh = "技能等级不能超过当前人物等级";

void OfferGold() { Growth::OfferGold("您的金币不足，快去购买吧！", "购买"); }

// A refusal is silent, and takes the levels back that were only counted.
struct Quietly : SimpleContext {
  explicit Quietly(Callback<> refused) : refused_(std::move(refused)) {}
  void OnManagedFailed(const Rec<BizException>& failure) override {
    SimpleContext::OnReadResponseFailed(failure);
    refused_();
  }

 private:
  Callback<> refused_;
};
}  // namespace

std::string SkillShow::ShowEffectStr(const SkillConst& skill, int level) {
  const auto& levels = XmlSysConfig::SkillLevelList();
  // A skill at level 0 is described with the values of level 1. A missing row ends in the text for
  // no data.
  auto found = levels.find(SingleSkillLevel::GetKey(skill.id, std::max(level, 1)));
  const auto parts = found == levels.end() ? std::vector<std::string>() : Texts::Split(found->second, ",");
  if (parts.empty()) return "无数据";
  const std::vector<Texts::Value> values(parts.begin(), parts.end());
  return Texts::FormatAll(skill.effect, values.data(), values.size());
}

// --- One skill

void SkillItem::Init(SkillShow& tab, const Rec<RoleConfig>& role, int index) {
  // Has to come before the fields change, as the levels still counted belong to the old roleId_
  // and skill_. On the first call nothing is counted and it returns without touching them.
  SendCounted();
  const int skillId = (*role).*kSkills[index];
  auto skill = XmlSysConfig::SkillList().Find([=](auto& row) { return row->id == skillId; });
  if (!skill) return;
  const Rec<PlayerRole> own = UserInstance::MyRole(role->id);
  tab_ = &tab, skill_ = skill;
  roleId_ = role->id;
  open_ = own && own->rebirth >= kOpensAt[index];
  // The character's own level is the ceiling for her skills; without a record everything stays at
  // 0 and closed.
  maxLevel_ = own ? own->level : 0;
  showLevel_ = level_ = own ? (*own).*kLevels[index] : 0;
  UpdateItemView();
}

void SkillItem::UpdateItemView() {
  lbName->SetText(skill_->name);
  lbEffect->SetText(SkillShow::ShowEffectStr(*skill_, level_));
  ShowLevel();
  for (SceneObject* part : {&lbLevel->Object(), goCost.get(), btnUpGrade.get()}) part->SetActive(open_);
  goLock->SetActive(!open_);
  spIcon->InitSkillTexture(std::to_string(skill_->id));
  // An open skill that is still at level 0 is grey too.
  spIcon->TurnGray(!open_ || !level_);
  spIcon->frame->SetName(open_ ? "Skill box" : "Skill box2");
}
void SkillItem::ShowLevel() {
  lbLevel->SetText(fmt::format("Lv {}", showLevel_));
  // The price follows the counted level, so it moves along while the plus is held.
  lbCost->SetText(GameTool::DisplayValueResource(CostHelper::SkillCostByLevel(showLevel_)));
}

void SkillItem::OnPress(const UiEvent& e) {
  if (e.on && skill_) tab_->ShowSkill(*skill_, level_);
  else tab_->skillShowPanel->SetActive(false);
}

// --- Counting levels while the plus is held

void SkillItem::AddButtonPressEvent(const UiEvent& e) {
  isPressing_ = e.on;
  // With nextTime_ at 0 the first level counts on the next Update, the others every kStep: holding
  // for 1.5 seconds counts at about 0, 0.65 and 1.3, three levels. The wait before sending starts
  // over too, so a new press within it adds to the same batch.
  nextTime_ = 0, sendTime_ = kSend;
}

void SkillItem::Update() {
  const float passed = Clock::Delta();
  if (isPressing_) {
    // When the count stops itself for want of gold or level, isPressing_ falls, and the other
    // branch sends what was counted so far.
    if ((nextTime_ -= passed) < 0) nextTime_ = kStep, DoShowLabelAndAdd();
  } else if (addLevel_ && (sendTime_ -= passed) <= 0) SendCounted();
}

void SkillItem::DoShowLabelAndAdd() {
  const int cost = CostHelper::SkillCostByLevel(showLevel_);
  if (UserInstance::UserData()->gold < cost) {
    isPressing_ = false;
    return OfferGold();
  }
  // showLevel_ includes the unsent levels: a skill at 8 on a character of level 10 stops here
  // after two.
  if (showLevel_ >= maxLevel_) {
    isPressing_ = false;
    return Toast(kTooHigh);
  }
  ++showLevel_, ++addLevel_;
  ShowLevel();
}

void SkillItem::SendCounted() {
  isPressing_ = false;
  if (!addLevel_) return;
  auto takeBack = [this, id = roleId_] {
    // addLevel_ was emptied at sending and may have been counted up again since. At level 5 with
    // three levels refused and one counted meanwhile, 6 shows, so the new one survives.
    if (id == roleId_) showLevel_ = level_ + addLevel_, ShowLevel();
  };
  Send(std::exchange(addLevel_, 0), New<Quietly>(On(this, takeBack)));
}

void SkillItem::Send(int levels, Rec<RemoteContext> context) {
  fxs->SetActive(false);
  auto raised = [this, id = roleId_](const Rec<SkillInfo>& info) {
    if (id == roleId_) UpSkillCallBack(info);  // else somebody else shows by now
  };
  ReqRole(context).UpSkillLevel(On(this, raised), roleId_, skill_->id, levels);
}

void SkillItem::UpSkillCallBack(const Rec<SkillInfo>& info) {
  // Levels counted while the request was under way stay on top: a reply of 8 with two unsent shows
  // 10.
  level_ = info->level, showLevel_ = level_ + addLevel_;
  UpdateItemView();
  fxs->SetActive(true);
  // Otherwise the timer of an earlier raise would hide the new effect too soon.
  CancelInvoke(&SkillItem::HideEffect);
  Invoke(&SkillItem::HideEffect, kEffect);
  tab_->roleShow->UpdateRedPointInfo();
  GameTool::PlaySoundEffect("uiCommon/SkillLevelUp");
}

// --- All of them

void SkillShow::Show() {
  allSkillBtn->SetActive(isHave);
  skillShowPanel->SetActive(false);
  // The index reaches into tables of four, so SkillList may hold no more than four items.
  for (int i = 0; i < static_cast<int>(SkillList.size()); ++i) SkillList[size_t(i)]->Init(*this, playConfig, i);
}

void SkillShow::ShowSkill(const SkillConst& skill, int level) {
  showName->SetText(fmt::format("{}   Lv {}", skill.name, level));
  showDes->SetText(skill.info + "\n" + ShowEffectStr(skill, level));
  skillShowPanel->SetActive(true);
}

void SkillShow::OnClickLevelup() {
  // During the guide no question is asked, and the levels are raised straight away.
  if (!UserInstance::Guider().IsNotInGuide()) return LevelupAll();
  AskOncePerLogin("skillAll",
                  "将消耗金币从第一个技能开始提升等级，直到提升至当前最高等级或金币不足时停止；是否继续升级？",
                  On(this, &SkillShow::LevelupAll));
}

void SkillShow::LevelupAll() {
  const Rec<PlayerRole> role = Role();
  // Counted down here because no reply has come in yet. With 100 gold and steps of 40, 50 and 60
  // the first skill gets two levels and leaves 10 for the next.
  int64_t gold = UserInstance::UserData()->gold;  // what the skills before have left
  bool canRise = false, canPay = false;
  for (const auto& skill : SkillList) {
    // Without a record no skill was opened by Init, so the first test skips the item before role
    // is read.
    if (!skill->IsOpen() || skill->Level() >= role->level) continue;
    canRise = true;
    int levels = 0;
    for (int level = skill->Level(); level < role->level; ++level, ++levels) {
      const int cost = CostHelper::SkillCostByLevel(level);
      // Ends this skill only; a later one with a cheaper step may still be raised.
      if (cost > gold) break;
      gold -= cost;
    }
    // Nothing was added to showLevel_ for these levels, so a refusal has nothing to take back and
    // the default context will do.
    if (levels) canPay = true, skill->Send(levels, DefaultContext::GetDefault());
  }
  // Either message appears only when nothing at all was sent: no open skill below the character's
  // level, or not one step affordable.
  if (!canRise) Toast(kTooHigh);
  else if (!canPay) OfferGold();
}
