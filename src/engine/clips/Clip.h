#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/clips/ClipProperty.h"

namespace Engine {

class FieldReader;

// What a clip does to one object.
struct ClipNode {
    struct Track {
        const ClipProperty* property;
        ClipKeys keys;
    };
    std::string path;  // from the object that plays the clip; empty for itself
    std::vector<Track> tracks;
    std::string location;  // in the file, for what is wrong with it

    SceneObject* Find(SceneObject& root) const;
};

// When the clip calls which operation of the object that plays it.
struct ClipEvent {
    void Fields(FieldReader& f);

    float time = 0;
    std::string operation;
    std::string location;
};

// A movement of an object and of those below it: content/clips/popup/Open.xml is the clip "popup/Open". README.md says
// how to write one.
struct Clip {
    // Each file is read once. Throws a TemplateError, with file and line, for a wrong one.
    static std::shared_ptr<const Clip> Load(std::string_view path);
    static std::shared_ptr<Clip> ReadAsset(const std::string& path);

    void Fields(FieldReader& f);

    // What it changes. What isn't there, or not any more, is left out.
    void FindTargets(SceneObject& root, std::vector<ClipTarget>& targets) const;
    // What it names that the object and those below it don't have: "content/clips/popup/Open.xml:3: ..."
    std::vector<std::string> FaultsOn(SceneObject& root) const;

    float length = 0;
    bool loop = false;
    std::vector<ClipNode> nodes;
    std::vector<ClipEvent> events;  // in the order of their times
};

void ReadField(ClipNode& node, const FieldData& data);
void ReadField(ClipEvent& event, const FieldData& data);
void ReadText(std::string_view path, std::shared_ptr<const Clip>& clip);

}  // namespace Engine
