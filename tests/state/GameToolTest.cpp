/*
 * Checks the small helpers that turn numbers, times, ids and screen sizes into what the player
 * sees. Most tests are tables of input and expected result, chosen at the edges where a unit, a
 * rounding or a picture changes. Tests on TEST need no player; those on Playing use its tables and
 * logged-in state.
 */
#include "state/GameTool.h"

#include "engine/draw/Screen.h"
#include "engine/Preferences.h"
#include "Playing.h"
#include "state/ChapterHelper.h"

using namespace GameTool;

TEST(GameTool, ShowsNumbersShort) {
  // Short forms begin at 10000. 999999 is 99.9999万 and rounds up to 100万; below 亿 two decimals are
  // kept, from there on three.
  const std::pair<int64_t, const char*> values[] = {
      {-5, "-5"},        {0, "0"},           {9999, "9999"},         {10000, "1万"},       {12345, "1.23万"},
      {999999, "100万"}, {1500000, "150万"}, {123456789, "1.235亿"}, {2000000000, "20亿"},
  };
  for (auto [value, text] : values) EXPECT_EQ(DisplayValue(value), text);
  // Unlike DisplayValue, this one shortens 50000 but leaves 12345 in full, and even zero gets its
  // unit.
  const std::pair<int64_t, const char*> amounts[] = {{0, "0万"}, {12345, "12345"}, {50000, "5万"}, {100000, "10万"}};
  for (auto [value, text] : amounts) EXPECT_EQ(DisplayValueResource(value), text);
  // Kilobytes are cut, so 2047 is still 1KB; megabytes keep two decimals: 1572864 / 1048576 =
  // 1.50.
  const std::pair<int64_t, const char*> sizes[] = {{1023, "1023B"}, {2047, "1KB"}, {1572864, "1.50MB"}};
  for (auto [value, text] : sizes) EXPECT_EQ(GetDisplaySize(value), text);
}

TEST(GameTool, ShowsTimes) {
  // 65 minutes after noon is 13:05, in the server's time zone, not in UTC.
  int64_t afternoon = Playing::kNoon + TimeSpan::OfMinutes(65).ms;
  EXPECT_EQ(GetTimeStr(afternoon), "2024年05月01日13时05分");
  EXPECT_EQ(GetActivityDisplayTime(Playing::kNoon, afternoon), "活动时间：2024年05月01日12:00-2024年05月01日13:05");
  EXPECT_EQ(DisplayTimeCountdown(TimeSpan::OfSeconds(3725)), "01:02:05");
  EXPECT_EQ(DisplayTimeCountdown(TimeSpan::OfDays(2) + TimeSpan::OfSeconds(59)), "2天 00:00:59");
  // Units are cut, not rounded: 7199 seconds are one short of 2 hours and read as 1, and 172799
  // are one short of 2 days. Below 2 minutes no number is shown.
  const std::pair<int64_t, const char*> ago[] = {{119, "刚刚"}, {120, "2分钟前"}, {7199, "1小时前"}, {172799, "1天前"}};
  for (auto [seconds, text] : ago) EXPECT_EQ(ShowTimeSpanReadable(TimeSpan::OfSeconds(seconds)), text);
}

TEST(GameTool, FindsNamesAndPictures) {
  // Ids without a name give an empty text. For the head icon, a second argument of 0 falls back to
  // the picture of the first.
  const std::pair<std::string, const char*> all[] = {
      {GetElementNameById(-3), ""},
      {GetElementNameById(9), "风"},
      {GetPhaseStrByPhase(6), ""},
      {GetClassStrByClass(4), "治疗"},
      {GetFaceTitle(1, 151), "bundle/Icos/Title/face_1_15"},
      {GetFaceTitle(0, 400), "bundle/Icos/Title/face_0_22"},
      {GetChargeIconByItemId(30), "Icos/Charge/30"},
      {GetChargeIconByItemId(31), "bundle/Icos/Charge/31"},
      {GetShowUserHeadIcon(7, 0), "bundle/Icos/BigHeadIco/7"},
      {GetShowUserHeadIcon(7, 3), "bundle/Icos/RoleCardHead/3"},
      {GetPlayerHeadBgBig(0), "MainBg/1001Plus"},
      {GetXmlNameByPath("a/b/c.xml"), "c.xml"},
  };
  for (const auto& [got, expected] : all) EXPECT_EQ(got, expected);
}

TEST_F(Playing, ItemsShowTheirSharedPicture) {
  EXPECT_EQ(ChapterHelper::IdToImg(30015), "30010");
  // The row of item 100 names picture 77. Item 101 has no row and keeps its own number.
  EXPECT_EQ(ChapterHelper::IdToImg(100), "77");
  EXPECT_EQ(ChapterHelper::IdToImg(101), "101");
  auto award = New<Award>();
  award->type = Award::TYPE_ROLE, award->itemId = 1234;
  EXPECT_EQ(GetBigHeadIconByAwardItemId(award), "bundle/Icos/BigHeadIco/1239");
  award->type = Award::TYPE_GOLD;
  EXPECT_EQ(ChapterHelper::AwardToImg(award), "-3");
}

TEST_F(Playing, ScreensOfAllShapes) {
  const std::tuple<int, int, DeviceModel, int> screens[] = {
      {2436, 1125, DeviceModel::IphoneX, -97}, {2340, 1080, DeviceModel::Phone2244, -97},
      {1920, 1080, DeviceModel::Phone2244, 0}, {2160, 1080, DeviceModel::Phone2160, -60},
      {1024, 768, DeviceModel::Default, 180},  {2560, 1600, DeviceModel::Default, 60},
  };
  // The size outlives this test, so it is put back at the end. The checks inside are EXPECT, which
  // let the loop run on to that point.
  int width = Screen::Width(), height = Screen::Height();
  for (auto [w, h, model, taller] : screens) {
    Screen::SetSize(w, h);
    EXPECT_EQ(getDeviceModel(), model) << w;
    Ref<SceneObject> o = SceneObject::Create("top");
    GravityTop(o, 2);
    // The object moves by half of the expected difference, such as -97 / 2 = -48.5. The model
    // alone does not decide it: Phone2244 stands with both -97 and 0.
    EXPECT_FLOAT_EQ(o->LocalPosition().y, static_cast<float>(taller) / 2) << w;
  }
  Screen::SetSize(width, height);
}

TEST_F(Playing, HubBackgroundKeepsItsChosenScale) {
  SetMainBgScaleConfig(3);
  EXPECT_NEAR(ShowMainBgScale().x, 1 / 3., 1e-5);
  SetMainBgScaleConfig(0);
  // Setting 0 takes the scale from Global. Setting 2 has its own, as the y of 1.25 shows while
  // Global still holds 1.5.
  Global->MainBgScale = {1.5f, 1.5f, 1};
  EXPECT_EQ(ShowMainBgScale(), glm::vec3(1.5f, 1.5f, 1));
  SetMainBgScaleConfig(2);
  EXPECT_EQ(ShowMainBgScale(), glm::vec3(1.5f, 1.25f, 1));
}
