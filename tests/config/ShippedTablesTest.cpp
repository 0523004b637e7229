/*
 * Goes through the rows of the shipped tables and looks up the ids they hold in the other tables,
 * using the same XmlSysConfig lookups throughout except where duplicates must stay visible. The
 * fixture loads the tables before each test. Ids that are computed from others, such as a
 * character's card, are computed here again, so a change of such a formula has to be made here as
 * well.
 */
#include <set>

#include "config/DbUtil.h"
#include "config/XmlSysConfig.h"
#include "entities/Award.h"
#include "entities/Combine.h"
#include "entities/FuncMall.h"
#include "entities/GateDefine.h"
#include "entities/GateLoot.h"
#include "entities/GateTalkInfo.h"
#include "entities/GateTalkModel.h"
#include "entities/HouseItem.h"
#include "entities/HouseSet.h"
#include "entities/ItemBase.h"
#include "entities/LvConst.h"
#include "entities/Mall.h"
#include "entities/NpcRole.h"
#include "entities/OpenLevelDefine.h"
#include "entities/RelationConf.h"
#include "entities/RoleConfig.h"
#include "entities/RoleGarmentConf.h"
#include "entities/SkillConst.h"
#include "entities/WeightAward.h"
#include "SetTables.h"
#include "Stepped.h"

namespace Xml = XmlSysConfig;

// The tables are edited by hand: what one names must stand in the other, and ranges that the rules count on be whole.
struct ShippedTables : Stepped {
  void SetUp() override {
    Stepped::SetUp();
    UseShippedTables();
  }
};

TEST_F(ShippedTables, GatesStandInOrderWithEnemiesChestsAndLootThatExists) {
  // Counts along with the rows: ids must run 1, 2, 3 in the table's own order, without gaps or
  // repeats.
  int gateId = 0;
  for (auto& gate : Xml::GateDefine()) {
    SCOPED_TRACE(gate->gateId);
    EXPECT_EQ(gate->gateId, ++gateId);
    // A hundred gates to a chapter: gate 100 gives 99 / 100 + 1 = 1, gate 101 gives 2.
    EXPECT_EQ(gate->chapterId, (gateId - 1) / 100 + 1);
    // Holds both ways: the last gate of a section has a door type, and no other gate has one.
    EXPECT_EQ(gate->doorType != 0, gate->gateId == gate->sectionMaxGateId);
    for (int mode : {0, 1}) EXPECT_FALSE(Xml::ShowNpcRole(gateId, mode).empty());
    for (auto& loot : {gate->normal, gate->elite})
      for (auto& award : loot->itemList) EXPECT_TRUE(Xml::ItemDict().contains(award->itemId)) << award->itemId;
  }
  // The counter now holds the number of gates, so the last chapter must be full. A table without
  // rows would get this far; the next check asks for some.
  EXPECT_EQ(gateId % 100, 0);
  EXPECT_EQ(Xml::StructGateDefine(13).size(), 10);  // season 2, chapter 3
}

TEST_F(ShippedTables, CharactersHaveSkillsCardsAndClothes) {
  std::set<int> skills;
  for (auto& skill : Xml::SkillList()) skills.insert(skill->id);
  for (auto& role : Xml::RoleList()) {
    SCOPED_TRACE(role->name);
    for (int skill : {role->skill1, role->skill2, role->skill3, role->skill4}) {
      EXPECT_TRUE(skills.contains(skill)) << skill;
      // The key is the skill's id times 1000 plus 1: skill 12 needs 12001.
      EXPECT_TRUE(Xml::SkillLevelList().contains(skill * 1000 + 1)) << skill;
    }
    // Item ids follow from the character: id 7 needs item 3070. The next line goes by starId
    // instead, where 7 needs 7060.
    EXPECT_TRUE(Xml::ItemDict().contains(3000 + 10 * role->id));
    EXPECT_TRUE(Xml::ItemDict().contains(6990 + 10 * role->starId));
    EXPECT_TRUE(Xml::FindRoleGarmentDefaultSuit(role->id));
    for (bool shift : {false, true}) EXPECT_TRUE(Xml::FindAttackConstById(role->id, shift));
  }
  // A 0 is a place in the bond that no one fills; any other number must be a known role.
  for (auto& bond : Xml::RelationConf())
    for (int role : {bond->role1, bond->role2, bond->role3, bond->role4})
      EXPECT_TRUE(!role || Xml::GetRoleConfig(role)) << bond->name;
  for (auto& recipe : Xml::CombineList())
    for (auto& part : recipe->baseInfo) EXPECT_TRUE(Xml::ItemDict().contains(part->itemId)) << part->itemId;
}

TEST_F(ShippedTables, OffersHaveNumbersOfTheirOwn) {
  std::set<int> numbers;
  // Read as the plain list of rows: a lookup by mallId would keep one of two twins and hide the
  // clash.
  const auto table = DbUtil::LoadConfig<Mall>();
  for (auto& offer : table->list)
    EXPECT_TRUE(numbers.insert(offer->mallId).second)
        << "two offers are called " << offer->mallId << ": " << offer->name;
}

TEST_F(ShippedTables, WhatTheRulesCountOnIsThere) {
  std::set<int> groups;
  for (auto& piece : Xml::HouseSet()) {
    groups.insert(piece->groupId);
    EXPECT_TRUE(Xml::FindHouseItemById(piece->id));
  }
  // Compared whole, so a seventh group fails as much as a missing one.
  EXPECT_EQ(groups, (std::set{1, 2, 3, 4, 5, 6}));
  // Starts at the second row to have one before it. Equal values fail too: experience must grow
  // with each level.
  for (int i = 1; i < Xml::LvConstList().size(); ++i)
    EXPECT_GT(Xml::LvConstList()[i]->exp, Xml::LvConstList()[i - 1]->exp);
  for (const char* price :
       {"SAMSARA", "REFRESH_PET", "JINJIE-0", "JINJIE-20", "SHAPE-SHIFTING-0", "STRENGTH-350", "FIGHTSTAR-1-2"})
    EXPECT_TRUE(Xml::ShowFuncMall(price)) << price;
  std::set<std::string> features;
  for (auto& feature : Xml::OpenLevelDefineList()) features.insert(feature->ico);
  for (const char* key : {"compound", "radar", "dollhouse", "furniture", "league", "challenge"})
    EXPECT_TRUE(features.contains(key)) << key;
  // These talks belong to no gate of the map, whose ids start at 1. A row with the right id but no
  // talks does not count.
  for (int gate : {-100, -101, -102, -103})
    EXPECT_TRUE(Xml::GateTalkInfo().Find([&](auto& talk) { return talk->gateId == gate && !talk->gateTalks.empty(); }))
        << gate;
}
