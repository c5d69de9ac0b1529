#include "art/figures/Scml.h"

#include <algorithm>
#include <cmath>
#include <concepts>
#include <pugixml.hpp>
#include <set>
#include <sstream>

#include "art/figures/Timelines.h"
#include "engine/base/Numbers.h"

namespace Art {

namespace {

void Set(pugi::xml_node node, const char* name, const std::string& value) {
    node.append_attribute(name) = value.c_str();
}
void Set(pugi::xml_node node, const char* name, std::integral auto value) { Set(node, name, std::to_string(value)); }
// Omits the attribute if it has the default value.
void Set(pugi::xml_node node, const char* name, double value, double defaultValue) {
    const double rounded = std::round(value * 1000) / 1000;
    if (rounded != defaultValue) Set(node, name, Engine::ToText(rounded));
}

std::size_t Milliseconds(double seconds) { return std::lround(seconds * 1000); }

void AppendFiles(pugi::xml_node root, const std::vector<FigureDrawing>& drawings) {
    pugi::xml_node folder = root.append_child("folder");
    Set(folder, "id", 0);
    for (std::size_t i = 0; i < drawings.size(); ++i) {
        const FigureDrawing& drawing = drawings[i];
        pugi::xml_node file = folder.append_child("file");
        Set(file, "id", i);
        Set(file, "name", drawing.name + ".png");
        Set(file, "width", PixelsOf(drawing.width, ScmlPixelsPerUnit));
        Set(file, "height", PixelsOf(drawing.height, ScmlPixelsPerUnit));
        Set(file, "pivot_x", Engine::ToText(drawing.pivot.real() / drawing.width, 6));
        Set(file, "pivot_y", Engine::ToText(drawing.pivot.imag() / drawing.height, 6));
    }
}

void AppendMap(pugi::xml_node entity, const CharacterMap& map, std::size_t id) {
    pugi::xml_node element = entity.append_child("character_map");
    Set(element, "id", id);
    Set(element, "name", map.name);
    for (const auto& [from, to] : map.drawings) {
        pugi::xml_node pair = element.append_child("map");
        Set(pair, "folder", 0);
        Set(pair, "file", from);
        if (to == NoDrawing) continue;
        Set(pair, "target_folder", 0);
        Set(pair, "target_file", to);
    }
}

// Writes an animation that plays another one of the same entity, as a nested entity.
void AppendAlias(pugi::xml_node entity, const Figure& figure, std::size_t entityId, const Alias& alias,
                 std::size_t id) {
    const Animation& animation = figure.animations[alias.animation];
    pugi::xml_node element = entity.append_child("animation");
    Set(element, "id", id);
    Set(element, "name", alias.name);
    Set(element, "length", Milliseconds(animation.length));
    if (!animation.loops) Set(element, "looping", "false");
    pugi::xml_node reference = element.append_child("mainline").append_child("key").append_child("object_ref");
    Set(reference, "timeline", 0);
    Set(reference, "key", 0);
    pugi::xml_node timeline = element.append_child("timeline");
    Set(timeline, "object_type", "entity");
    for (const int end : {0, 1}) {
        pugi::xml_node key = timeline.append_child("key");
        Set(key, "id", end);
        if (end) Set(key, "time", Milliseconds(animation.length));
        pugi::xml_node state = key.append_child("object");
        Set(state, "entity", entityId);
        Set(state, "animation", alias.animation);
        Set(state, "t", alias.isBackwards ? 1 - end : end);
    }
}

class AnimationWriter {
public:
    AnimationWriter(const Figure& figure, const Animation& animation)
        : animation_(animation), timelines_(TimelinesOf(figure, animation)) {}

    void Append(pugi::xml_node entity, std::size_t id) {
        pugi::xml_node element = entity.append_child("animation");
        Set(element, "id", id);
        Set(element, "name", animation_.name);
        Set(element, "length", Milliseconds(animation_.length));
        if (!animation_.loops) Set(element, "looping", "false");
        AppendMainline(element.append_child("mainline"));
        for (std::size_t i = 0; i < timelines_.size(); ++i) AppendTimeline(element.append_child("timeline"), i);
    }

private:
    std::size_t TimeOf(std::size_t moment) const {
        return Milliseconds(animation_.length * moment / (timelines_[0].poses.size() - 1));
    }

    void AppendMainline(pugi::xml_node mainline) const {
        std::set<std::size_t> moments;
        for (const Timeline& timeline : timelines_) moments.insert(timeline.keys.begin(), timeline.keys.end());
        for (std::size_t id = 0; const std::size_t moment : moments) {
            pugi::xml_node key = mainline.append_child("key");
            Set(key, "id", id++);
            if (moment) Set(key, "time", TimeOf(moment));
            AppendReferences(key, moment);
        }
    }

    // Writes the hierarchy and the drawing order. Bones are the first timelines, so their ids equal the timelines' ids.
    void AppendReferences(pugi::xml_node key, std::size_t moment) const {
        std::vector<std::size_t> objects;
        for (std::size_t i = 0; i < timelines_.size(); ++i) {
            const Timeline& timeline = timelines_[i];
            if (timeline.kind == Timeline::Bone) {
                AppendReference(key, "bone_ref", i, i, moment);
            } else if (timeline.kind == Timeline::Marker || timeline.poses[moment].drawing != NoDrawing) {
                objects.push_back(i);
            }
        }
        std::ranges::stable_sort(objects, {}, [&](std::size_t i) { return timelines_[i].poses[moment].depth; });
        for (std::size_t id = 0; id < objects.size(); ++id) {
            Set(AppendReference(key, "object_ref", id, objects[id], moment), "z_index", id);
        }
    }

    pugi::xml_node AppendReference(pugi::xml_node key, const char* kind, std::size_t id, std::size_t index,
                                   std::size_t moment) const {
        const Timeline& timeline = timelines_[index];
        const auto next = std::upper_bound(timeline.keys.begin(), timeline.keys.end(), moment);
        pugi::xml_node reference = key.append_child(kind);
        Set(reference, "id", id);
        if (timeline.parent) Set(reference, "parent", *timeline.parent);
        Set(reference, "timeline", index);
        Set(reference, "key", static_cast<std::size_t>(next - timeline.keys.begin() - 1));
        return reference;
    }

    void AppendTimeline(pugi::xml_node element, std::size_t index) const {
        const Timeline& timeline = timelines_[index];
        Set(element, "id", index);
        Set(element, "name", timeline.name);
        if (timeline.kind == Timeline::Bone) Set(element, "object_type", "bone");
        if (timeline.kind == Timeline::Marker) Set(element, "object_type", "point");
        for (std::size_t id = 0; id < timeline.keys.size(); ++id) {
            const bool isLast = id + 1 == timeline.keys.size();
            const PartPose& pose = timeline.poses[timeline.keys[id]];
            const PartPose& next = isLast ? timeline.poses.back() : timeline.poses[timeline.keys[id + 1]];
            pugi::xml_node key = element.append_child("key");
            Set(key, "id", id);
            if (timeline.keys[id]) Set(key, "time", TimeOf(timeline.keys[id]));
            if (next.transform.turn < pose.transform.turn) Set(key, "spin", "-1");
            AppendState(key, timeline.kind, pose);
        }
    }

    static void AppendState(pugi::xml_node key, Timeline::Kind kind, const PartPose& pose) {
        const Placement& transform = pose.transform;
        pugi::xml_node state = key.append_child(kind == Timeline::Bone ? "bone" : "object");
        if (kind == Timeline::Sprite) {
            Set(state, "folder", 0);
            Set(state, "file", std::max(pose.drawing, 0));
        }
        Set(state, "x", transform.at.real() * ScmlPixelsPerUnit, 0);
        Set(state, "y", transform.at.imag() * ScmlPixelsPerUnit, 0);
        Set(state, "angle", transform.turn - 360 * std::floor(transform.turn / 360), 0);
        Set(state, "scale_x", transform.wide, 1);
        Set(state, "scale_y", transform.high, 1);
        if (kind == Timeline::Sprite) Set(state, "a", pose.alpha, 1);
    }

    const Animation& animation_;
    std::vector<Timeline> timelines_;
};

}  // namespace

std::string ToScml(const std::vector<Figure>& figures, const DrawingList& drawings) {
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("scml");
    Set(root, "scml_version", "1.0");
    AppendFiles(root, drawings.All());
    for (std::size_t id = 0; id < figures.size(); ++id) {
        const Figure& figure = figures[id];
        pugi::xml_node entity = root.append_child("entity");
        Set(entity, "id", id);
        Set(entity, "name", figure.name);
        for (std::size_t i = 0; i < figure.maps.size(); ++i) AppendMap(entity, figure.maps[i], i);
        for (std::size_t i = 0; i < figure.animations.size(); ++i) {
            AnimationWriter(figure, figure.animations[i]).Append(entity, i);
        }
        for (std::size_t i = 0; i < figure.aliases.size(); ++i) {
            AppendAlias(entity, figure, id, figure.aliases[i], figure.animations.size() + i);
        }
    }
    std::ostringstream text;
    document.save(text, "", pugi::format_raw);
    return text.str();
}

}  // namespace Art
