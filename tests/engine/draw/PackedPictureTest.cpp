/*
 * Checks the packed copy that is kept beside a PNG, under its name with .lz4 added. Write makes it
 * from the PNG, and Read must refuse it once it is stale or damaged, upon which Load still gives
 * the right pixels.
 */
#include "engine/draw/PackedPicture.h"

#include <fstream>

#include "engine/TemporaryFolder.h"

using PackedPictures = TemporaryFolder;

// Two pixels: a see-through one and a solid one.
static Picture TwoPixels(uint8_t red) {
  Picture p(2, 1);
  p.pixels = {red, 100, 0, 51, red, 100, 0, 255};
  return p;
}

TEST_F(PackedPictures, AreWhatTheirFileShows) {
  const std::string png = Path() + "/a.png";
  // Loading multiplies colour by alpha: 51 of 255 is a fifth, so red 10 becomes 2 and green 100
  // becomes 20.
  const std::vector<uint8_t> ten{2, 20, 0, 51, 10, 100, 0, 255}, twenty{4, 20, 0, 51, 20, 100, 0, 255};

  ASSERT_TRUE(TwoPixels(10).SavePng(png));
  EXPECT_FALSE(PackedPicture::Read(png));
  EXPECT_EQ(Picture::Load(png).pixels, ten);
  ASSERT_TRUE(PackedPicture::Write(png));
  EXPECT_EQ(PackedPicture::Read(png).pixels, ten);

  ASSERT_TRUE(TwoPixels(20).SavePng(png));  // drawn anew
  EXPECT_FALSE(PackedPicture::Read(png));
  EXPECT_EQ(Picture::Load(png).pixels, twenty);
  ASSERT_TRUE(PackedPicture::Write(png));
  EXPECT_EQ(PackedPicture::Read(png).pixels, twenty);

  std::fstream packed(png + ".lz4", std::ios::in | std::ios::out | std::ios::binary);  // the disk has spoilt a byte
  // Overwriting keeps the file's length, so the damage can be noticed by the content alone.
  packed.seekp(-9, std::ios::end);
  packed.put('x');
  packed.close();
  EXPECT_FALSE(PackedPicture::Read(png));
  EXPECT_EQ(Picture::Load(png).pixels, twenty);
}

TEST_F(PackedPictures, ComeInStripsAsTheyComeWhole) {
  const std::string png = Path() + "/a.png";
  Picture noise(300, 211);
  for (size_t i = 0; i < noise.pixels.size(); ++i) noise.pixels[i] = static_cast<uint8_t>(i * i >> 7 | 3);
  ASSERT_TRUE(noise.SavePng(png));
  ASSERT_TRUE(PackedPicture::Write(png));
  std::vector<uint8_t> strips;
  EXPECT_TRUE(PackedPicture::Read(png, 50, [&](glm::ivec2 whole, int y, const Picture& rows) {
    EXPECT_EQ(whole, glm::ivec2(300, 211));
    // Strips come from the top without gaps: y equals the rows received so far.
    EXPECT_EQ(strips.size(), static_cast<size_t>(y) * 300 * 4);
    strips.insert(strips.end(), rows.pixels.begin(), rows.pixels.begin() + rows.width * rows.height * 4);
  }));
  EXPECT_EQ(strips, PackedPicture::Read(png).pixels);
}
