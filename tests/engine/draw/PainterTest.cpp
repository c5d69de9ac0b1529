#include "engine/draw/Painter.h"

#include <gmock/gmock.h>

#include "engine/App.h"
#include "engine/base/Chance.h"
#include "engine/draw/BatchJoiner.h"
#include "engine/draw/Material.h"
#include "support/TemporaryFolder.h"

namespace Engine {
namespace {

using testing::ElementsAre;

TEST(Painter, JoinsWhatLooksAlike) {
    App app;
    const auto wood = Texture::Create(Picture(1, 1)), stone = Texture::Create(Picture(1, 1));
    const auto plain = Material::Create("sprite"), paved = plain->Clone();
    paved->SetMainTexture(stone);

    Painter painter;
    painter.Quads(2, wood.get());
    const std::uint32_t triangle[] = {2, 1, 0};
    painter.Triangles(3, triangle, wood.get());
    painter.Quads(1, stone.get());
    painter.Quads(1, stone.get(), plain.get());
    painter.Quads(0, wood.get());
    painter.Quads(1, wood.get(), paved.get());
    painter.Quads(1, stone.get(), paved.get());
    painter.PushClip({{0, 0}, {9, 9}});
    painter.Quads(1, stone.get(), paved.get());
    painter.PushClip({{5, 5}, {20, 20}});
    painter.Quads(1, stone.get(), paved.get());
    painter.PopClip();
    painter.PopClip();
    painter.Quads(1, stone.get(), paved.get());

    std::vector<std::size_t> counts;
    for (auto& batch : painter.Batches()) counts.push_back(batch.indexCount);
    EXPECT_THAT(counts, ElementsAre(15, 6, 6, 12, 6, 6, 6));
    EXPECT_EQ(painter.Batches()[3].texture, stone.get());
    EXPECT_EQ(painter.Batches()[5].clip, (Rect{{5, 5}, {9, 9}}));
    EXPECT_THAT(painter.Indices().subspan(6, 9), ElementsAre(4, 5, 6, 4, 6, 7, 10, 9, 8));
}

TEST(Material, IsSharedByThoseWhoWriteTheSame) {
    const TemporaryFolder art;
    art.Write("light/ring.png", Picture(3, 2).ToPng());
    App app({.artFolder = art.Path()});
    std::shared_ptr<Material> first, second, other;
    ReadText("additive light/ring", first);
    ReadText("additive light/ring", second);
    ReadText("additive", other);
    EXPECT_EQ(first, second);
    EXPECT_NE(first, other);
    EXPECT_EQ(first->MainTexture(), Texture::Find("light/ring"));
    EXPECT_EQ(first->MainTexture()->Width(), 3);
    for (const char* wrong : {"aditive", "additive light/rink", ""}) {
        EXPECT_THROW(ReadText(wrong, other), std::invalid_argument) << wrong;
    }
}

// Random squares of three textures: whatever overlaps has to be drawn in the same order as before.
TEST(BatchJoiner, KeepsThePicture) {
    constexpr int Count = 300, Size = 10;
    const std::shared_ptr<Texture> textures[] = {Texture::Create(Picture(1, 1)), Texture::Create(Picture(1, 1)), {}};
    Chance::Seed(5);
    Painter painter;
    for (int i = 0; i < Count; ++i) {
        const Vec2 place(Chance::Range(0, 200), Chance::Range(0, 200));
        Vertex* corners = painter.Quads(1, textures[Chance::Range(0, 3)].get());
        for (const Vec2& corner : {Vec2(0, 0), Vec2(0, Size), Vec2(Size, Size), Vec2(Size, 0)}) {
            *corners++ = {place + corner, {}, {}};
        }
    }
    BatchJoiner joiner;
    joiner.Join(painter);
    EXPECT_LT(joiner.Batches().size(), painter.Batches().size() / 2);

    std::vector<int> turns(Count, -1);  // when each square is drawn
    int turn = 0;
    for (const Painter::Batch& batch : joiner.Batches()) {
        for (std::size_t i = 0; i < batch.indexCount; i += 6) {
            const std::uint32_t square = joiner.Indices()[batch.firstIndex + i] / 4;
            const auto original = std::find_if(painter.Batches().rbegin(), painter.Batches().rend(),
                                               [&](auto& batch) { return batch.firstIndex <= square * 6; });
            EXPECT_EQ(batch.texture, original->texture);
            turns[square] = turn++;
        }
    }
    EXPECT_EQ(turn, Count);
    for (int a = 0; a < Count; ++a) {
        for (int b = a + 1; b < Count; ++b) {
            const Vec2 apart = glm::abs(painter.Vertices()[a * 4].position - painter.Vertices()[b * 4].position);
            const bool overlap = apart.x < Size && apart.y < Size;
            EXPECT_TRUE(!overlap || turns[a] < turns[b]) << a << " is drawn after " << b;
        }
    }
}

TEST(Painter, FadesWhatWasDrawnSince) {
    Painter painter;
    painter.Quads(1, nullptr)[3].color = {9, 9, 9, 200};
    const std::size_t before = painter.Now();
    painter.Quads(1, nullptr)[0].color = {9, 9, 9, 200};
    painter.Fade(before, 0.5f);
    EXPECT_EQ(painter.Vertices()[3].color, (Color32{9, 9, 9, 200}));
    EXPECT_EQ(painter.Vertices()[4].color, (Color32{9, 9, 9, 100}));
}

}  // namespace
}  // namespace Engine
