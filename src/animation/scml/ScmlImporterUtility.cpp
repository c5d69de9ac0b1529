#include "animation/scml/ScmlImporterUtility.h"

#include <algorithm>
#include <set>
#include <utility>

#include "engine/animation/ScmlPose.h"

namespace SpriteAnimIntegration {

using Engine::ScmlObjectType;

namespace {

class DrawableCounter {
public:
    explicit DrawableCounter(const Engine::ScmlProject& project) : project_(project) {}

    int Count(const Engine::ScmlAnimation& animation) {
        int most = 0;
        for (const Engine::ScmlMoment& moment : animation.moments) most = std::max(most, Count(animation, moment));
        return most;
    }

    int Count(const Engine::ScmlAnimation& animation, const Engine::ScmlMoment& moment) {
        int count = 0;
        for (int i = 0; i < moment.objectCount; ++i) {
            const auto& timeline = animation.timelines[animation.references[moment.firstObject + i].timeline];
            if (timeline.type == ScmlObjectType::sprite) ++count;
            if (timeline.type == ScmlObjectType::entity) count += CountInside(animation, timeline);
        }
        return count;
    }

private:
    // The most that any of the animations needs which the timeline names.
    int CountInside(const Engine::ScmlAnimation& animation, const Engine::ScmlTimeline& timeline) {
        if (depth_ == Engine::ScmlPose::DeepestEntity) return 0;
        ++depth_;
        std::set<std::pair<int, int>> inner;
        for (int i = 0; i < timeline.keyCount; ++i) {
            const Engine::ScmlKey& key = animation.keys[timeline.firstKey + i];
            inner.emplace(key.entity, key.animation);
        }
        int most = 0;
        for (const auto& [entity, number] : inner) {
            most = std::max(most, Count(project_.entities[entity].animations[number]));
        }
        --depth_;
        return most;
    }

    const Engine::ScmlProject& project_;
    int depth_ = 0;
};

}  // namespace

int ScmlImporterUtility::GetDrawablesCount(const ScmlProject& project, const ScmlEntity& entity) {
    int most = 0;
    for (const ScmlAnimation& animation : entity.animations) {
        most = std::max(most, GetDrawablesCount(project, animation));
    }
    return most;
}

int ScmlImporterUtility::GetDrawablesCount(const ScmlProject& project, const ScmlAnimation& animation) {
    return DrawableCounter(project).Count(animation);
}

int ScmlImporterUtility::GetDrawablesCount(const ScmlProject& project, const ScmlAnimation& animation,
                                           const ScmlMoment& moment) {
    return DrawableCounter(project).Count(animation, moment);
}

int ScmlImporterUtility::GetPointsCount(const ScmlEntity& entity) {
    std::ptrdiff_t most = 0;
    for (const ScmlAnimation& animation : entity.animations) {
        most =
            std::max(most, std::ranges::count(animation.timelines, ScmlObjectType::point, &Engine::ScmlTimeline::type));
    }
    return static_cast<int>(most);
}

}  // namespace SpriteAnimIntegration
