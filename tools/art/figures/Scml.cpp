/*
 * Converts figures into an SCML project. Drawings become files in list order, so a drawing's index
 * also serves as its file id. Each animation is split into timelines by TimelinesOf, and
 * AnimationConverter writes these into flat lists of references and keys, where mainline keys and
 * timelines claim their share by a first index and a count. Aliases become short animations that
 * play another one of the same entity.
 */
#include "art/figures/Scml.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "art/figures/Timelines.h"

namespace Art {

using namespace Engine;

namespace {

// Rounded values need fewer bytes in the file.
float Rounded(double value) { return static_cast<float>(std::round(value * 1000) / 1000); }

// SCML times are whole milliseconds here: 0.0333 seconds become 33.
float Milliseconds(double seconds) { return static_cast<float>(std::round(seconds * 1000)); }

ScmlFile ToFile(const FigureDrawing& drawing, int id) {
    ScmlFile file;
    file.id = id;
    file.name = drawing.name + ".png";
    file.size = {PixelsOf(drawing.width, ScmlPixelsPerUnit), PixelsOf(drawing.height, ScmlPixelsPerUnit)};
    // The pivot is stored as a share of the size: 10 units from the left of a drawing 40 wide
    // gives 0.25.
    file.pivot = {drawing.pivot.real() / drawing.width, drawing.pivot.imag() / drawing.height};
    return file;
}

// Returns an animation that plays another one of the same entity, as a nested entity.
ScmlAnimation ToAnimation(const Alias& alias, const Figure& figure, int entity) {
    const Animation& original = figure.animations[alias.animation];
    ScmlAnimation animation;
    animation.name = alias.name;
    animation.length = Milliseconds(original.length);
    animation.loops = original.loops;
    // Two keys span the whole length, and progress runs between them. With a length of 800, an
    // alias that is backwards has progress 1 at time 0 and progress 0 at time 800.
    for (const int end : {0, 1}) {
        ScmlKey& key = animation.keys.emplace_back();
        key.time = end * animation.length;
        key.entity = entity;
        key.animation = static_cast<int>(alias.animation);
        key.progress = alias.isBackwards ? 1 - end : end;
    }
    ScmlTimeline& timeline = animation.timelines.emplace_back();
    timeline.type = ScmlObjectType::entity;
    timeline.keyCount = 2;
    animation.references.emplace_back();
    animation.mainline.emplace_back().objectCount = 1;
    return animation;
}

// Converts one animation. Convert moves the result out, so each converter serves for one call, and
// the animation must outlive it because only a reference is kept.
class AnimationConverter {
public:
    AnimationConverter(const Figure& figure, const Animation& animation)
        : original_(animation), timelines_(TimelinesOf(figure, animation)) {}

    ScmlAnimation Convert() {
        animation_.name = original_.name;
        animation_.length = Milliseconds(original_.length);
        animation_.loops = original_.loops;
        AddMainline();
        for (const Timeline& timeline : timelines_) AddTimeline(timeline);
        return std::move(animation_);
    }

private:
    // Poses are evenly spaced and the last lies at the very end, so there is one step fewer than
    // poses: with 31 poses in one second, moment 15 is at 500. The first timeline can stand for
    // the others, as they have equally many poses.
    float TimeOf(std::size_t moment) const {
        return Milliseconds(original_.length * moment / (timelines_[0].poses.size() - 1));
    }

    void AddMainline() {
        // The set merges moments that several timelines share and sorts them by time, so each
        // moment gets one mainline key.
        std::set<std::size_t> moments;
        for (const Timeline& timeline : timelines_) moments.insert(timeline.keys.begin(), timeline.keys.end());
        for (const std::size_t moment : moments) AddMainlineKey(moment);
    }

    // Adds the hierarchy and the drawing order. Bones are the first timelines, so their indices equal the timelines'.
    void AddMainlineKey(std::size_t moment) {
        ScmlMainlineKey key;
        key.time = TimeOf(moment);
        // The references of a key must lie next to each other, bones before objects. With 2 bones
        // and 3 visible objects, the first key has firstBone 0 and firstObject 2, and the next key
        // starts at 5. That is why objects are collected first and added after the loop.
        key.firstBone = static_cast<int>(animation_.references.size());
        std::vector<std::size_t> objects;
        for (std::size_t i = 0; i < timelines_.size(); ++i) {
            const Timeline& timeline = timelines_[i];
            if (timeline.kind == Timeline::Bone) {
                AddReference(i, moment);
                ++key.boneCount;
            } else if (timeline.kind == Timeline::Marker || timeline.poses[moment].drawing != NoDrawing) {
                // Markers have no drawing but are listed at each key; a sprite is left out while
                // it is hidden.
                objects.push_back(i);
            }
        }
        std::ranges::stable_sort(objects, {}, [&](std::size_t i) { return timelines_[i].poses[moment].depth; });
        key.firstObject = static_cast<int>(animation_.references.size());
        key.objectCount = static_cast<int>(objects.size());
        for (const std::size_t object : objects) AddReference(object, moment);
        animation_.mainline.push_back(key);
    }

    void AddReference(std::size_t index, std::size_t moment) {
        const Timeline& timeline = timelines_[index];
        // Finds the last key that isn't later than the moment. With keys at 0, 5 and 12, moment 7
        // gives upper_bound index 2 and so key 1. The key at moment 0 keeps the result from
        // becoming -1.
        const auto next = std::ranges::upper_bound(timeline.keys, moment);
        animation_.references.push_back({static_cast<int>(index), static_cast<int>(next - timeline.keys.begin()) - 1,
                                         timeline.parent ? static_cast<int>(*timeline.parent) : -1});
    }

    void AddTimeline(const Timeline& timeline) {
        ScmlTimeline& added = animation_.timelines.emplace_back();
        added.name = timeline.name;
        if (timeline.kind == Timeline::Bone) added.type = ScmlObjectType::bone;
        if (timeline.kind == Timeline::Marker) added.type = ScmlObjectType::point;
        added.firstKey = static_cast<int>(animation_.keys.size());
        added.keyCount = static_cast<int>(timeline.keys.size());
        for (std::size_t i = 0; i < timeline.keys.size(); ++i) {
            const bool isLast = i + 1 == timeline.keys.size();
            const PartPose& pose = timeline.poses[timeline.keys[i]];
            // The last key has no successor, and a loop's final key was dropped as a repeat of the
            // first. The final pose still tells which way the part turns after the last key.
            const PartPose& next = isLast ? timeline.poses.back() : timeline.poses[timeline.keys[i + 1]];
            ScmlKey& key = animation_.keys.emplace_back();
            key.time = TimeOf(timeline.keys[i]);
            // Must compare the unwound angles, because ToTransform wraps them and loses the
            // direction: from 370 to 350 is a turn backwards, yet the file holds 10 and 350.
            if (next.transform.turn < pose.transform.turn) key.spin = -1;
            key.transform = ToTransform(pose.transform);
            if (timeline.kind != Timeline::Sprite) continue;
            key.transform.alpha = Rounded(pose.alpha);
            // A hidden pose has no file, so it gets 0; the mainline key at this moment doesn't
            // list the sprite.
            key.file = std::max(pose.drawing, 0);
        }
    }

    // Positions change from units to SCML pixels, and angles are wrapped into one turn: -90
    // becomes 270.
    static ScmlTransform ToTransform(const Placement& placement) {
        return {{Rounded(placement.at.real() * ScmlPixelsPerUnit), Rounded(placement.at.imag() * ScmlPixelsPerUnit)},
                Rounded(placement.turn - 360 * std::floor(placement.turn / 360)),
                {Rounded(placement.wide), Rounded(placement.high)}};
    }

    const Animation& original_;
    std::vector<Timeline> timelines_;
    ScmlAnimation animation_;
};

}  // namespace

ScmlProject ToScml(const std::vector<Figure>& figures, const DrawingList& drawings) {
    ScmlProject project;
    for (const FigureDrawing& drawing : drawings.All()) {
        project.files.push_back(ToFile(drawing, static_cast<int>(project.files.size())));
    }
    for (const Figure& figure : figures) {
        ScmlEntity entity;
        entity.id = static_cast<int>(project.entities.size());
        entity.name = figure.name;
        for (const CharacterMap& map : figure.maps) entity.characterMaps.push_back({map.name, map.drawings});
        for (const Animation& animation : figure.animations) {
            entity.animations.push_back(AnimationConverter(figure, animation).Convert());
        }
        // Aliases have to follow the animations. They refer to them by index in the figure, which
        // is the index in the entity only while nothing comes before.
        for (const Alias& alias : figure.aliases) entity.animations.push_back(ToAnimation(alias, figure, entity.id));
        project.entities.push_back(std::move(entity));
    }
    return project;
}

}  // namespace Art
