/*
 * Fills one row of the battle reports from a PvpArenaRecord and starts the replay of that fight.
 * Init keeps the record and the rank, and OnClickReplay reads both later, so a row has to be
 * filled before it can be tapped. The type of the record decides both the sentence that is shown
 * and the way the replay is fetched.
 */
#include "battle_screens/BattleStart.h"
#include "engine/draw/TextLayout.h"
#include "engine/Texts.h"
#include "entities/ArenaTopChange.h"
#include "entities/BattleField.h"
#include "features/pvp/arena/ArenaPage.h"
#include "features/pvp/SuperPvpBattleMgr.h"
#include "requests/ReqPvpRecord.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"

// A report of either arena, and the replay of its fight.

void ArenaBattleRecodeItem::Init(const Rec<PvpArenaRecord>& record, int rank) {
  par = record, Rank = rank;
  // A smaller rank is a better one: from 10 to 7 gives -3, shown as "rank_up" with 3. Without an
  // atc the change counts as 0.
  const int change = record->atc ? record->atc->nowRank - record->atc->oldRank : 0;
  upDown->SetName(change < 0 ? "rank_up" : change > 0 ? "rank_down" : "rank_unchange");
  upDownNum->SetText(std::abs(change));
  headIco->mainTextureLater(GameTool::GetBigHeadIconByItemId(record->head));
  nameLabel->SetMarkup(false);
  nameLabel->SetText(record->name), level->SetText("LV" + std::to_string(record->level));
  const TimeSpan ago = TimeSpan::OfSeconds((UserInstance::GetServerTime() - record->createTime) / 1000);
  info->SetText("[339933]" + GameTool::ShowTimeSpanReadable(ago) + "[-]" + GetInfoText(*record));
}

std::string ArenaBattleRecodeItem::GetInfoText(const PvpArenaRecord& record) {
  const bool won = record.result == PvpRecord::RESULT_WIN;
  const std::string name = "[5026eb]" + WithoutMarkup(record.name) + "[-]";
  switch (record.type) {
    case PvpRecord::TYPE_ARENA_ATTACK:
    case PvpRecord::TYPE_SUPER_ARENA_ATTACK:
      return "[2F2117]您对[-]" + name + (won ? "[2F2117]使出致命一击并获得胜利" : "[2F2117]使出致命一击但却失败了");
    case PvpRecord::TYPE_ARENA_DEFEND:
    case PvpRecord::TYPE_SUPER_ARENA_DEFEND:
      return won ? "[2F2117]您收到了[-]" + name + "[2F2117]的挑战最后却赢了"
                 : "[2F2117]您受到了[-]" + name + "[2F2117]的挑战在最后输了";
    default: return "";
  }
}

void ArenaBattleRecodeItem::OnClickReplay() {
  // This leans on the numeric order of the type constants: types below TYPE_SUPER_ARENA_ATTACK are
  // fetched as one BattleField by the record's id.
  if (par->type < PvpRecord::TYPE_SUPER_ARENA_ATTACK) {
    auto play = [this](const Rec<BattleField>& field) {
      BattleStart::Enter({.type = RoleExecuteType::PVP_PK_REPLAY, .wave = field, .rank = Rank});
    };
    return ReqPvpRecord().Playback(On(this, play), par->id);
  }
  // secondExtra is text; if it does not parse as a number, 0 is passed on.
  SuperPvpBattleMgr::superPvpBattleMgr().Replay({.enemy = par->defendId,
                                                 .first = par->battleRecordId,
                                                 .second = Texts::ParseOr<int64_t>(par->secondExtra, 0),
                                                 .enemyName = par->name},
                                                Rank);
}
