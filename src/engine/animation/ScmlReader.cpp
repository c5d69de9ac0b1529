/*
 * Turns the XML text of a project into an ScmlProject. The constructor parses the document, and
 * Read then walks it from the top: files and tag names first, because the entities look them up by
 * id. Within an animation, the keys of its timelines go into one array and the references of its
 * mainline keys into another, and each owner notes where its run starts and how long it is. File
 * ids become indices here, while the other numbers are mostly copied as they stand.
 */
#include "engine/animation/ScmlReader.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <type_traits>

#include "engine/base/Numbers.h"

namespace Engine {

namespace {

// The default if the element has no such attribute.
template <class T = float>
T Number(pugi::xml_node element, const char* name, std::type_identity_t<T> defaultValue = 0) {
    // The default's type isn't deduced, so a call with the int 1 still returns a float. An
    // attribute that exists but is empty goes to RequireNumber instead of giving the default.
    const pugi::xml_attribute attribute = element.attribute(name);
    return attribute ? RequireNumber<T>(attribute.value()) : defaultValue;
}

// Without a parent the result is -1, which can't be an index among the bones.
ScmlReference ReadReference(pugi::xml_node element) {
    return {Number<int>(element, "timeline"), Number<int>(element, "key"), Number<int>(element, "parent", -1)};
}

ScmlCurve ReadCurve(pugi::xml_node element) {
    // No curve_type means linear. The four controls are read for every kind, and absent ones are
    // 0.
    const std::string_view name = element.attribute("curve_type").as_string("linear");
    const auto kind = Enum::Parse<ScmlCurve::Kind>(name);
    if (!kind) throw std::invalid_argument(fmt::format("there is no curve '{}'", name));
    return {*kind, {Number(element, "c1"), Number(element, "c2"), Number(element, "c3"), Number(element, "c4")}};
}

// Scale and alpha fall back to 1, since 0 would make an object vanish when its key leaves them
// out.
ScmlTransform ReadTransform(pugi::xml_node element) {
    return {{Number(element, "x"), Number(element, "y")},
            Number(element, "angle"),
            {Number(element, "scale_x", 1), Number(element, "scale_y", 1)},
            Number(element, "a", 1)};
}

// The attribute's name is a parameter because obj_info calls it "type" and a timeline
// "object_type". An absent one means a sprite, but an unknown word throws.
ScmlObjectType ReadType(pugi::xml_node element, const char* attribute) {
    const std::string_view name = element.attribute(attribute).as_string("sprite");
    const auto type = Enum::Parse<ScmlObjectType>(name);
    if (!type) throw std::invalid_argument(fmt::format("there is no kind of object '{}'", name));
    return *type;
}

}  // namespace

ScmlReader::ScmlReader(std::string_view text) {
    // pugixml copies the buffer, so the text needn't outlive this call. The nodes point into
    // document_, which must live as long as they are used.
    const pugi::xml_parse_result result = document_.load_buffer(text.data(), text.size());
    if (!result) throw std::invalid_argument(fmt::format("{} at {}", result.description(), result.offset));
    root_ = document_.document_element();
    if (!root_.attribute("scml_version")) throw std::invalid_argument("this isn't an SCML project");
}

// Call this once: it moves the project out, while fileIndex_ keeps the indices of the files that
// left with it.
ScmlProject ScmlReader::Read() {
    ReadFiles();
    for (pugi::xml_node tag : root_.child("tag_list").children("i")) {
        tagNames_[Number<int>(tag, "id")] = tag.attribute("name").as_string();
    }
    for (pugi::xml_node element : root_.children("entity")) project_.entities.push_back(ReadEntity(element));
    return std::move(project_);
}

void ScmlReader::ReadFiles() {
    for (pugi::xml_node folder : root_.children("folder")) {
        for (pugi::xml_node element : folder.children("file")) {
            ScmlFile file;
            file.folder = Number<int>(folder, "id");
            file.id = Number<int>(element, "id");
            file.name = element.attribute("name").as_string();
            file.isSound = std::string_view(element.attribute("type").as_string()) == "sound";
            file.size = {Number(element, "width"), Number(element, "height")};
            file.pivot = {Number(element, "pivot_x"), Number(element, "pivot_y", 1)};
            // The size before push_back is the index that the file is about to get. If folder 0
            // has two files, the first file of folder 1 gets index 2. If a pair of ids occurs
            // twice, the later file is found.
            fileIndex_[{file.folder, file.id}] = static_cast<int>(project_.files.size());
            project_.files.push_back(std::move(file));
        }
    }
}

// An absent attribute counts as id 0, so an element that names neither folder nor file means file
// 0 of folder 0. Throws if the project has no such pair.
int ScmlReader::FileOf(pugi::xml_node element, const char* folder, const char* file) const {
    const std::pair id(Number<int>(element, folder), Number<int>(element, file));
    const auto found = fileIndex_.find(id);
    if (found == fileIndex_.end()) {
        throw std::invalid_argument(fmt::format("folder {} has no file {}", id.first, id.second));
    }
    return found->second;
}

ScmlEntity ScmlReader::ReadEntity(pugi::xml_node element) const {
    ScmlEntity entity;
    entity.name = element.attribute("name").as_string();
    // The objects must be complete before the animations are read, because ReadTimeline searches
    // them by name.
    for (pugi::xml_node info : element.children("obj_info")) {
        entity.objects.push_back({info.attribute("name").as_string(),
                                  ReadType(info, "type"),
                                  {Number(info, "w"), Number(info, "h")},
                                  {Number(info, "pivot_x"), Number(info, "pivot_y")}});
    }
    for (pugi::xml_node map : element.children("character_map")) entity.characterMaps.push_back(ReadCharacterMap(map));
    for (pugi::xml_node animation : element.children("animation")) {
        // Puts the names of the entity and animation in front of the message, since the functions
        // below know only the faulty element: "chief, walk: there is no curve 'x'".
        try {
            entity.animations.push_back(ReadAnimation(animation, entity));
        } catch (const std::exception& error) {
            throw std::invalid_argument(
                fmt::format("{}, {}: {}", entity.name, animation.attribute("name").as_string(), error.what()));
        }
    }
    return entity;
}

ScmlCharacterMap ScmlReader::ReadCharacterMap(pugi::xml_node element) const {
    ScmlCharacterMap map{element.attribute("name").as_string(), {}};
    for (pugi::xml_node pair : element.children("map")) {
        // Tests for the attribute itself, because FileOf would take an absent target_file for id 0
        // and show that file instead of hiding the drawing.
        const bool isShown = !pair.attribute("target_file").empty();
        map.files.emplace_back(FileOf(pair), isShown ? FileOf(pair, "target_folder", "target_file") : -1);
    }
    return map;
}

ScmlAnimation ScmlReader::ReadAnimation(pugi::xml_node element, const ScmlEntity& entity) const {
    ScmlAnimation animation;
    animation.name = element.attribute("name").as_string();
    animation.length =
        std::max(Number(element, "length"), 1.0f);  // a loop without a length would never end within a frame
    animation.loops = element.attribute("looping").as_bool(true);
    for (pugi::xml_node timeline : element.children("timeline")) ReadTimeline(timeline, entity, animation);
    for (pugi::xml_node key : element.child("mainline").children("key")) ReadMainlineKey(key, animation);
    ReadCues(element, animation);
    ReadTags(element, animation);
    return animation;
}

void ScmlReader::ReadTimeline(pugi::xml_node element, const ScmlEntity& entity, ScmlAnimation& animation) const {
    ScmlTimeline timeline;
    timeline.name = element.attribute("name").as_string();
    timeline.type = ReadType(element, "object_type");
    // The name is the only link to the entity's object. Without a match, objectInfo stays -1 and
    // the pivot stays at 0, 0.
    const auto info = std::ranges::find(entity.objects, timeline.name, &ScmlObjectInfo::name);
    if (info != entity.objects.end()) {
        timeline.objectInfo = static_cast<int>(info - entity.objects.begin());
        timeline.pivot = info->pivot;
    }
    // With 5 keys in the array and 3 in this timeline, firstKey is 5 and keyCount is 8 - 5 = 3. No
    // other timeline may add keys in between. ReadKey needs the type that was set above.
    timeline.firstKey = static_cast<int>(animation.keys.size());
    for (pugi::xml_node key : element.children("key")) animation.keys.push_back(ReadKey(key, timeline));
    timeline.keyCount = static_cast<int>(animation.keys.size()) - timeline.firstKey;
    animation.timelines.push_back(std::move(timeline));
}

ScmlKey ScmlReader::ReadKey(pugi::xml_node element, const ScmlTimeline& timeline) const {
    // Time, curve and spin belong to the key, the rest to its child element. If there is no such
    // child, pugixml gives a null node, whose attributes all take their defaults.
    const pugi::xml_node state = element.child(timeline.type == ScmlObjectType::bone ? "bone" : "object");
    ScmlKey key;
    key.time = Number(element, "time");
    key.curve = ReadCurve(element);
    key.spin = Number<int>(element, "spin", 1);
    key.transform = ReadTransform(state);
    // One coordinate is enough to set a pivot: pivot_x 0.5 alone gives (0.5, 1). With neither, the
    // pivot stays empty, which tells it from one that was set to the default.
    if (state.attribute("pivot_x") || state.attribute("pivot_y")) {
        key.pivot = Vec2(Number(state, "pivot_x"), Number(state, "pivot_y", 1));
    }
    if (timeline.type == ScmlObjectType::sprite) key.file = FileOf(state);
    if (timeline.type == ScmlObjectType::entity) {
        key.entity = Number<int>(state, "entity");
        key.animation = Number<int>(state, "animation");
        key.progress = Number(state, "t");
    }
    return key;
}

void ScmlReader::ReadMainlineKey(pugi::xml_node element, ScmlAnimation& animation) const {
    ScmlMainlineKey key;
    key.time = Number(element, "time");
    key.curve = ReadCurve(element);
    key.firstBone = static_cast<int>(animation.references.size());
    // Bones keep the order of the document, because parents are given as positions in it.
    for (pugi::xml_node bone : element.children("bone_ref")) {
        animation.references.push_back(ReadReference(bone));
        ++key.boneCount;
    }
    std::vector<std::pair<int, ScmlReference>> objects;
    for (pugi::xml_node object : element.children("object_ref")) {
        objects.emplace_back(Number<int>(object, "z_index"), ReadReference(object));
    }
    // Sorts by depth, so that z_index 2, 0, 1 is stored as 0, 1, 2. Objects of equal depth keep
    // the order of the document. The depth itself isn't stored.
    std::ranges::stable_sort(objects, {}, &std::pair<int, ScmlReference>::first);
    // If 4 references existed before this key and it has 2 bones and 3 objects, firstBone is 4,
    // firstObject is 6, and the next key starts at 9.
    key.firstObject = static_cast<int>(animation.references.size());
    key.objectCount = static_cast<int>(objects.size());
    for (const auto& [depth, object] : objects) animation.references.push_back(object);
    animation.mainline.push_back(key);
}

void ScmlReader::ReadCues(pugi::xml_node element, ScmlAnimation& animation) const {
    for (pugi::xml_node line : element.children("eventline")) {
        for (pugi::xml_node key : line.children("key")) {
            animation.cues.push_back({Number(key, "time"), line.attribute("name").as_string()});
        }
    }
    for (pugi::xml_node line : element.children("soundline")) {
        for (pugi::xml_node key : line.children("key")) {
            const pugi::xml_node sound = key.child("object");
            // A sound key triggers unless it says otherwise. Skipped keys never reach FileOf, so
            // their file may be unknown.
            if (!sound.attribute("trigger").as_bool(true)) continue;
            animation.cues.push_back({Number(key, "time"), line.attribute("name").as_string(), FileOf(sound),
                                      Number(sound, "volume", 1), Number(sound, "panning")});
        }
    }
    // The lines were read one after another, so their times are mixed. Being stable, the sort
    // keeps events before sounds of the same time.
    std::ranges::stable_sort(animation.cues, {}, &ScmlCue::time);
}

void ScmlReader::ReadTags(pugi::xml_node element, ScmlAnimation& animation) const {
    // A key without tags still adds an empty list, which ends the tags before it.
    for (pugi::xml_node key : element.child("meta").child("tagline").children("key")) {
        auto& [time, names] = animation.tags.emplace_back(Number(key, "time"), std::vector<std::string>());
        for (pugi::xml_node tag : key.children("tag")) {
            // An unknown tag is left out and doesn't throw, unlike an unknown file.
            const auto name = tagNames_.find(Number<int>(tag, "t"));
            if (name != tagNames_.end()) names.push_back(name->second);
        }
    }
}

}  // namespace Engine
