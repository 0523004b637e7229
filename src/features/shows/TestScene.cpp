/*
 * Starts the developers' tests from buttons and shows their messages. Most buttons create a new
 * object with the test as its component, whose Start does the work; saving needs no object. Awake
 * registers the page, through which the static Tell finds its label.
 */
#include "features/shows/TestScene.h"

#include "engine/PerRun.h"
#include "engine/Template.h"
#include "features/shows/TestDollHouse.h"
#include "features/shows/TestTransfer.h"
#include "net/Log.h"

namespace {
COMPONENT(TestScene);
PerRun<Ref<TestScene>> page;

template <class T>
void Try() {
  SceneObject::Create("Test")->Add<T>();
}
}  // namespace

void TestScene::Awake() { *page = this; }

void TestScene::Tell(const std::string& text) {
  Log::b(text);
  if (const Ref<TestScene> shown = *page) shown->notes->SetText(shown->notes->Text() + text + "\n");
}

void TestScene::OnClickWaves() { Try<TestBattleField>(); }
void TestScene::OnClickPlayer() { Try<TestBeforeBattle>(); }
void TestScene::OnClickHouse() { Try<TestDollHouse>(); }
void TestScene::OnClickSave() { TestTransfer::Save(); }
void TestScene::OnClickLoad() { Try<TestTransfer>(); }
