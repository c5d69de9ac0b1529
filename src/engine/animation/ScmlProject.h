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

// An SCML project: figures that are put together from drawings, and their animations. Lengths are pixels, y is up,
// angles are degrees counter-clockwise, and times are milliseconds. What follows each other in time lies in flat
// arrays, because a battle poses hundreds of figures in each frame.
namespace Engine {

// How a thing stands, as seen by what it hangs on.
struct ScmlTransform {
    Vec2 position{0, 0};
    float angle = 0;
    Vec2 scale{1, 1};
    float alpha = 1;
};

ENGINE_ENUM(ScmlObjectType, std::uint8_t, sprite, bone, box, point, sound, entity, variable)

// How values go from one key to the next.
struct ScmlCurve {
    ENGINE_NESTED_ENUM(Kind, std::uint8_t, instant, linear, quadratic, cubic, quartic, quintic, bezier)

    // Both go from 0 to 1.
    float At(float time) const;

    Kind kind = Kind::linear;
    std::array<float, 4> controls{};
};

struct ScmlFile {
    int folder = 0, id = 0;  // its numbers in the project
    std::string name;        // "head.png"
    bool isSound = false;
    Vec2 size{0, 0};
    Vec2 pivot{0, 1};
};

// What all animations of an entity know of one of their objects.
struct ScmlObjectInfo {
    std::string name;
    ScmlObjectType type = ScmlObjectType::sprite;
    Vec2 size{0, 0};
    Vec2 pivot{0, 0};
};

struct ScmlKey {
    float time = 0;
    ScmlCurve curve;
    int spin = 1;  // which way the angle goes to the next key: 1 is counter-clockwise, 0 not at all
    ScmlTransform transform;
    std::optional<Vec2> pivot;
    int file = -1;  // its place among the files

    // Of an entity inside the figure.
    int entity = -1, animation = -1;
    float progress = 0;  // of that animation, from 0 to 1
};

// What one object does in an animation.
struct ScmlTimeline {
    std::string name;
    ScmlObjectType type = ScmlObjectType::sprite;
    int objectInfo = -1;
    Vec2 pivot{0, 0};  // of a box whose keys have none
    int firstKey = 0, keyCount = 0;
};

// That an object is there from one moment to the next, and on which bone.
struct ScmlReference {
    int timeline = 0;
    int key = 0;      // of the timeline, the latest one by then
    int parent = -1;  // an earlier bone of the same moment
};

struct ScmlMoment {
    float time = 0;
    ScmlCurve curve;
    int firstBone = 0, boneCount = 0;
    int firstObject = 0, objectCount = 0;  // what is drawn first stands first
};

// Something that is heard or told when the animation gets there.
struct ScmlCue {
    float time = 0;
    std::string name;
    int file = -1;  // of a sound; an event has none
    float volume = 1, panning = 0;
};

struct ScmlAnimation {
    std::string name;
    float length = 0;
    bool loops = true;

    std::vector<ScmlMoment> moments;
    std::vector<ScmlReference> references;
    std::vector<ScmlTimeline> timelines;
    std::vector<ScmlKey> keys;
    std::vector<ScmlCue> cues;                                     // in the order of their times
    std::vector<std::pair<float, std::vector<std::string>>> tags;  // from a time on

    // None before the first.
    const std::vector<std::string>* TagsAt(float time) const;
};

// Shows other drawings in place of some, or nothing.
struct ScmlCharacterMap {
    std::string name;
    std::vector<std::pair<int, int>> files;  // -1 hides the drawing
};

struct ScmlEntity {
    int id = 0;  // its place in the project
    std::string name;
    std::vector<ScmlObjectInfo> objects;
    std::vector<ScmlCharacterMap> characterMaps;
    std::vector<ScmlAnimation> animations;

    const ScmlAnimation* FindAnimation(std::string_view name) const;
};

struct ScmlProject {
    // Throws for a text that is no project, or whose parts name what isn't there.
    static ScmlProject Parse(std::string_view text);
    // "unit/grunt" for the asset unit/grunt.scml. None if there is no such file.
    static std::shared_ptr<ScmlProject> ReadAsset(const std::string& path);
    // "unit/grunt" for the project that data may also call "unit/grunt.scml".
    static std::string_view AssetOf(std::string_view scmlPath);

    const ScmlEntity* FindEntity(std::string_view name) const;

    std::vector<ScmlFile> files;
    std::vector<ScmlEntity> entities;
};

}  // namespace Engine
