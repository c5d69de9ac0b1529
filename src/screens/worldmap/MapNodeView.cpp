/*
 * Shows a node of a world map as a medal with stars, and plays its motion and sounds.
 * SetMapNodeData must come first, because the medal and the bounds are read from the node it
 * stores. DrawStars puts up the stars earned before and queues the new ones, each of which changes
 * the medal when its turn comes. Pressing, releasing and discovering share one tween for the scale
 * of the whole object, while the badge throbs on its own.
 */
#include "screens/worldmap/MapNodeView.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "audio/AudioManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/tween/ObjectTweens.h"
#include "framework/Logging.h"
#include "map/WorldMapData.h"
#include "shell/Game.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

using Engine::Ease, Engine::SceneObject, Engine::Vec3;

ENGINE_COMPONENT(MapNodeView);

namespace {

// A star takes less time than the interval, so the tweens of one star are over before the next
// star moves the others again.
constexpr float StarInterval = 0.33f, StarDuration = 0.25f, PopInDuration = 0.25f;

struct StarPlace {
    Engine::Vec2 offset{0, 0};
    float rotation = 0;  // in degrees, clockwise
};
// For one, two and three stars.
constexpr std::array<std::array<StarPlace, MapNodeView::MAX_STARS>, MapNodeView::MAX_STARS> StarPlaces{{
    {{{{0, -4}, 0}}},
    {{{{-8, -6}, -10}, {{8, -6}, 10}}},
    {{{{-16, -7}, -25}, {{16, -7}, 25}, {{0, -4}, 0}}},
}};

// The count goes from 1 to MAX_STARS and the index from 0 to count - 1. A count of 0 wraps around
// to a huge number, for which at() throws.
const StarPlace& PlaceOf(int index, int count) {
    return StarPlaces.at(static_cast<std::size_t>(count) - 1).at(static_cast<std::size_t>(index));
}

}  // namespace

void MapNodeView::SetMapNodeData(const Qarn::MapNodeData& node) {
    node_ = &node;
    tag = node.tag;
    SetPosition(node.pos);
    Object().SetName(fmt::format("Node{}", node.tag));
    DrawMedal(0);
}

void MapNodeView::DrawMedal(int stars) {
    const std::string name = GetSpriteNameWithMapNodeData(*node_, stars);
    // Without a name the sprite stays as it was.
    if (!name.empty()) Renderer().SetSprite(Engine::Sprite::Find("worldmap/" + name));
}

// Stars beyond the range are clamped, so 5 stars give gold. A node of type NONE gives an empty
// name quietly, but another node without a battle is logged as an error.
std::string MapNodeView::GetSpriteNameWithMapNodeData(const Qarn::MapNodeData& node, int stars) {
    constexpr std::array Medals{"wm_level_unrated", "wm_level_bronze", "wm_level_silver", "wm_level_gold"};
    constexpr std::array Milestones{"wm_level_milestone", "wm_level_bronze_milestone", "wm_level_silver_milestone",
                                    "wm_level_gold_milestone"};
    if (node.type == MapNodeType::NONE) return {};
    if (!node.HasBattle()) {
        Brimwick::Logging::LogErrorFormat("Unable to find map node sprite for map node type {0}",
                                          Engine::Enum::Describe(node.type));
        return {};
    }
    // This comes before the milestone check, so a boss that is also a milestone looks like a boss.
    // It has just two looks: won with at least one star, or not.
    if (node.HasFlag(MapNodeFlag::MAPNODE_BIT_BOSS)) return stars < 1 ? "wm_level_boss" : "wm_level_boss_won";
    const auto index = static_cast<std::size_t>(std::clamp(stars, 0, MAX_STARS));
    return node.HasFlag(MapNodeFlag::MAPNODE_BIT_MILESTONE) ? Milestones[index] : Medals[index];
}

// Built from the sprite and the node's position, not from the object's scale, which tweens change.
// Without a sprite it is an empty area at the node.
Engine::Rect MapNodeView::DefaultScaleBounds() const {
    const Engine::Sprite& sprite = Renderer().GetSprite();
    const Engine::Vec2 extents = sprite ? sprite->size / sprite->pixelsPerUnit / 2.0f : Engine::Vec2(0);
    return {node_->pos - extents, node_->pos + extents};
}

// --- Stars

void MapNodeView::DrawStars(int stars, int starsBefore, float& delay) {
    stars = std::clamp(stars, 0, MAX_STARS);
    // The node can't have had more stars than it has now, so the medal never starts above its
    // final rank.
    starsBefore = std::clamp(starsBefore, 0, stars);
    DrawMedal(starsBefore);
    for (int i = 0; i < starsBefore; ++i) CreateStar(i, stars);
    for (int count = starsBefore + 1; count <= stars; ++count) {
        AddStar(count, delay);
        // The caller gets the delay back for whatever follows. With two new stars and a delay of
        // 1, they start at 1 and 1.33, and it returns as 1.66.
        delay += StarInterval;
    }
}

SpriteNode& MapNodeView::CreateStar(int index, int count) {
    SpriteNode& star = Instantiate(starPrefab_, starsParent_.Get());
    star.SetPosition(PlaceOf(index, count).offset);
    star.SetRotation(PlaceOf(index, count).rotation);
    stars_.push_back(&star);
    return star;
}

// The others make room for the new star.
void MapNodeView::AddStar(int count, float delay) {
    for (int i = 0; i < count - 1; ++i) {
        const StarPlace& place = PlaceOf(i, count);
        SceneObject& star = stars_[static_cast<std::size_t>(i)]->Object();
        MoveLocalTo(star, Vec3(place.offset, star.LocalPosition().z), StarDuration)
            .SetDelay(delay)
            .SetEase(Ease::OutBack);
        // The tween takes the angle with the opposite sign from SetRotation in CreateStar.
        RotateLocalTo(star, -place.rotation, StarDuration).SetDelay(delay).SetEase(Ease::OutBack);
    }
    SceneObject& star = CreateStar(count - 1, count).Object();
    // Keeps the new star out of sight until its delay is over.
    star.SetLocalScale(Vec3(0));
    ScaleTo(star, 1, StarDuration)
        .SetDelay(delay)
        .SetEase(Ease::OutBack)
        .OnStart({this, [this, count] {
                      // The medal changes along with its star, so it climbs one rank at a time,
                      // such as bronze, silver and gold.
                      DrawMedal(count);
                      Audio().PlaySfx(SFX::STAR, SFXUtils::GetStarPitchFrequency(count - 1));
                  }});
}

// --- Motion

void MapNodeView::ScaleMedal(float scale, float duration, Ease ease) {
    // Two tweens at once would fight over the scale, for example when a quick tap releases the
    // node before the press has ended.
    tapped_.Kill();
    tapped_ = ScaleTo(Object(), scale, duration).SetEase(ease);
}

void MapNodeView::PlayDiscoveredTweenAnimation(float delay) {
    // The node is active at once, but has no size until the delay is over.
    Object().SetLocalScale(Vec3(0));
    Object().SetActive(true);
    tapped_.Kill();
    tapped_ = ScaleTo(Object(), 1, PopInDuration)
                  .SetDelay(delay)
                  .SetEase(Ease::OutBack)
                  .OnStart({this, [this] {
                                constexpr float PitchSpread = 0.12f;
                                DrawBlueBadge(true);
                                if (Object().IsActive()) {
                                    Audio().PlaySfxRandomFrequency(SFX::NODE, PitchSpread);
                                }
                            }});
}

void MapNodeView::DrawBlueBadge(bool isVisible) {
    blueBadge_->SetActive(isVisible);
    if (!isVisible) return throb_.Kill();
    // A badge that already throbs keeps its rhythm when it is shown again.
    if (throb_.IsAlive()) return;
    throb_ = TweenHelper::ThrobInfinite(*blueBadge_, 0, 1, 1.25f);
    blueBadge_->SetLocalScale(Engine::Vec3(1));  // where each pulse ends
}

void MapNodeView::Fields(Engine::FieldReader& f) {
    SpriteNode::Fields(f);
    f("starPrefab", starPrefab_)("starsParent", starsParent_)("blueBadge", blueBadge_);
}

}  // namespace Qarn
