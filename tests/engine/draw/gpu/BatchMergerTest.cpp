/*
 * Lets a BatchMerger reorder the squares of a Painter to get fewer batches, then checks that each
 * square is drawn once with its own texture and that overlapping squares keep their order.
 */
#include "engine/draw/gpu/BatchMerger.h"

#include <gtest/gtest.h>

#include "engine/base/Chance.h"
#include "engine/draw/gpu/Texture.h"

namespace Engine {
namespace {

// Draws random squares with three textures. Overlapping ones must stay in the same order.
TEST(BatchMerger, KeepsThePicture) {
    constexpr int Count = 300, Size = 10;
    const std::shared_ptr<Texture> textures[] = {Texture::Create(Picture(1, 1)), Texture::Create(Picture(1, 1)), {}};
    // A fixed seed gives the same squares in each run, so a failure can be repeated.
    Chance::Seed(5);
    Painter painter;
    for (int i = 0; i < Count; ++i) {
        const Vec2 position(Chance::Range(0, 200), Chance::Range(0, 200));
        Vertex* corners = painter.Quads(1, textures[Chance::Range(0, 3)].get());
        for (const Vec2& corner : {Vec2(0, 0), Vec2(0, Size), Vec2(Size, Size), Vec2(Size, 0)}) {
            *corners++ = {position + corner, {}, {}};
        }
    }
    BatchMerger merger;
    merger.Merge(painter);
    EXPECT_LT(merger.Batches().size(), painter.Batches().size() / 2);

    std::vector<int> turns(Count, -1);  // drawing order of each square
    int turn = 0;
    for (const Painter::Batch& batch : merger.Batches()) {
        for (std::size_t i = 0; i < batch.indexCount; i += 6) {
            // Each square has 4 vertices and 6 indices, so its first index divided by 4 is its
            // number in the painter.
            const std::uint32_t square = merger.Indices()[batch.firstIndex + i] / 4;
            // The painter's indices are still in the original order, where a square starts at its
            // number * 6. The last batch that starts there or before contains it, hence the search
            // from the end.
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
            // Squares that only touch, at a distance of exactly 10, share no pixel and may swap.
            const bool overlap = apart.x < Size && apart.y < Size;
            EXPECT_TRUE(!overlap || turns[a] < turns[b]) << a << " is drawn after " << b;
        }
    }
}

}  // namespace
}  // namespace Engine
