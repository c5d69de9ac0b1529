/*
 * Calculates how many sprites and points a figure can need at once. For sprites it takes the
 * highest count among the mainline keys of the animations, where a nested entity adds the highest
 * count of the animations that its timeline plays, found by recursion. Points are counted by
 * timelines per animation, regardless of when they are visible.
 */
#include "animation/scml/ScmlImporterUtility.h"

#include <algorithm>
#include <set>
#include <utility>

#include "engine/animation/ScmlPose.h"

namespace SpriteAnimIntegration {

using Engine::ScmlObjectType;

namespace {

// Counts the sprites that are visible at the same time, including those of nested entities.
class DrawableCounter {
public:
    explicit DrawableCounter(const Engine::ScmlProject& project) : project_(project) {}

    int Count(const Engine::ScmlAnimation& animation) {
        int max = 0;
        // Takes the maximum, not the sum, since one key replaces the other: keys with 3, 5 and 4
        // sprites need 5.
        for (const Engine::ScmlMainlineKey& moment : animation.mainline) max = std::max(max, Count(animation, moment));
        return max;
    }

    int Count(const Engine::ScmlAnimation& animation, const Engine::ScmlMainlineKey& moment) {
        int count = 0;
        for (int i = 0; i < moment.objectCount; ++i) {
            // The objects of a key are a range of the animation's references, starting at
            // firstObject. Each refers to a timeline, whose type tells what the object is; other
            // types than these two add nothing.
            const auto& timeline = animation.timelines[animation.references[moment.firstObject + i].timeline];
            if (timeline.type == ScmlObjectType::sprite) ++count;
            if (timeline.type == ScmlObjectType::entity) count += CountNested(animation, timeline);
        }
        return count;
    }

private:
    // Returns the maximum of the nested animations that the timeline plays.
    int CountNested(const Engine::ScmlAnimation& animation, const Engine::ScmlTimeline& timeline) {
        // Ends the recursion even if entities contain each other. What lies deeper counts as 0.
        if (depth_ == Engine::ScmlPose::MaxDepth) return 0;
        ++depth_;
        // Several keys of a timeline can play the same animation, and the set has it counted only
        // once.
        std::set<std::pair<int, int>> nested;
        for (int i = 0; i < timeline.keyCount; ++i) {
            const Engine::ScmlKey& key = animation.keys[timeline.firstKey + i];
            nested.emplace(key.entity, key.animation);
        }
        int max = 0;
        for (const auto& [entity, number] : nested) {
            // A timeline that plays animations with 2 and 6 sprites adds 6 at every moment, even
            // while it plays the smaller one. The result is therefore an upper limit.
            max = std::max(max, Count(project_.entities[entity].animations[number]));
        }
        // Undoes the increment, so that the next timeline on this level starts at the same depth.
        --depth_;
        return max;
    }

    const Engine::ScmlProject& project_;
    int depth_ = 0;
};

}  // namespace

int ScmlImporterUtility::GetDrawablesCount(const ScmlProject& project, const ScmlEntity& entity) {
    int max = 0;
    for (const ScmlAnimation& animation : entity.animations) {
        max = std::max(max, GetDrawablesCount(project, animation));
    }
    return max;
}

int ScmlImporterUtility::GetDrawablesCount(const ScmlProject& project, const ScmlAnimation& animation) {
    return DrawableCounter(project).Count(animation);
}

int ScmlImporterUtility::GetDrawablesCount(const ScmlProject& project, const ScmlAnimation& animation,
                                           const ScmlMainlineKey& moment) {
    return DrawableCounter(project).Count(animation, moment);
}

int ScmlImporterUtility::GetPointsCount(const ScmlEntity& entity) {
    // Has the type that ranges::count returns, because std::max needs two arguments of the same
    // type.
    std::ptrdiff_t max = 0;
    for (const ScmlAnimation& animation : entity.animations) {
        max =
            std::max(max, std::ranges::count(animation.timelines, ScmlObjectType::point, &Engine::ScmlTimeline::type));
    }
    return static_cast<int>(max);
}

}  // namespace SpriteAnimIntegration
