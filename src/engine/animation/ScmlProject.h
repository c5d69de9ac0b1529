#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Vectors.h"
#include "engine/files/AssetFiles.h"

// An SCML project: figures made of drawings, and their animations. Lengths are in pixels, y goes up, angles are in
// degrees counter-clockwise, times are in milliseconds. Keys and references are stored in flat arrays, because a battle
// computes hundreds of poses in each frame.
namespace Engine {

// A transform relative to the parent bone.
struct ScmlTransform {
    Vec2 position{0, 0};
    float angle = 0;
    Vec2 scale{1, 1};
    float alpha = 1;
};

ENGINE_ENUM(ScmlObjectType, std::uint8_t, sprite, bone, box, point, sound, entity, variable)

// The interpolation between two keys.
struct ScmlCurve {
    ENGINE_NESTED_ENUM(Kind, std::uint8_t, instant, linear, quadratic, cubic, quartic, quintic, bezier)

    // Maps linear progress from 0 to 1 to the progress along the curve.
    float At(float time) const;

    Kind kind = Kind::linear;
    std::array<float, 4> controls{};
};

// A drawing or sound of a project.
struct ScmlFile {
    int folder = 0, id = 0;  // ids in the project
    std::string name;        // "head.png"
    bool isSound = false;
    Vec2 size{0, 0};
    Vec2 pivot{0, 1};
};

// An object of an entity, with what it has in common in all animations.
struct ScmlObjectInfo {
    std::string name;
    ScmlObjectType type = ScmlObjectType::sprite;
    Vec2 size{0, 0};
    Vec2 pivot{0, 0};
};

// The state of an object at one time of its timeline.
struct ScmlKey {
    float time = 0;
    ScmlCurve curve;
    int spin = 1;  // direction of the rotation to the next key: 1 counter-clockwise, -1 clockwise, 0 none
    ScmlTransform transform;
    std::optional<Vec2> pivot;
    int file = -1;  // index into ScmlProject::files

    // For a nested entity: indices of the entity and its animation.
    int entity = -1, animation = -1;
    float progress = 0;  // time in that animation, from 0 to 1
};

// The keys of one object in an animation.
struct ScmlTimeline {
    std::string name;
    ScmlObjectType type = ScmlObjectType::sprite;
    int objectInfo = -1;  // index into ScmlEntity::objects
    Vec2 pivot{0, 0};     // default for boxes
    int firstKey = 0, keyCount = 0;
};

// An object that is visible from one mainline key to the next, and its parent bone.
struct ScmlReference {
    int timeline = 0;
    int key = 0;      // index of the latest key in its timeline
    int parent = -1;  // index among the bones of the mainline key
};

// The bones and objects that are visible from a time on. Indices refer to ScmlAnimation::references.
struct ScmlMainlineKey {
    float time = 0;
    ScmlCurve curve;
    int firstBone = 0, boneCount = 0;
    int firstObject = 0, objectCount = 0;  // in drawing order, back to front
};

// An event or sound that is triggered at a time of an animation.
struct ScmlCue {
    float time = 0;
    std::string name;
    int file = -1;  // index of the sound file; -1 for an event
    float volume = 1, panning = 0;
};

// An animation of an entity. Keys and references are in flat arrays, into which the other structures have indices.
struct ScmlAnimation {
    std::string name;
    float length = 0;
    bool loops = true;

    std::vector<ScmlMainlineKey> mainline;
    std::vector<ScmlReference> references;
    std::vector<ScmlTimeline> timelines;
    std::vector<ScmlKey> keys;
    std::vector<ScmlCue> cues;                                     // sorted by time
    std::vector<std::pair<float, std::vector<std::string>>> tags;  // tags, and the time from which they apply

    // Null before the first tags.
    const std::vector<std::string>* TagsAt(float time) const;
};

// A skin: replaces some drawings by others, or hides them.
struct ScmlCharacterMap {
    std::string name;
    std::vector<std::pair<int, int>> files;  // index of the old file, and of the new one or -1
};

// A figure of a project, with its animations.
struct ScmlEntity {
    int id = 0;  // index into ScmlProject::entities
    std::string name;
    std::vector<ScmlObjectInfo> objects;
    std::vector<ScmlCharacterMap> characterMaps;
    std::vector<ScmlAnimation> animations;

    const ScmlAnimation* FindAnimation(std::string_view name) const;
};

// The content of an SCML file.
struct ScmlProject {
    // Reads XML, or the binary form that the art tool writes. Throws for invalid files.
    static ScmlProject Parse(std::string_view file);
    static constexpr AssetFiles Files{"project", "", ".scml"};
    static std::shared_ptr<ScmlProject> ReadAsset(const std::string& path);
    // Removes the extension: both "unit/grunt" and "unit/grunt.scml" name the asset "unit/grunt".
    static std::string_view AssetOf(std::string_view scmlPath);

    const ScmlEntity* FindEntity(std::string_view name) const;

    std::vector<ScmlFile> files;
    std::vector<ScmlEntity> entities;
};

}  // namespace Engine
