/*
 * Checks that a cloned sprite material is cached under its shader and texture alone, and that
 * clearing the cache makes the next request build a new one.
 */
#include "animation/AtlasAssetEngineSprites.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/draw/gpu/Shader.h"

namespace Qarn {
namespace {

TEST(AtlasAssetEngineSpritesTest, SharesOneMaterialForEachShaderAndTexture) {
    Engine::App app;
    const auto wolf = Engine::Texture::Create(Engine::Picture(2, 2)),
               bee = Engine::Texture::Create(Engine::Picture(2, 2));
    // dusk is cloned before night gets its _Color and still receives first below, so values aren't
    // part of the key: those of the first request stay in the shared material.
    const auto night = Engine::Material::Create("sprite"), dusk = night->Clone();
    night->Set("_Color", Engine::Vec4(0, 0, 1, 1));
    const auto first = AtlasAssetEngineSprites::GetClonedSharedMaterial(*night, wolf);
    EXPECT_EQ(AtlasAssetEngineSprites::GetClonedSharedMaterial(*dusk, wolf), first);
    EXPECT_EQ(AtlasAssetEngineSprites::GetSharedMaterial(night->GetShader(), wolf), first);
    EXPECT_NE(first->Values().Find("_Color"), nullptr);
    EXPECT_EQ(first->MainTexture(), wolf);
    EXPECT_NE(AtlasAssetEngineSprites::GetClonedSharedMaterial(*night, bee), first);
    AtlasAssetEngineSprites::ClearSharedMaterials();
    EXPECT_NE(AtlasAssetEngineSprites::GetClonedSharedMaterial(*night, wolf), first);
}

}  // namespace
}  // namespace Qarn
