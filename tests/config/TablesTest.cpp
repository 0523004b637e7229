/*
 * Pins down what the table lookups answer, using tiny tables set within each test: which of two
 * equal rows wins, what an unknown key gives, and what happens while a table is missing or
 * damaged. The Saves tests then write records through DbUtil and ReqBattleLocal into a temporary
 * private folder and read them back, which fixes the file names and tells which failures give
 * nothing and which throw.
 */
#include "config/DbUtil.h"
#include "config/ReqBattleLocal.h"
#include "config/UiModel.h"
#include "config/XmlSysConfig.h"
#include "engine/TemporaryFolder.h"
#include "entities/AttackConst.h"
#include "entities/BattlePosInfo.h"
#include "entities/FuncMall.h"
#include "entities/GateDefine.h"
#include "entities/LvConst.h"
#include "entities/NpcRoleConfig.h"
#include "entities/Pack.h"
#include "entities/ResEntryInfo.h"
#include "entities/RoleConfig.h"
#include "entities/RoleRingConfData.h"
#include "entities/SuitConf.h"
#include "SetTables.h"
#include "Stepped.h"

namespace {
struct Tables : Stepped {};

TEST_F(Tables, LaterRowsReplaceEarlierOnesAndUnknownKeysAreNone) {
  SetTables(R"({
    "RoleConfig": [{"id":1,"name":"old"},{"id":2},{"id":1,"name":"new"}, null],
    "FuncMall": [{"name":"BOOK-1","price":5},{"name":"BOOK-1","price":7}],
    "AttackConst": [{"id":5,"name":"still"},{"id":5,"shift":1,"name":"moving"}],
    "LvConst": [{"lv":3,"missionBonusMulti":1200}],
    "SuitConf": [{"id":1,"itemId1":11,"itemId4":14},{"id":1,"itemId2":22}]})");
  using namespace XmlSysConfig;
  // Four entries, of which the null is dropped; the list keeps both rows with id 1.
  EXPECT_EQ(RoleList().size(), 3);
  EXPECT_EQ(GetRoleConfig(1)->name, "new");
  // Searches from the front and so finds the first row with id 1, where GetRoleConfig above gives
  // the last.
  EXPECT_EQ(FindRole(1)->name, "old");
  EXPECT_FALSE(GetRoleConfig(9));
  // An unknown id gives a blank role here, not none as GetRoleConfig does, so its fields can be
  // read at once.
  EXPECT_EQ(FindRole(9)->id, 0);
  EXPECT_EQ(ShowFuncMall("BOOK-1")->price, 7);
  // Both rows have id 5: shift is part of the key, and neither replaces the other.
  EXPECT_EQ(FindAttackConstById(5, true)->name, "moving");
  EXPECT_EQ(FindAttackConstById(5, false)->name, "still");
  EXPECT_EQ(FindLvConstExpRateByLevel(3), 1200);
  // A level without a row gets the rate 1000.
  EXPECT_EQ(FindLvConstExpRateByLevel(4), 1000);
  // Rows with the same id add up: 11 and 14 from the first, 22 from the second, with unset places
  // left out.
  EXPECT_EQ(suitConfiIdList().at(1), (List<int>{11, 14, 22}));
  // Not among the tables set above, so this value does not come from them.
  EXPECT_EQ(SkillOpenList()[3]->level, 30);
}

TEST_F(Tables, GatesByChapterInTheTablesOrder) {
  SetTables(R"({"GateDefine": [{"gateId":3,"chapterId":2,"sectionId":1},{"gateId":4,"chapterId":2,"sectionId":2},
                               {"gateId":1,"chapterId":2,"sectionId":1}]})");
  // 11 stands for chapterId 2 and sectionId 1: ten for each chapter after the first, plus the
  // section.
  auto& gates = XmlSysConfig::StructGateDefine(11);
  ASSERT_EQ(gates.size(), 2);
  // Gate 3 stays before gate 1, as written; nothing sorts by id.
  EXPECT_EQ(gates[0]->gateId, 3);
  // Counts sections, not gates: the three gates of chapter 2 lie in two.
  EXPECT_EQ(XmlSysConfig::ChapterGateDefine(2).size(), 2);
  EXPECT_TRUE(XmlSysConfig::ChapterGateDefine(7).empty());
}

TEST_F(Tables, RingValuesAreGradedWithinTheBandOfTheLevel) {
  SetTables(R"({"RoleRingConfData": [{"id":1,"vtype":7,"min":100,"max":200},{"id":2,"vtype":7,"min":5,"max":5},
                                     {"id":35,"vtype":7}]})");
  using namespace XmlSysConfig;
  struct Case {
    int lv;
    double value;
    int grade;
  };
  // Ten levels share a row: 1 to 10 use id 1, 11 to 20 use id 2. Level 21 would need id 3, which
  // is absent, and gets grade 0. Row 2 has equal bounds, a band of no width, and still gives grade
  // 1.
  for (auto [lv, value, grade] : {Case{10, 139, 1}, {1, 160, 3}, {10, 199.5, 6}, {11, 900, 1}, {21, 5, 0}})
    EXPECT_EQ(ShowRarityRingConfDataByLvAndType(lv, 7, value), grade) << lv << " " << value;
  // Level 350 falls into row 35, and so must 900: levels past the last band stay in it.
  EXPECT_EQ(ShowRoleRingConfDataByLvAndType(350, 7), ShowRoleRingConfDataByLvAndType(900, 7));
}

// A table that came too late, or was damaged, must not stay empty for the run.
TEST_F(Tables, WhatIsMissingIsEmptyReportedOnceAndReadAgain) {
  DbUtil::SetArchive({{"RoleConfig.xml", "\1damaged"}});
  EXPECT_TRUE(XmlSysConfig::RoleList().empty());
  EXPECT_FALSE(XmlSysConfig::GetRoleConfig(1));
  EXPECT_TRUE(XmlSysConfig::ItemList().empty());
  EXPECT_TRUE(XmlSysConfig::ItemList().empty());
  // Four reads, two reports: one for the damaged RoleConfig and one for the absent ItemBase list,
  // however often each is asked for.
  EXPECT_EQ(ReportCount(), 2);
  ResetReports();
  SetTables(R"({"RoleConfig": [{"id":1}]})");
  // The key that gave none above is found now, so the earlier failure was not kept as an answer.
  EXPECT_TRUE(XmlSysConfig::GetRoleConfig(1));
}

struct Saves : TemporaryFolder {};

TEST_F(Saves, AreNamedAfterRecordAndKey) {
  auto fight = New<BattlePosInfo>();
  fight->progressId = 77;
  DbUtil::Save(fight, "gate1Pdi");
  EXPECT_EQ(DbUtil::LoadData<BattlePosInfo>("gate1Pdi")->progressId, 77);
  EXPECT_TRUE(Files::Private().Exists("ResNew/BattlePosInfogate1Pdi.xml"));

  // A whole table is saved under a given file name, without which LoadConfigInData would not meet
  // it under the name of its row type.
  auto table = New<ConfigFile<ResEntryInfo>>();
  table->list.push_back(New<ResEntryInfo>());
  table->list[0]->version = "r7";
  DbUtil::Save(table, "", "ResEntryInfo.xml");
  EXPECT_EQ(DbUtil::LoadConfigInData<ResEntryInfo>()->list[0]->version, "r7");

  auto pack = New<Pack>();
  pack->goodsCount = 70000;  // more than older servers could send
  DbUtil::Save(pack);
  EXPECT_EQ(DbUtil::LoadData<Pack>()->goodsCount, 70000);

  // A save that was never written is an ordinary case and gives none; a key that climbs out of the
  // folder, or an asset that is not there, throws.
  EXPECT_FALSE(DbUtil::LoadData<BattlePosInfo>("never"));
  EXPECT_THROW(DbUtil::Save(fight, "/../../../outside"), std::runtime_error);
  EXPECT_THROW(DbUtil::LoadFromAssets<BattlePosInfo>("1"), std::runtime_error);
}

TEST_F(Saves, BattleWavesAnswerInPlaceOfTheServer) {
  auto wave = New<BattleField>();
  wave->progressId = 77;
  ReqBattleLocal::Save(wave, 2);
  // Puts the very bytes that Save wrote into the archive, so writer and reader must agree on both
  // name and format.
  DbUtil::SetArchive({{"BattleField2.xml", Files::Private().Read("ResNew/BattleField2.xml").value()}});
  int64_t got = 0;
  // Adds up instead of assigning, so a second call would show as 154.
  auto take = [&](const Rec<BattleField>& field) { got += field->progressId; };
  ReqBattleLocal::PveNext(take, 7, 2);
  EXPECT_EQ(got, 77);
  // There is no third wave: it throws before the callback runs, and the sum stays as it was.
  EXPECT_THROW(ReqBattleLocal::PveNext(take, 7, 3), std::runtime_error);
  EXPECT_EQ(got, 77);
}
}  // namespace
