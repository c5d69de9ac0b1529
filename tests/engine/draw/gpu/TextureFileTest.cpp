/*
 * Writes pictures in the texture format and reads them back, checking the header, the pixels, the
 * half-size mipmap and the rejection of damaged files.
 */
#include "engine/draw/gpu/TextureFile.h"

#include <gmock/gmock.h>

namespace Engine {
namespace {

TEST(TextureFile, IsReadAsItWasWritten) {
    Picture picture(4, 2, {200, 100, 50, 255});
    EXPECT_TRUE(TextureFile::ReadHeader(TextureFile::Write(picture))->isOpaque);
    picture.At(0, 0) = {200, 100, 50, 51};
    picture.At(3, 0) = {200, 100, 50, 0};
    const std::string file = TextureFile::Write(picture);
    const auto header = TextureFile::ReadHeader(file);
    ASSERT_TRUE(header);
    EXPECT_EQ(std::pair(header->width, header->height), std::pair(4, 2));
    EXPECT_FALSE(header->isOpaque);

    const auto read = TextureFile::Read(file);
    ASSERT_TRUE(read);
    constexpr Color32 Full{200, 100, 50, 255}, Fifth{40, 20, 10, 51}, None{0, 0, 0, 0};
    // Colours come back multiplied by alpha: 51 / 255 is a fifth, so 200, 100, 50 becomes 40, 20,
    // 10.
    EXPECT_THAT(read->picture.pixels, testing::ElementsAre(Fifth, Full, Full, None, Full, Full, Full, Full));
    // Each is the mean of a 2 x 2 block of multiplied colours: red is (40 + 3 * 200) / 4 = 160 on
    // the left, and blue is 3 * 50 / 4 = 37.5, rounded to 38, on the right.
    EXPECT_THAT(read->halfSize.pixels, testing::ElementsAre(Color32{160, 80, 40, 204}, Color32{150, 75, 38, 191}));

    for (const std::size_t length : {0, 3, 15, 16, 30}) {
        EXPECT_FALSE(TextureFile::Read(file.substr(0, length))) << length;
    }
    EXPECT_FALSE(TextureFile::Read(file.substr(0, file.size() - 1))) << "the mipmap is damaged";
    EXPECT_FALSE(TextureFile::Read(picture.ToPng()));
}

// Half of a width of 1 leaves no column, yet reading still succeeds.
TEST(TextureFile, HasNoMipmapOfALine) {
    const auto read = TextureFile::Read(TextureFile::Write(Picture(1, 4)));
    ASSERT_TRUE(read);
    EXPECT_EQ(read->picture.height, 4);
    EXPECT_TRUE(read->halfSize.pixels.empty());
}

}  // namespace
}  // namespace Engine
