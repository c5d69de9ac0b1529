/*
 * Throws reward icons up from a point and lets them fall under gravity. BurstInto creates the
 * pieces and starts each one with a random velocity, which the update then changes and applies
 * frame by frame.
 */
#include "ui/rewards/BurstingItem.h"

#include "engine/base/Chance.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

ENGINE_COMPONENT(BurstingItem);

namespace {

constexpr float UnitsPerMetre = 200;

}  // namespace

void BurstingItem::Boom() {
    // In units, that is up to 400 per second sideways and 800 to 1600 upwards. A piece thus rises
    // between about 163 and 652 units before it falls.
    velocity_ = Engine::Vec2(Engine::Chance::Range(-2.0f, 2.0f), Engine::Chance::Range(4.0f, 8.0f)) * UnitsPerMetre;
    isFlying_ = true;
}

void BurstingItem::OnUpdate(float dt) {
    // Without a call of Boom, the object stays where it is.
    if (!isFlying_) return;
    velocity_.y -= 9.81f * UnitsPerMetre * dt;
    Object().SetLocalPosition(Object().LocalPosition() + Engine::Vec3(velocity_ * dt, 0));
}

void BurstInto(const RewardItemList& rewards, Engine::SceneObject& parent, const Engine::Vec3& position) {
    constexpr int GoldPieces = 6, OtherPieces = 2;
    const Engine::Template prefab = Engine::Template::Require("ui/ResourceItem");
    for (const RewardItem& reward : rewards) {
        for (int i = 0; i < (reward.type == RewardItemType::GOLD ? GoldPieces : OtherPieces); ++i) {
            Engine::SceneObject& piece = Instantiate(prefab, &parent);
            piece.Require<ResourceItemView>().Init(reward, {.targetSize = Engine::Vec2(100)});
            // Set once the piece has its parent, since this is a point of the world, while the
            // flight moves the local position.
            piece.SetPosition(position);
            piece.Add<BurstingItem>().Boom();
        }
    }
}

}  // namespace Qarn
