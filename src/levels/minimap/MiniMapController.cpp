/*
 * Makes small pictures of levels and stores each as a PNG beside a text file with the hash of what
 * it was drawn from. Load lets a worker compare the hash and decode the stored picture. If that
 * yields nothing, it loads the sheets, draws the level, and has a worker shrink and store the
 * result. Draw keeps one battlefield and one camera between calls, and fills and empties the
 * battlefield each time.
 */
#include "levels/minimap/MiniMapController.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "combat/BattleNumbers.h"
#include "config/LibBackgroundTextureData.h"
#include "config/LibraryManager.h"
#include "engine/async/Workers.h"
#include "engine/base/Errors.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/gpu/RenderTarget.h"
#include "engine/files/PlayerFiles.h"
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

using Engine::Picture, Engine::PlayerFiles;

namespace {

constexpr int Layer = 9;  // no other camera shows it

// Makes it half as large in both directions.
Picture Shrink(const Picture& large) {
    // Each pixel is the average of a block of two by two, and becomes opaque. An odd last row or
    // column would be dropped. Reds of 10, 20, 30 and 41 add up to 101 and give 25.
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

Engine::Routine MiniMapController::Load(std::shared_ptr<BattleLocation> location, Picture& picture) {
    const std::string file = "minimap/" + location->LevelFilePath();
    const auto level = LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::MiniMap);
    auto [hash, stored] = co_await Engine::Workers::Run(
        [&hashes = MinimapHashData::Instance(), path = location->LevelFilePath(), sheets = level->Sheets(), file] {
            const std::string hash = hashes.GetHash(path, sheets);
            // A missing text file doesn't equal the hash either, so the level is drawn anew.
            const bool isValid = PlayerFiles::Read(file + ".txt") == hash;
            auto stored = isValid ? Picture::FromPng(PlayerFiles::Read(file + ".png").value_or("")) : std::nullopt;
            return std::pair(hash, std::move(stored));
        });
    if (stored) {
        picture = std::move(*stored);
        co_return;
    }
    // All sheets begin to load before the first is awaited, so that they needn't wait for each
    // other.
    std::vector<Engine::Promise<>> loading;
    for (const std::string& sheet : level->Sheets()) {
        for (const std::string& name : {sheet, "shadow_" + sheet}) loading.push_back(Engine::Sprite::LoadSheet(name));
    }
    for (const Engine::Promise<>& sheet : loading) co_await sheet;
    // Draw runs while the captures are set up, thus before the worker starts. Only the finished
    // picture goes to the other thread, not the scene or the camera.
    picture = co_await Engine::Workers::Run([drawn = Draw(*level), file, hash = hash] {
        Picture small = Shrink(drawn);
        Engine::CatchAndReport([&] {  // without the file, it is drawn again next time
            // The picture goes first. The other way round, a failure between the two writes could
            // leave the new hash beside an old picture, which would then pass as valid.
            PlayerFiles::Write(file + ".png", small.ToPng());
            PlayerFiles::Write(file + ".txt", hash);
        });
        return small;
    });
}

Picture MiniMapController::Draw(const LevelData& level) {
    const GameManager& game = *GameManager::Instance();
    const LevelAssetContainer& assets = *game.LevelAssetContainer();
    if (!holder_) {
        holder_ =
            &Instantiate(Engine::TemplateOf<LevelLocationHolder>(Engine::Template::Require("levels/Battlefield")));
        camera_ = &Engine::SceneObject::Create("Minimap").Add<Engine::Camera>();
        // Disabled, so that it draws only when Draw asks it to.
        camera_->SetEnabled(false);
        camera_->SetLayers(Engine::LayerMask::Only(Layer));
        camera_->SetSize(Constants::UnscaledBattlefield.y / 2);
    }
    holder_->Object().SetActive(true);
    LevelController controller(*holder_, assets, level.Night().activated);
    LevelBuilder(assets, spriteObjects_, game.LibraryManager()->BackgroundTextureData())
        .RenderLevel(level, *holder_, controller, true);
    std::optional<NightLighting> lighting;
    if (level.Night().activated) lighting.emplace(level, *holder_, assets).Update(0);
    // Comes after the level and its lighting are built, since objects added later would miss the
    // layer and the camera wouldn't show them.
    Brimwick::Extensions::SetLayerRecursively(holder_->Object(), Layer);

    // Twice the final size, 768 by 576, which Shrink halves to smooth the edges.
    const auto target = Engine::RenderTarget::Take(2 * MINIMAP_WIDTH, 2 * MINIMAP_HEIGHT, true);
    camera_->SetTarget(target);
    camera_->Draw();
    // The camera outlives this call, so it must let go of the target.
    camera_->SetTarget(nullptr);
    // Empties the battlefield at once, so that the next level isn't drawn together with this one.
    holder_->DestroyElementsImmediate();
    holder_->Object().SetActive(false);

    return target->Read();
}

}  // namespace Qarn
