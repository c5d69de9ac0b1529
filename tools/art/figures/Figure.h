#pragma once

#include <array>
#include <complex>
#include <cstddef>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/tween/Ease.h"

// The data of an animated figure. Lengths are in units of the battlefield, y points up, angles are in degrees
// counter-clockwise, and times are in seconds.
namespace Art {

using Point = std::complex<double>;

constexpr int NoDrawing = -1;

// The properties of a part that a pose can change. Those before Alpha are added to the part's stance, the others
// replace its value. Factors are stored as differences from 1: half the width, or half the alpha, is -0.5. Shown is the
// index of a drawing.
enum Channel { Turn, X, Y, Wide, High, Depth, Alpha, Hold, Shown, ChannelCount };

// A part of a figure, such as an arm.
struct Part {
    std::string name;
    std::optional<std::size_t> parent;  // an earlier part
    Point at;                           // position of its joint, relative to the parent
    int drawing = NoDrawing;
    bool isPoint = false;
    double depth = 0;  // relative to the parent; parts with more depth are drawn over others
    double lag = 0;    // seconds by which its end follows its joint
    Point end;         // position of its end, relative to the joint
    std::array<double, Shown> stance{};

    // Target of a foot or hand (inverse kinematics): the part's parent and grandparent bend so that it gets there.
    std::optional<Point> reach;
    std::optional<std::size_t> reachOf;  // the part that the target moves with; without one it is on the ground
    bool bendsAhead = false;
};

// A key frame of one property.
struct Key {
    double time = 0, value = 0;
    std::optional<Engine::Ease> ease{};  // to the next key; without one the curve is smooth
};

using Track = std::array<std::vector<Key>, ChannelCount>;

struct Animation {
    std::string name;
    double length = 0;
    bool loops = false;
    std::map<std::size_t, Track> tracks;  // by part
};

// Replaces some drawings by others.
struct CharacterMap {
    std::string name;
    std::vector<std::pair<int, int>> drawings;
};

// Another name for an animation.
struct Alias {
    std::string name;
    std::size_t animation;
    bool isBackwards = false;
};

struct Figure {
    std::string name;
    std::vector<Part> parts;
    std::vector<Animation> animations;
    std::vector<Alias> aliases;
    std::vector<CharacterMap> maps;
};

}  // namespace Art
