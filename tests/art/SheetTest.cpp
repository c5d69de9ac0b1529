/*
 * Turns small SVG drawings into sprite sheets or a single picture and compares the result with
 * exact text and pixels. The fixture writes a palette and a sheet.xml to a temporary folder, a
 * test adds its drawings, and Build makes built/ui.txt, the list of sprites, and built/ui.texture,
 * from which Row takes one line of pixels. Drawings have to be written before Build; writing the
 * same name again replaces the drawing of the pass before. The last test runs Pack alone, without
 * files.
 */
#include "art/Sheet.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "art/Packer.h"
#include "engine/draw/gpu/TextureFile.h"
#include "support/TemporaryFolder.h"

namespace Art {
namespace {

using Engine::Color32;
using Engine::Picture;
using Engine::TextureFile;

constexpr Color32 None{0, 0, 0, 0}, Ink{0, 0, 0, 255}, Light{255, 200, 200, 255}, Red{255, 0, 0, 255},
    Blue{0, 0, 255, 255};

class SheetTest : public testing::Test {
protected:
    SheetTest() {
        folder_.Write("art/palette",
                      "# name light middle dark\n"
                      "ink  #000000 #000000 #000000\n"
                      "red  #FFC8C8 #FF0000 #800000\n"
                      "blue #C8C8FF #0000FF #000080\n\n"
                      "danger red\n");
        folder_.Write("art/ui/sheet.xml", R"(<sheet outline="2"/>)");
    }

    void Draw(const std::string& file, const std::string& drawing) { folder_.Write("art/ui/" + file, drawing); }
    void Build() { BuildSheet(folder_.Path() + "/art/ui", folder_.Path() + "/built/ui"); }
    // The page's pixels from the left, at half height.
    std::vector<Color32> Row() {
        const Picture page = TextureFile::Read(folder_.Read("built/ui.texture")).value().picture;
        // The height is halved before it is multiplied, so that the offset is the start of a row.
        // A page of 14 by 17 gives 8 * 14 = 112, while 17 * 14 / 2 = 119 would be the middle of
        // that row.
        const auto begin = page.pixels.begin() + page.height / 2 * page.width;
        return {begin, begin + page.width};
    }

    Engine::TemporaryFolder folder_;
};

TEST_F(SheetTest, ListsItsSprites) {
    folder_.Write("art/ui/sheet.xml", R"(<sheet outline="2" pixelsPerUnit="2"/>)");
    // At 2 pixels per unit the rectangle spans 8 to 24 of 40 pixels. The outline adds 2 on each
    // side and trimming leaves 1 blank pixel, so the sprite starts at 5 and is 22 wide. The pivot
    // is a fraction from the lower left corner: 5 / 20 = 0.25, and 10 of 10 down is 0.
    Draw("icons/coin.svg", R"(<svg viewBox="0 0 20 10" pivot="5 10"><rect x="4" y="1" width="8" height="8"/></svg>)");
    // With a border the sprite keeps its full 32 by 32 pixels, blank edges included. The border is
    // doubled too, and listed in another order.
    Draw("frame.svg", R"(<svg viewBox="0 0 16 16" border="1 2 3 4"><rect x="4" y="4" width="8" height="8"/></svg>)");
    Draw("flag.svg", R"(<svg viewBox="0 0 4 4" colors="red blue"><rect width="4" height="4" fill="$color"/></svg>)");
    Draw("parts/pole.svg", R"(<svg viewBox="0 0 4 4"><rect width="4" height="4" fill="$color"/></svg>)");
    Build();
    // Sprites have 2 pixels of padding on each side: frame ends at 34, so flag_blue starts at 38.
    EXPECT_EQ(folder_.Read("built/ui.txt"),
              "# name  place  size  trimmed  pivot  pixels/unit  border\n"
              "page ui.texture 48 60\n"
              "coin  2 38 22 20  40 20  5 0  0.25 0  2  0 0 0 0\n"
              "flag_blue  38 2 8 8  8 8  0 0  0.5 0.5  2  0 0 0 0\n"
              "flag_red  38 14 8 8  8 8  0 0  0.5 0.5  2  0 0 0 0\n"
              "frame  2 2 32 32  32 32  0 0  0.5 0.5  2  2 8 6 4\n");
}

TEST_F(SheetTest, ExpandsShortForms) {
    folder_.Write("art/parts/block.svg",
                  R"(<svg viewBox="0 0 20 20"><rect x="4" width="12" height="20" fill="$color"/></svg>)");
    // In the first case the inner rectangle isn't moved by the outer one but cut off by it: it
    // spans 0 to 5, and Light is left in pixels 3 and 4, past the outline. In the third, a block
    // of 20 drawn 10 wide is halved, so its 4 to 16 become 2 to 8.
    const struct {
        std::string drawing;
        std::vector<Color32> row;
    } cases[] = {
        {R"(<rect x="2" width="6" height="10" fill="$red"><rect width="5" height="10" fill="$danger-light"/></rect>)",
         {None, Ink, Ink, Light, Light, Red, Red, Ink, Ink, None}},
        {R"(<path d="M5 0 V10" stroke="$red" stroke-width="2"/>)",
         {None, None, Ink, Ink, Red, Red, Ink, Ink, None, None}},
        {R"(<use href="../parts/block.svg" color="blue" width="10"/>)",
         {None, Ink, Ink, Blue, Blue, Blue, Blue, Ink, Ink, None}},
    };
    for (const auto& [drawing, row] : cases) {
        SCOPED_TRACE(drawing);
        // The border of 0 prevents trimming, so the blank pixels at both ends stay.
        Draw("drawing.svg", R"(<svg viewBox="0 0 10 10" border="0">)" + drawing + "</svg>");
        Build();
        const std::vector<Color32> built = Row();
        EXPECT_THAT(std::vector(built.begin() + 2, built.end() - 2), testing::ElementsAreArray(row));
    }
}

TEST_F(SheetTest, StacksTowers) {
    const auto part = [](int width, int height, const char* points) {
        return fmt::format(
            R"(<svg viewBox="0 0 {0} {1}" {2} stroke="none"><rect width="{0}" height="{1}" fill="$red"/></svg>)", width,
            height, points);
    };
    // The base's top is 4 above its pivot, and the flag stands there. The flag has no top of its
    // own, so the roof starts at 4 as well, and the flag's 4 + 8 = 12 is the highest point.
    Draw("parts/base.svg", part(10, 6, R"(pivot="5 5" top="5 1")"));
    Draw("parts/flag.svg", part(2, 8, R"(pivot="0 8")"));
    Draw("parts/roof.svg", part(6, 4, R"(pivot="3 4" top="3 0")"));
    Draw("tower.svg", R"(<svg stack="base flag roof" colors="red: blue"/>)");
    Build();
    // From 5 left of the pivot to 5 right of it, and from 1 below it to 12 above.
    EXPECT_THAT(folder_.Read("built/ui.txt"), testing::HasSubstr("tower  2 2 10 13  10 13  0 0  0.5 0.0769231 "));
    // The parts are drawn in red, so Blue shows that the tower's colors replace it.
    EXPECT_EQ(Row()[7], Blue);
}

TEST_F(SheetTest, RepeatsEdgesInThePadding) {
    Draw("half.svg", R"(<svg viewBox="0 0 4 4"><rect width="2" height="4" fill="$red" stroke="none"/></svg>)");
    Build();
    // The sprite is trimmed to Red Red None, and its outer pixels are repeated twice on either
    // side.
    EXPECT_THAT(Row(), testing::ElementsAre(Red, Red, Red, Red, None, None, None));
}

TEST_F(SheetTest, BuildsSeamlessPictures) {
    // The red one reaches over the lower right corner, and the blue one over it.
    folder_.Write("art/pictures/grounds/tiles.svg", R"(<svg viewBox="0 0 5 4" repeats="true" stroke="none">
        <rect width="5" height="4"/> <rect x="3" y="3" width="4" height="2" fill="$red"/>
        <rect x="-1" width="2" height="1" fill="$blue"/></svg>)");
    BuildPicture(folder_.Path() + "/art/pictures/grounds/tiles.svg", folder_.Path() + "/built/grounds/tiles");
    const Picture tiles = TextureFile::Read(folder_.Read("built/grounds/tiles.texture")).value().picture;
    // Rows come from the bottom up. What passes an edge comes in on the opposite side: the red
    // columns 5 and 6 return as 0 and 1, and the red row 4 as row 0.
    EXPECT_THAT(tiles.pixels, testing::ElementsAre(Red, Red, Ink, Red, Red,  //
                                                   Ink, Ink, Ink, Ink, Ink,  //
                                                   Ink, Ink, Ink, Ink, Ink,  //
                                                   Blue, Red, Ink, Red, Blue));
}

TEST_F(SheetTest, ErrorsNameTheFile) {
    const struct {
        std::string drawing, message;
    } cases[] = {
        {R"(<svg viewBox="0 0 9 9"><circle r="4" fill="$rad"/></svg>)", "there is no colour 'rad'; nearest: red"},
        {R"(<svg viewBox="0 0 9 9"><use href="wrong.svg"/></svg>)", "is a part of itself"},
        {R"(<svg viewBox="0 0 9 9"/>)", "there is nothing to see"},
        {R"(<svg viewBox="0 0 9 9" pivot="4"><circle r="4"/></svg>)", "the pivot has to be \"X Y\""},
        {R"(<svg stack="wall"/>)", "wall.svg: File was not found"},
        {R"(<svg width="9"><circle r="4"/></svg>)", "the viewBox has to be"},
        {R"(<svg viewBox="0 0 9 9" border="5"><circle r="4"/></svg>)", "the border is wider than the drawing"},
        {R"(<svg viewBox="0 0 9 9"><circle r="4"></svg>)", "Start-end tags mismatch"},
    };
    for (const auto& [drawing, message] : cases) {
        Draw("wrong.svg", drawing);
        EXPECT_THAT([&] { Build(); }, testing::ThrowsMessage<std::runtime_error>(testing::AllOf(
                                          testing::HasSubstr("wrong.svg: "), testing::HasSubstr(message))));
    }
}

TEST(Pack, KeepsBoxesApartAndOnThePage) {
    constexpr int Largest = 100;
    std::vector<Box> boxes;
    for (int i = 0; i < 60; ++i) boxes.push_back({1 + i * 37 % 50, 1 + i * 23 % 50});
    const std::vector<Page> pages = Pack(boxes, Largest);

    std::vector<std::vector<int>> taken(pages.size(), std::vector<int>(Largest * Largest));
    int area = 0;
    std::size_t last = 0;
    for (const Box& box : boxes) {
        ASSERT_LE(box.x + box.width, pages.at(box.page).width);
        ASSERT_LE(box.y + box.height, pages.at(box.page).height);
        // Pages never go back in the order of the boxes: exchange stores this page and returns the
        // one before.
        ASSERT_GE(box.page, std::exchange(last, box.page));
        area += box.width * box.height;
        for (int y = box.y; y < box.y + box.height; ++y) {
            // The count is 0 for the first box on a pixel and 1 for a second, which fails.
            for (int x = box.x; x < box.x + box.width; ++x) ASSERT_EQ(taken[box.page][y * Largest + x]++, 0);
        }
    }
    // Allows about twice the pages that the bare area needs: 35000 pixels would give 2 * (3 + 1) =
    // 8.
    EXPECT_LE(pages.size(), 2 * (area / (Largest * Largest) + 1));
    for (const Page& page : pages) EXPECT_LE(std::max(page.width, page.height), Largest);
}

}  // namespace
}  // namespace Art
