#pragma once

#include "engine/animation/ScmlProject.h"

namespace SpriteAnimIntegration {

// Counts how many scene objects a figure needs to show any of its frames.
class ScmlImporterUtility {
    using ScmlAnimation = Engine::ScmlAnimation;
    using ScmlEntity = Engine::ScmlEntity;
    using ScmlMainlineKey = Engine::ScmlMainlineKey;
    using ScmlProject = Engine::ScmlProject;

public:
    static constexpr const char* ObjectNameSprites = "Sprites";
    static constexpr const char* ObjectNameMetadata = "Metadata";
    static constexpr bool UseNativeTags = true;

    static int GetDrawablesCount(const ScmlProject& project, const ScmlEntity& entity);
    static int GetDrawablesCount(const ScmlProject& project, const ScmlAnimation& animation);
    static int GetDrawablesCount(const ScmlProject& project, const ScmlAnimation& animation,
                                 const ScmlMainlineKey& moment);
    static int GetPointsCount(const ScmlEntity& entity);
};

// Access to animations by name and their length in seconds.
struct ScmlModelExtensions {
    static const Engine::ScmlAnimation* FindAnimation(const Engine::ScmlEntity& entity, std::string_view name) {
        return entity.FindAnimation(name);
    }
    static float LengthSeconds(const Engine::ScmlAnimation& animation) { return animation.length / 1000; }
};

}  // namespace SpriteAnimIntegration
