#pragma once
#include "config/DbUtil.h"
#include "engine/Callback.h"
#include "entities/BattleField.h"

// Answers for the next wave as ReqBattle does, but from records by wave number and without a server: waves that were saved
// from a running game go into the archive's "BattleField<wave>.xml".
struct ReqBattleLocal {
  static void Save(const Rec<BattleField>& bf, int wave) { DbUtil::Save(bf, std::to_string(wave)); }
  static Rec<BattleField> Load(int wave) { return DbUtil::LoadFromAssets<BattleField>(std::to_string(wave)); }
  // At once. Throws, and calls nobody, when there is no such wave.
  static void PveNext(const Callback<Rec<BattleField>>& done, int64_t, int wave) { done(Load(wave)); }
};
