/*
 * Checks that equal texts are read as one shared Material, whose texture is the object Assets
 * finds under the same name, and that unusable texts throw.
 */
#include "engine/draw/gpu/Material.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/draw/gpu/TextureFile.h"
#include "engine/files/Assets.h"
#include "support/TemporaryFolder.h"

namespace Engine {
namespace {

TEST(Material, IsSharedForTheSameText) {
    const TemporaryFolder art;
    art.Write("light/ring.texture", TextureFile::Write(Picture(3, 2)));
    App app({.artFolder = art.Path()});
    std::shared_ptr<Material> first, second, other;
    ReadText("additive light/ring", first);
    ReadText("additive light/ring", second);
    ReadText("additive", other);
    EXPECT_EQ(first, second);
    EXPECT_NE(first, other);
    EXPECT_EQ(first->MainTexture(), Assets::Find<Texture>("light/ring"));
    EXPECT_EQ(first->MainTexture()->Width(), 3);
    // A misspelt first word, a texture that doesn't exist (the file is light/ring) and an empty
    // text all have to throw.
    for (const char* wrong : {"aditive", "additive light/rink", ""}) {
        EXPECT_THROW(ReadText(wrong, other), std::invalid_argument) << wrong;
    }
}

}  // namespace
}  // namespace Engine
