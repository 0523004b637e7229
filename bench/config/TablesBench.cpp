/*
 * Times the stages that the config tables go through: unpacking the archive, handing it to DbUtil,
 * the first query and later lookups. Each benchmark gets its tables from Unpack, which
 * decompresses everything anew on every call.
 */
#include <benchmark/benchmark.h>

#include "config/DbUtil.h"
#include "config/XmlSysConfig.h"
#include "engine/Content.h"
#include "engine/PerRun.h"
#include "engine/Zip.h"
#include "entities/ItemBase.h"
#include "entities/NpcRole.h"

// The shipped archive: 55 tables with 40,000 rows.
static DbUtil::Entries Unpack() {
  // Read from disk on the first call only, so that Unzip measures mostly decompression. The file
  // must exist, because the result is dereferenced unchecked.
  static const std::string archive = *Content::Read("config.zip");
  Zip zip(archive);
  DbUtil::Entries entries;
  for (int i = 0; i < zip.Count(); ++i) entries[zip.Name(i)] = *zip.Read(i);
  return entries;
}

static void Unzip(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Unpack());
}
BENCHMARK(Unzip)->Unit(benchmark::kMicrosecond);

static void UnzipAndReady(benchmark::State& state) {
  for (auto _ : state) DbUtil::SetArchive(Unpack());
}
BENCHMARK(UnzipAndReady)->Unit(benchmark::kMicrosecond);

// The largest table with nested rows, as its first reader waits for it.
static void FirstUse(benchmark::State& state) {
  for (auto _ : state) {
    // Run state is reset and the archive replaced while the clock stands, so that only the query
    // itself is timed.
    state.PauseTiming();
    Resettable::ResetRun();
    DbUtil::SetArchive(Unpack());
    state.ResumeTiming();
    benchmark::DoNotOptimize(XmlSysConfig::ShowNpcRole(1, 0));
  }
}
BENCHMARK(FirstUse)->Unit(benchmark::kMicrosecond);

static void Lookup(benchmark::State& state) {
  DbUtil::SetArchive(Unpack());
  // Fetched before the loop, so that the dictionary's preparation stays out of the time; LookupRow
  // times the whole accessor call instead.
  auto& items = XmlSysConfig::ItemDict();
  for (auto _ : state) benchmark::DoNotOptimize(items.find(3010));
}
BENCHMARK(Lookup);

static void LookupRow(benchmark::State& state) {
  DbUtil::SetArchive(Unpack());
  for (auto _ : state) benchmark::DoNotOptimize(XmlSysConfig::FindHouseItemById(11030));
}
BENCHMARK(LookupRow);
