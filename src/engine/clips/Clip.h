#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/clips/ClipProperty.h"
#include "engine/files/AssetFiles.h"

namespace Engine {

class FieldReader;

// The animation of one object by a clip.
struct ClipNode {
    struct Track {
        const ClipProperty* property;
        ClipKeys keys;
    };
    std::string path;  // path of the object below the one that plays the clip; empty for that one itself
    std::vector<Track> tracks;
    std::string location;  // file and line, for error messages

    SceneObject* Find(SceneObject& root) const;
};

// Calls an operation of the object that plays the clip, at a time in seconds.
struct ClipEvent {
    void Fields(FieldReader& f);

    float time = 0;
    std::string operation;
    std::string location;
};

// An animation of an object and those below it: content/clips/popup/Open.xml is the clip "popup/Open". README.md
// describes the files.
struct Clip {
    static constexpr AssetFiles Files{"clip", "clips/", ".xml"};
    // Throws a TemplateError with file and line if the file has errors.
    static std::shared_ptr<Clip> ReadAsset(const std::string& path);

    void Fields(FieldReader& f);

    // Finds the properties that the clip animates. Objects and properties that don't exist are skipped.
    void FindTargets(SceneObject& root, std::vector<ClipTarget>& targets) const;
    // Errors for objects, properties and operations that the clip names but root doesn't have:
    // "content/clips/popup/Open.xml:3: ..."
    std::vector<std::string> ErrorsOn(SceneObject& root) const;

    float length = 0;  // in seconds
    bool loop = false;
    std::vector<ClipNode> nodes;
    std::vector<ClipEvent> events;  // sorted by time
};

void ReadField(ClipNode& node, const FieldData& data);
void ReadField(ClipEvent& event, const FieldData& data);
void ReadText(std::string_view path, std::shared_ptr<const Clip>& clip);

}  // namespace Engine
