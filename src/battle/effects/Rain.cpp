/*
 * Simulates falling drops and the rings they leave, and draws both as single triangles. InitDrops
 * has to come first, as it sets the kind and the textures the other methods use. Each drop has its
 * own groundY: the lower that is on the screen, the nearer, larger and faster the drop. A drop
 * that has landed starts again at the top, so after InitDrops the number of drops changes in
 * UpdateRamp alone.
 */
#include "battle/effects/Rain.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <optional>

#include "battle/BattleTextureNames.h"
#include "battle/input/BattleCameraController.h"
#include "combat/BattleNumbers.h"
#include "engine/base/Chance.h"
#include "engine/base/Numbers.h"
#include "engine/draw/Painter.h"
#include "engine/draw/gpu/Texture.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"

namespace Qarn {

using namespace Engine;

ENGINE_COMPONENT(Rain);

struct Rain::Kind {
    Vec2 baseDropSize, baseRingSize;  // half the width, and the height
    std::string_view dropTextureName, ringTextureName;
    // Alpha lost per update. Rings begin at 128 to 255, so a rate of 8 lets them last 16 to 32
    // updates, and a rate of 2 lasts 64 to 128.
    std::int32_t ringFadingRate;
    std::optional<Vec2> up;  // none for drops that point where they fall
};

namespace {

constexpr Vec2 Battlefield = Constants::UnscaledBattlefield;
// This is below 0, so drops also land under the lower edge of the battlefield, where Nearness
// exceeds 1.
constexpr float Bottom = -Battlefield.y * BattleCameraController::CARDS_HEIGHT;  // what is seen between the cards
constexpr float BLOCK_SIZE = 2;                                                  // seconds between two gusts

// Goes from 0 to 1 with no slope at either end, so that winds and ramps set in and end softly.
float Smoothstep(float x) { return x * x * (3 - 2 * x); }

// 0 at the upper edge of the battlefield and 1 at the lower one.
float Nearness(float y) { return 1 - y / Battlefield.y; }

std::shared_ptr<const Texture> TextureOf(std::string_view name) {
    return Assets::Require<Texture>("weather/" + std::string(name));
}

// Returns the vertices of so many triangles, for the caller to set.
Vertex* AddTriangles(Painter& painter, std::size_t count, const Texture* texture, const Material* material) {
    // No two triangles share a corner, so the indices just count up. They suffice for MAX_DROPS
    // triangles, which neither drops nor rings may exceed.
    static const std::vector<std::uint32_t> indices = [] {
        std::vector<std::uint32_t> all(std::size_t{3} * Rain::MAX_DROPS);
        std::iota(all.begin(), all.end(), 0);
        return all;
    }();
    return painter.Triangles(static_cast<int>(3 * count), std::span(indices).first(3 * count), texture, material);
}

// `size` is half the width at the lower end, and the height.
Vertex* SetTriangle(Vertex* corners, const Vec2& lowerEnd, const Vec2& up, const Vec2& size, Color32 color) {
    // At right angles to `up`. With `up` (0, 1) and size (8, 24), a lower end at (100, 50) gives
    // the corners (92, 50), (108, 50) and (100, 74).
    const Vec2 side = Vec2(up.y, -up.x) * size.x;
    corners[0] = {lowerEnd - side, {0, 0}, color};
    corners[1] = {lowerEnd + side, {1, 0}, color};
    corners[2] = {lowerEnd + up * size.y, {0.5f, 1}, color};
    return corners + 3;
}

}  // namespace

void Rain::InitDrops(const RainLevelData& data, std::int32_t drops, float ambientLight) {
    using namespace Constants::Rain;
    // The order must match the values of rainType, which is the index. The array is static because
    // kind_ keeps pointing into it.
    static constexpr Kind Kinds[] = {
        {{8, 24}, {8, 16}, RAIN_DROP_TEX_NAME, RAIN_RING_TEX_NAME, 8, {}},
        {{8, 16}, {8, 16}, SNOW_DROP_TEX_NAME, SNOW_RING_TEX_NAME, 2, Vec2(0, 1)},
        {{8, 16}, {8, 16}, ASH_DROP_TEX_NAME, ASH_RING_TEX_NAME, 2, Vec2(-1, 1)},
    };
    kind_ = &Kinds[static_cast<std::size_t>(data.rainType)];
    dropTexture_ = TextureOf(kind_->dropTextureName);
    ringTexture_ = TextureOf(kind_->ringTextureName);
    // Drops fall whatever the sign of bdy is.
    velocity_ = {data.bdx, -std::abs(data.bdy)};
    const float speed = length(velocity_);
    // Rain points against its motion: a velocity of (4, -10) gives about (-0.37, 0.93). Without
    // any speed it stands upright, which avoids a division by zero.
    up_ = kind_->up ? *kind_->up : speed > 0 ? -velocity_ / speed : Vec2(0, 1);
    ambientLight_ = ambientLight;
    // With equal times no ramp is running, so UpdateRamp keeps rampTotalDrops_.
    time_ = rampEndTime_ = 0;
    for (float& gust : gusts_) gust = Chance::Float();

    rampTotalDrops_ = std::clamp(drops, 0, MAX_DROPS);
    drops_.clear();
    ReserveFor(rampTotalDrops_);
    while (std::ssize(drops_) < rampTotalDrops_) AddDrop(false);
}

void Rain::ReserveFor(std::int32_t drops) {
    drops_.reserve(static_cast<std::size_t>(drops));
    // Rings of rain fade sooner than others.
    const std::int32_t rings = kind_->up ? drops : std::max(drops / 4, 8);
    // The limit never shrinks, so a ramp down to 0 drops leaves the rings that are there to fade.
    // 300 drops of rain allow 75 rings, 300 of snow allow 300.
    maxRings_ = std::max(maxRings_, static_cast<std::size_t>(rings));
    rings_.reserve(maxRings_);
}

void Rain::Ramp(std::int32_t drops, float seconds) {
    // Starts from the drops there are now, so a ramp can take over in the middle of another
    // without a jump.
    rampDrops_ = static_cast<std::int32_t>(drops_.size());
    rampTotalDrops_ = std::clamp(drops, 0, MAX_DROPS);
    rampBeginTime_ = time_;
    rampEndTime_ = time_ + seconds;
    ReserveFor(rampTotalDrops_);
}

void Rain::OnUpdate(float dt) {
    if (dt <= 0) return;
    // dt counts for the wind and the ramp. Drops move and rings fade by a fixed amount in each
    // update.
    time_ += dt;
    UpdateWind();
    for (Drop& drop : drops_) UpdateDrop(drop);
    UpdateRamp();
    std::erase_if(rings_, [this](Ring& ring) { return (ring.alpha -= kind_->ringFadingRate) <= 0; });
}

void Rain::UpdateWind() {
    const float gusts = time_ / BLOCK_SIZE;
    const std::int32_t index = ToInt(gusts);
    if (index != gustIndex_) {
        gustIndex_ = index;
        // The old second gust becomes the first just when the blend starts again at 0, so the wind
        // doesn't jump. At 5 seconds the index is 2 and the blend is halfway.
        gusts_[0] = std::exchange(gusts_[1], Chance::Float());
    }
    wind_ = std::lerp(gusts_[0], gusts_[1], Smoothstep(gusts - static_cast<float>(index)));
    // Gusts push the drops further the way they already drift.
    if (velocity_.x < 0) wind_ = -wind_;
}

// Drops of InitDrops are spread between their ground and the upper edge, as if it had long been
// raining. Those of a ramp come in from above.
void Rain::AddDrop(bool isAtTop) {
    const float groundY = Chance::Range(Bottom, Battlefield.y);
    const float y = isAtTop ? Battlefield.y : Chance::Range(groundY, Battlefield.y);
    drops_.push_back({{Chance::Range(0.0f, Battlefield.x), y}, groundY});
}

void Rain::UpdateDrop(Drop& drop) {
    const float nearness = Nearness(drop.groundY);
    const float height = kind_->baseDropSize.y * (0.25f + 0.75f * nearness) * up_.y;
    // The position is the lower end, so a drop sinks in completely before it counts as landed.
    if (drop.position.y + height < drop.groundY) {
        // New rings are added at the back, so the first is the oldest.
        if (rings_.size() == maxRings_) rings_.erase(rings_.begin());
        rings_.push_back({drop.position, Chance::Range(128, 256)});
        drop = {{Chance::Range(0.0f, Battlefield.x), Battlefield.y}, Chance::Range(Bottom, Battlefield.y)};
        return;
    }
    drop.position += (velocity_ + Vec2(wind_, 0)) * (0.2f + 0.8f * nearness);
    // A drop that leaves on one side comes back on the other. Since Draw repeats the field on both
    // sides, no gap is seen there.
    if (drop.position.x > Battlefield.x) drop.position.x -= Battlefield.x;
    if (drop.position.x < 0) drop.position.x += Battlefield.x;
}

void Rain::UpdateRamp() {
    std::int32_t drops = rampTotalDrops_;
    if (time_ < rampEndTime_) {
        // The ramp's length can't be 0 here, as time_ is below its end. A ramp of 0 seconds is
        // complete with the next update.
        const float progress = Smoothstep((time_ - rampBeginTime_) / (rampEndTime_ - rampBeginTime_));
        // The 0.5 rounds to the nearest number: halfway from 300 to 0 it is 150.
        drops =
            ToInt(static_cast<float>(rampTotalDrops_ - rampDrops_) * progress + static_cast<float>(rampDrops_) + 0.5f);
    }
    // Surplus drops vanish wherever they are, even in mid-air.
    if (drops < std::ssize(drops_)) drops_.resize(static_cast<std::size_t>(drops));
    while (drops > std::ssize(drops_)) AddDrop(true);
}

void Rain::Draw(Painter& painter) {
    // Drops glint, so they are brighter than the ground.
    const auto light = static_cast<std::uint8_t>((0.5f + 0.5f * std::clamp(ambientLight_, 0.0f, 1.0f)) * 255);
    const Vec2 origin = Object().Position();
    // Calls `draw` for the battlefield and for the land on both sides of it.
    const auto onAll = [&](const auto& draw) {
        for (const float side : {-1.0f, 0.0f, 1.0f}) draw(origin + Vec2(side * Battlefield.x, 0));
    };
    // Rings are drawn first, so that drops fall in front of them.
    onAll([&](const Vec2& offset) {
        Vertex* corners = AddTriangles(painter, rings_.size(), ringTexture_.get(), GetMaterial().get());
        for (const auto& [position, alpha] : rings_) {
            const Vec2 size = kind_->baseRingSize * (0.5f + 0.5f * Nearness(position.y));
            corners = SetTriangle(corners, offset + position, {0, 1}, size,
                                  {light, light, light, static_cast<std::uint8_t>(alpha)});
        }
    });
    onAll([&](const Vec2& offset) {
        Vertex* corners = AddTriangles(painter, drops_.size(), dropTexture_.get(), GetMaterial().get());
        for (const auto& [position, groundY] : drops_) {
            const Vec2 size = kind_->baseDropSize * (0.25f + 0.75f * Nearness(groundY));
            corners = SetTriangle(corners, offset + position, up_, size, {light, light, light, 255});
        }
    });
}

}  // namespace Qarn
