/*
 * Reads clips from files and connects them to objects. ReadAsset reads the fields, gathers their
 * errors, and then extends the length and sorts the events, on which the playing code relies. A
 * clip itself refers to objects only by path and to properties by table entry, so many objects can
 * share it. FindTargets looks both up below a given root and skips what is missing, while ErrorsOn
 * does the same search to describe what is missing.
 */
#include "engine/clips/Clip.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/base/Names.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/FileScope.h"
#include "engine/templates/Operation.h"
#include "engine/templates/SourceFile.h"
#include "engine/templates/TemplateError.h"

namespace Engine {

namespace {

constexpr float MinLength = 0.01f;  // a loop without a length would never end within a frame

std::string LocationOf(const FieldData& data) { return data.scope->File().WithLocation(data.offset, ""); }

// The name of the field chooses the property, and the property's own function reads the keys,
// since only it knows the type of the values. An unknown name throws with the possible names.
ClipNode::Track ReadTrack(const FieldData& data, Ease ease) {
    std::vector<std::string_view> names;
    for (const ClipProperty& property : ClipProperty::All()) {
        if (property.name == data.name) return {&property, property.readKeys(data, ease)};
        names.push_back(property.name);
    }
    throw std::invalid_argument(UnknownNameMessage("property", data.name, names));
}

void ListPaths(const SceneObject& root, const std::string& before, std::vector<std::string>& paths) {
    for (const auto& child : root.Children()) {
        paths.push_back(before + child->Name());
        // Lists parents before their children, as "a" and then "a/b". Adding the slash makes a new
        // string, so before stays valid when paths grows during the call.
        ListPaths(*child, paths.back() + '/', paths);
    }
}

std::string MissingObject(const std::string& path, const SceneObject& root) {
    std::vector<std::string> paths;
    ListPaths(root, "", paths);
    // The message gets views of the paths, which live until it is built.
    return UnknownNameMessage("object", path, {paths.begin(), paths.end()});
}

std::string MissingProperty(std::string_view name, SceneObject& object) {
    std::vector<std::string_view> others;
    for (const ClipProperty& property : ClipProperty::All()) {
        // Offers only properties that this object can really animate, not the whole table.
        if (property.find(object)) others.push_back(property.name);
    }
    return fmt::format("'{}' has no '{}'; it has {}", object.Name(), name, Nearest(name, others, others.size()));
}

}  // namespace

void ReadField(ClipNode& node, const FieldData& data) {
    node.location = LocationOf(data);
    // Looked up before the loop, so the ease holds for all tracks of the node wherever it is
    // written among the fields.
    const FieldData* ease = data.Find("ease");
    for (const FieldData& field : data.Element().fields) {
        // Caught for each field, so that one bad field is reported and the others are still read.
        try {
            if (field.name == "name") {
                node.path = field.Text();
            } else if (field.name != "ease") {
                node.tracks.push_back(ReadTrack(field, ease ? ease->As<Ease>() : Ease::OutQuad));
            }
        } catch (const std::exception& error) {
            field.Report(fmt::format("{}: {}", field.name, error.what()));
        }
    }
}

void ClipEvent::Fields(FieldReader& f) { f("time", time)("call", operation); }

void ReadField(ClipEvent& event, const FieldData& data) {
    SetFields(event, data.Element());
    event.location = LocationOf(data);
}

void Clip::Fields(FieldReader& f) { f("length", length)("loop", loop)("node", nodes)("event", events); }

std::shared_ptr<Clip> Clip::ReadAsset(const std::string& path) {
    // A missing file gives null, while a file with errors throws.
    if (!Assets::FindFile(Files.PathOf(path))) return nullptr;
    const SourceFile file(Files, path);
    ReadContext context;
    const FileScope scope(file, context);
    Clip clip;
    SetFields(clip, scope.ReadElement(file.Root(), nullptr));
    // Thrown only after the whole file is read, so that one exception names all errors gathered.
    if (!context.errors.empty()) throw TemplateError(fmt::format("{}", fmt::join(context.errors, "\n")));

    clip.length = std::max(clip.length, MinLength);
    for (const ClipNode& node : clip.nodes) {
        // The written length is only a minimum: with a length of 1 and a last key at 1.5, the clip
        // lasts 1.5 seconds.
        for (const ClipNode::Track& track : node.tracks) clip.length = std::max(clip.length, track.keys.end);
    }
    // An event later than the end would otherwise never be reached, because playing stops or
    // starts over there.
    for (const ClipEvent& event : clip.events) clip.length = std::max(clip.length, event.time);
    // Playing goes through the events by index and needs them in order of time. The stable sort
    // keeps events of the same time in the order of the file.
    std::stable_sort(clip.events.begin(), clip.events.end(),
                     [](const ClipEvent& a, const ClipEvent& b) { return a.time < b.time; });
    return std::make_shared<Clip>(std::move(clip));
}

void ReadText(std::string_view path, std::shared_ptr<const Clip>& clip) { clip = Assets::Require<Clip>(path); }

SceneObject* ClipNode::Find(SceneObject& root) const { return path.empty() ? &root : root.Find(path); }

void Clip::FindTargets(SceneObject& root, std::vector<ClipTarget>& targets) const {
    // Callers reuse the vector, so targets of an earlier clip must go.
    targets.clear();
    for (const ClipNode& node : nodes) {
        SceneObject* object = node.Find(root);
        if (!object) continue;
        for (const ClipNode::Track& track : node.tracks) {
            if (auto target = track.property->find(*object)) {
                // The target has only a plain pointer to the keys, which the track owns, so the
                // clip must outlive its targets.
                target->keys = track.keys.keys.get();
                targets.push_back(std::move(*target));
            }
        }
    }
}

std::vector<std::string> Clip::ErrorsOn(SceneObject& root) const {
    std::vector<std::string> errors;
    for (const ClipNode& node : nodes) {
        SceneObject* object = node.Find(root);
        if (!object) {
            errors.push_back(node.location + MissingObject(node.path, root));
            // Without the object there is nothing to check the tracks against, so one error stands
            // for the whole node.
            continue;
        }
        for (const ClipNode::Track& track : node.tracks) {
            if (!track.property->find(*object)) {
                errors.push_back(node.location + MissingProperty(track.property->name, *object));
            }
        }
    }
    // Operations are looked up on the root, the object that plays the clip, and not on the objects
    // of the nodes.
    for (const ClipEvent& event : events) {
        if (Operation::Find(root, event.operation)) continue;
        errors.push_back(event.location + fmt::format("'{}' has no operation '{}'", root.Name(), event.operation));
    }
    return errors;
}

}  // namespace Engine
