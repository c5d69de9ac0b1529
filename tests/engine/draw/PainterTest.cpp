/*
 * Collects quads and triangles in a Painter and checks its batches, indices and vertices without
 * showing them. Calls in a row with the same texture, material and clip share a batch, nested
 * clips intersect, and what lies outside of the clip leaves no batch behind. The order of the
 * calls is part of the tests, as a different call in between ends a batch.
 */
#include "engine/draw/Painter.h"

#include <gmock/gmock.h>

#include "engine/App.h"
#include "engine/draw/gpu/Material.h"

namespace Engine {
namespace {

using testing::ElementsAre;

TEST(Painter, MergesBatches) {
    App app;
    const auto wood = Texture::Create(Picture(1, 1)), stone = Texture::Create(Picture(1, 1));
    const auto plain = Material::Create("sprite"), paved = plain->Clone();
    // The material's own main texture wins over the one that is passed. So the calls with wood and
    // with stone below share a batch of 6 + 6 = 12 indices.
    paved->SetMainTexture(stone);

    Painter painter;
    painter.Quads(2, wood.get());
    // These count from the call's own first vertex. Two quads took the vertices 0 to 7, so 2, 1, 0
    // become 10, 9, 8.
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
    // The two clips overlap from (5, 5) to (9, 9). One corner has to be in there, or the quad
    // would be dropped.
    painter.Quads(1, stone.get(), paved.get())[0].position = {6, 6};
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

TEST(Painter, DropsWhatLiesOutsideOfItsClip) {
    const auto wood = Texture::Create(Picture(4, 4)), stone = Texture::Create(Picture(4, 4));
    Painter painter;
    painter.PushClip({{0, 0}, {9, 9}});
    const auto add = [&](const Texture& texture, float x) {
        SetQuad(painter.Quads(1, &texture), Mat3x2(1), {{x, 1}, {x + 2, 3}}, {}, {});
    };
    // It reaches from 8 to 10 and crosses the edge at 9, which is enough to keep all 6 indices.
    // The next two lie beyond the right and the left edge.
    add(*wood, 8);
    add(*stone, 10);
    add(*wood, -3);
    painter.PushClip({{0, 0}, {9, 9}});
    add(*stone, 12);
    painter.PopClip();
    add(*wood, 1);
    painter.PopClip();

    ASSERT_EQ(painter.Batches().size(), 2);
    EXPECT_EQ(painter.Batches()[0].firstIndex, 0);
    EXPECT_EQ(painter.Batches()[0].indexCount, 6);
    EXPECT_EQ(painter.Batches()[1].texture, wood.get());
    const std::uint32_t corner = painter.Indices()[painter.Batches()[1].firstIndex];
    EXPECT_EQ(painter.Vertices()[corner].position, Vec2(1, 1)) << "it doesn't join what is gone";
}

TEST(Painter, FadesVerticesFromAnIndexOn) {
    Painter painter;
    painter.Quads(1, nullptr)[3].color = {9, 9, 9, 200};
    const std::size_t before = painter.VertexCount();
    painter.Quads(1, nullptr)[0].color = {9, 9, 9, 200};
    // The first quad has the vertices 0 to 3, so only 4 and later ones fade, and only in alpha:
    // 200 * 0.5 = 100.
    painter.Fade(before, 0.5f);
    EXPECT_EQ(painter.Vertices()[3].color, (Color32{9, 9, 9, 200}));
    EXPECT_EQ(painter.Vertices()[4].color, (Color32{9, 9, 9, 100}));
}

}  // namespace
}  // namespace Engine
