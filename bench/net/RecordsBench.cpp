/*
 * Measures decoding and encoding of two large records and counts the allocations that decoding
 * needs. LoadedPlayer and LongBattle build the records from fixed numbers, so every run handles
 * the same data. Read encodes its record once and decodes the bytes repeatedly, while Write
 * encodes the record anew in each iteration.
 */
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

#include "entities/AllRecords.h"
#include "net/ReceiveMsg.h"

// Reading and writing the two largest things that travel: what a player loads after login, and a long battle.
static size_t allocations = 0;
// Replaces the global operator for the whole program, so that allocations inside the libraries
// linked with it that use new are counted too. The matching deletes must use free, since the
// memory comes from malloc.
void* operator new(size_t size) {
  ++allocations;
  return std::malloc(size);
}
void operator delete(void* p) noexcept { std::free(p); }
void operator delete(void* p, size_t) noexcept { std::free(p); }

namespace {
// Makes count new records and lets fill set each one, given its index from 0.
template <class T, class F>
List<T> Many(int count, F fill) {
  List<T> list;
  for (int i = 0; i < count; ++i) {
    Rec<T> one = New<T>();
    fill(*one, i);
    list.push_back(one);
  }
  return list;
}

Rec<PlayerRoleAttr> Attributes(int i) {
  Rec<PlayerRoleAttr> a = New<PlayerRoleAttr>();
  a->fighting = a->attack = a->defence = 1000 * i;
  // Larger than 32 bits can hold, so the longer form of a number is exercised as well.
  a->maxhp = 1LL << 33;
  return a;
}

Rec<PlayerExtra> LoadedPlayer() {
  Rec<PlayerExtra> p = New<PlayerExtra>();
  p->packList = Many<Pack>(500, [](Pack& x, int i) { x.goodsId = i, x.goodsCount = 10 * i; });
  p->fighters = Many<PlayerRole>(100, [](PlayerRole& x, int i) {
    x.roleId = i, x.level = 200;
    x.basicAttr = Attributes(i), x.attr = Attributes(i + 1);
  });
  // Eight pieces for each of 100 roles: i = 17 gives role 2 the type 1.
  p->roleEquipList = Many<RoleEquip>(800, [](RoleEquip& x, int i) { x.roleId = i / 8, x.type = i % 8, x.level = i; });
  p->roleGarmentList = Many<RoleGarment>(100, [](RoleGarment& x, int i) { x.roleId = i, x.garmentId = i; });
  return p;
}

Rec<BattleField> LongBattle() {
  // Used for attackers, sub-attackers and defenders alike; the index becomes the role's id.
  auto snap = [](AttackerSnap& x, int i) {
    x.roleId = i, x.hp = 123456789, x.isAlive = true, x.anger = 40;
    x.buff = Many<RoleBuffEffectSnap>(1, [](auto& b, int) { b.effectType = 12; });
  };
  Rec<BattleField> field = New<BattleField>();
  field->record = New<BattleRecord>();
  // Rounds run from 0 to 9, with six lines each. A line holds six snapshots and five effects, each
  // with one buff, which makes 360 snapshots and 300 effects in all.
  field->record->list = Many<BattleLine>(60, [&](BattleLine& x, int i) {
    x.round = i / 6;
    snap(*(x.attacker = New<AttackerSnap>()), i);
    x.subAttacker = Many<AttackerSnap>(1, snap);
    x.defencers = Many<AttackerSnap>(4, snap);
    x.list = Many<AttackEffect>(5, [](AttackEffect& e, int k) {
      e.attackerRoleId = k, e.attackType = AttackEffect::TYPE_CRIT;
      e.hp = {-1234, -99};
      e.buff = Many<RoleBuffEffect>(1, [](auto& b, int) { b.effectType = 7; });
    });
  });
  return field;
}

template <class T>
void Read(benchmark::State& state, Rec<T> record) {
  Message msg(2610);
  msg.Send(record);
  std::string bytes = msg.FormatLocal();
  // Taken after encoding, so that only the allocations of the loop are divided by its iterations.
  size_t before = allocations;
  for (auto _ : state) {
    ReceiveMsg rm(bytes, 2610);
    benchmark::DoNotOptimize(rm.ReceiveObj<Rec<T>>());
  }
  state.counters["allocations"] = static_cast<double>(allocations - before) / static_cast<double>(state.iterations());
  state.counters["bytes"] = static_cast<double>(bytes.size());
}

template <class T>
void Write(benchmark::State& state, Rec<T> record) {
  for (auto _ : state) {
    Message msg(2610);
    msg.Send(record);
    benchmark::DoNotOptimize(msg.Format());
  }
}
// The record is an argument of the call and is therefore complete before the timed loop starts.
BENCHMARK_CAPTURE(Read, player, LoadedPlayer());
BENCHMARK_CAPTURE(Read, battle, LongBattle());
BENCHMARK_CAPTURE(Write, player, LoadedPlayer());
BENCHMARK_CAPTURE(Write, battle, LongBattle());
}  // namespace
