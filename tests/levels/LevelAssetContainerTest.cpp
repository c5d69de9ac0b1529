/*
 * Instantiates a template with a LevelAssetContainer and checks that Init gives the container a
 * night material of its own, so that changes to it don't reach the shared one.
 */
#include "levels/LevelAssetContainer.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

TEST(LevelAssetContainer, ClonesItsMaterials) {
    Engine::TemporaryFolder content;
    content.Write("shaders/dark.glsl", "vec4 Shade(vec4 color) { return color; }");
    content.Write("templates/Node.xml", "<template/>");
    content.Write("templates/Assets.xml",
                  "<template><LevelAssetContainer nightMaterial='dark' spriteNodePrefab='Node'/></template>");
    const Engine::App app({.contentFolder = content.Path()});
    auto& container = Instantiate(Engine::Template::Require("Assets")).Require<LevelAssetContainer>();
    EXPECT_EQ(container.SpriteNodePrefab().Path(), "Node");
    // The attribute names a material, but there is none until Init has run.
    EXPECT_EQ(container.NightMaterial(), nullptr);

    container.Init();
    container.NightMaterial()->Set("_Strength", 1);
    std::shared_ptr<Engine::Material> original;
    Engine::ReadText("dark", original);
    // A value set on the copy must not show up in the material that ReadText finds under the same
    // name.
    EXPECT_EQ(original->Values().Find("_Strength"), nullptr);
    EXPECT_EQ(container.ToneMaterial(), nullptr) << "it was never set";
}

}  // namespace
}  // namespace Qarn
