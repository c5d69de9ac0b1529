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

// What a figure is made of and how it moves. Units are those of the battlefield, y is up, angles are degrees
// counter-clockwise, times are seconds.
namespace Art {

using Point = std::complex<double>;

constexpr int NoDrawing = -1;

// What a pose can change of a part. The first ones are added to how it stands; from Alpha on they replace that. Shares
// of one count from there: what is half as wide, or half to be seen, has -0.5. Shown is the number of a drawing.
enum Channel { Turn, X, Y, Wide, High, Depth, Alpha, Hold, Shown, ChannelCount };

struct Part {
    std::string name;
    std::optional<std::size_t> parent;  // an earlier one
    Point at;                           // its joint, as its parent sees it
    int drawing = NoDrawing;
    bool isPoint = false;
    double depth = 0;  // above its parent; what has more is drawn over what has less
    double lag = 0;    // how late its end follows the joint
    Point end;         // as the joint sees it
    std::array<double, Shown> stance{};

    // Where a foot or hand wants to be. The two parts above it bend for that.
    std::optional<Point> reach;
    std::optional<std::size_t> reachOf;  // the part that the point moves with; none: it stands still
    bool bendsAhead = false;
};

struct Key {
    double time = 0, value = 0;
    std::optional<Engine::Ease> ease{};  // to the next key; none: passes through both without a halt
};

using Track = std::array<std::vector<Key>, ChannelCount>;

struct Animation {
    std::string name;
    double length = 0;
    bool loops = false;
    std::map<std::size_t, Track> tracks;  // of the parts that move
};

// Shows other drawings in place of some.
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
