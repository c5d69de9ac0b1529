#include "levels/minimap/MiniMapController.h"

#include <optional>

#include "combat/BattleNumbers.h"
#include "config/LibBackgroundTextureData.h"
#include "config/LibraryManager.h"
#include "engine/base/Errors.h"
#include "engine/draw/Camera.h"
#include "engine/draw/gpu/RenderTarget.h"
#include "engine/files/PlayerFiles.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/LevelAssetContainer.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/BattleLocation.h"
#include "levels/minimap/MinimapHashData.h"
#include "levels/scene/LevelBuilder.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/LevelLocationHolder.h"
#include "levels/scene/NightLighting.h"
#include "shell/GameManager.h"

namespace Qarn {

using Engine::Picture, Engine::PlayerFiles, Engine::Sprite;

namespace {

constexpr int Layer = 9;  // no other camera shows it

std::string FileOf(const BattleLocation& location) { return "minimap/" + location.LevelFilePath(); }

std::string HashOf(const BattleLocation& location) {
    return MinimapHashData::GetHash(location.LevelFilePath(),
                                    *LevelDataLoader::LoadLevel(location, LevelDataLoadMode::MiniMap));
}

// Makes it half as large in both directions.
Picture Shrink(const Picture& large) {
    Picture small(large.width / 2, large.height / 2);
    for (int y = 0; y < small.height; ++y) {
        for (int x = 0; x < small.width; ++x) {
            int sum[3] = {};
            for (const auto& [right, up] : {std::pair(0, 0), {1, 0}, {0, 1}, {1, 1}}) {
                const Engine::Color32 pixel = large.At(2 * x + right, 2 * y + up);
                sum[0] += pixel.r;
                sum[1] += pixel.g;
                sum[2] += pixel.b;
            }
            const auto average = [](int value) { return static_cast<std::uint8_t>(value / 4); };
            small.At(x, y) = {average(sum[0]), average(sum[1]), average(sum[2]), 255};
        }
    }
    return small;
}

}  // namespace

bool MiniMapController::IsMiniMapReady(const BattleLocation& location) {
    const std::string file = FileOf(location);
    return PlayerFiles::Exists(file + ".png") && PlayerFiles::Read(file + ".txt") == HashOf(location);
}

void MiniMapController::PreGenerateMiniMapSprite(const BattleLocation& location) {
    if (Engine::Window::Exists() && !IsMiniMapReady(location)) GenerateMiniMap(location);
}

// A file that can't be read is drawn again.
Sprite MiniMapController::GetMiniMapSprite(const BattleLocation& location) {
    std::optional<Picture> picture;
    if (IsMiniMapReady(location)) {
        picture = Picture::FromPng(PlayerFiles::Read(FileOf(location) + ".png").value_or(""));
    }
    if (!picture) picture = GenerateMiniMap(location);
    return Sprite(Engine::Texture::Create(*picture));
}

Picture MiniMapController::GenerateMiniMap(const BattleLocation& location) {
    const GameManager& game = *GameManager::Instance();
    const LevelAssetContainer& assets = *game.LevelAssetContainer();
    if (!holder_) {
        holder_ =
            &Instantiate(Engine::TemplateOf<LevelLocationHolder>(Engine::Template::Require("levels/Battlefield")));
        camera_ = &Engine::SceneObject::Create("Minimap").Add<Engine::Camera>();
        camera_->SetEnabled(false);
        camera_->SetLayers(Engine::LayerMask::Only(Layer));
        camera_->SetSize(Constants::UnscaledBattlefield.y / 2);
    }
    holder_->Object().SetActive(true);
    const auto level = LevelDataLoader::LoadLevel(location, LevelDataLoadMode::MiniMap);
    LevelController controller(*holder_, assets, level->Night().activated);
    LevelBuilder(assets, spriteObjects_, game.LibraryManager()->BackgroundTextureData())
        .RenderLevel(*level, *holder_, controller, true);
    std::optional<NightLighting> lighting;
    if (level->Night().activated) lighting.emplace(*level, *holder_, assets).Update(0);
    Brimwick::Extensions::SetLayerRecursively(holder_->Object(), Layer);

    const auto target = Engine::RenderTarget::Take(2 * MINIMAP_WIDTH, 2 * MINIMAP_HEIGHT, true);
    camera_->SetTarget(target);
    camera_->Draw();
    camera_->SetTarget(nullptr);
    holder_->DestroyElementsImmediate();
    holder_->Object().SetActive(false);

    const Picture picture = Shrink(target->Read());
    Engine::CatchAndReport([&] {  // without the file, it is drawn again next time
        const std::string file = FileOf(location);
        PlayerFiles::Write(file + ".png", picture.ToPng());
        PlayerFiles::Write(file + ".txt", MinimapHashData::GetHash(location.LevelFilePath(), *level));
    });
    return picture;
}

}  // namespace Qarn
