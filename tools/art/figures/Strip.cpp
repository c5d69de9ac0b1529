#include "art/figures/Strip.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/figures/FigureProject.h"
#include "art/figures/Motion.h"
#include "engine/files/WholeFile.h"

namespace Art {

namespace fs = std::filesystem;
using Engine::Color32;
using Engine::Picture;

namespace {

constexpr int Moments = 10, Widest = 1560;
constexpr double Large = 2.5, Small = 1.2;  // pixels for a unit; a foot soldier has 60 in the game
constexpr Color32 Ground{169, 206, 116, 255}, Line{141, 183, 92, 255};

// A drawing on a picture.
struct Sprite {
    int drawing;
    Placement place;
    double alpha;
};

struct Rgba {
    double r = 0, g = 0, b = 0, a = 0;
    void Add(Color32 color, double weight) {
        weight *= color.a / 255.0;
        r += color.r * weight, g += color.g * weight, b += color.b * weight, a += weight;
    }
};

// Smoothed, with colours multiplied by alpha.
Rgba ColorAt(const Picture& picture, double x, double y) {
    const int left = static_cast<int>(std::floor(x)), bottom = static_cast<int>(std::floor(y));
    Rgba color;
    for (const int column : {left, left + 1}) {
        for (const int row : {bottom, bottom + 1}) {
            if (column < 0 || row < 0 || column >= picture.width || row >= picture.height) continue;
            color.Add(picture.At(column, row), (1 - std::abs(x - column)) * (1 - std::abs(y - row)));
        }
    }
    return color;
}

void Paint(Picture& page, const Drawing& drawing, const Sprite& sprite) {
    const Placement& place = sprite.place;
    const Point back = std::polar(1.0, -place.turn / 180 * std::numbers::pi);
    const Point pivot(drawing.pivotX * drawing.width, drawing.pivotY * drawing.height);
    const double reach = std::hypot(drawing.width * place.wide, drawing.height * place.high) + 1;
    const auto from = [&](double middle) { return std::max(0, static_cast<int>(middle - reach)); };
    const int right = std::min(page.width, static_cast<int>(place.at.real() + reach)),
              top = std::min(page.height, static_cast<int>(place.at.imag() + reach));
    for (int y = from(place.at.imag()); y < top; ++y) {
        for (int x = from(place.at.real()); x < right; ++x) {
            const Point way = (Point(x + 0.5, y + 0.5) - place.at) * back;
            const Rgba color = ColorAt(drawing.picture, way.real() / place.wide + pivot.real() - drawing.trimX - 0.5,
                                       way.imag() / place.high + pivot.imag() - drawing.trimY - 0.5);
            if (color.a == 0) continue;
            Color32& under = page.At(x, y);
            const auto mix = [&](double over, std::uint8_t below) {
                return static_cast<std::uint8_t>(over * sprite.alpha + below * (1 - color.a * sprite.alpha));
            };
            under = {mix(color.r, under.r), mix(color.g, under.g), mix(color.b, under.b), 255};
        }
    }
}

std::vector<Sprite> SpritesOf(const Figure& figure, const Pose& pose) {
    std::vector<std::size_t> parts;
    for (std::size_t i = 0; i < pose.size(); ++i) {
        if (pose[i].drawing != NoDrawing) parts.push_back(i);
    }
    std::stable_sort(parts.begin(), parts.end(),
                     [&](std::size_t a, std::size_t b) { return pose[a].depth < pose[b].depth; });
    std::vector<Sprite> sprites;
    for (const std::size_t part : parts) {
        sprites.push_back({pose[part].drawing, WholePlacement(figure, pose, part), pose[part].alpha});
    }
    return sprites;
}

// What there is to see at equal distances in time.
std::vector<std::vector<Sprite>> MomentsOf(const Figure& figure, const Animation& animation) {
    const std::vector<Pose> poses = Poses(figure, animation);
    std::vector<std::vector<Sprite>> moments;
    for (int i = 0; i < Moments; ++i) {
        const double share = i / (animation.loops ? Moments : Moments - 1.0);
        moments.push_back(SpritesOf(figure, poses[std::lround(share * (poses.size() - 1))]));
    }
    return moments;
}

// How much room there has to be around the point that a figure stands at, in units.
struct Room {
    double left = 0, right = 0, below = 0, above = 0;

    void Hold(const Sprite& sprite, const DrawingList& drawings) {
        const Drawing& drawing = drawings.All()[sprite.drawing];
        for (const double x : {-drawing.pivotX, 1 - drawing.pivotX}) {
            for (const double y : {-drawing.pivotY, 1 - drawing.pivotY}) {
                const Point corner = Point(x * drawing.width, y * drawing.height) / drawings.PixelsPerUnit();
                const Point at = Within(sprite.place, {corner}).at;
                left = std::max(left, -at.real()), right = std::max(right, at.real());
                below = std::max(below, -at.imag()), above = std::max(above, at.imag());
            }
        }
    }
};

// Side by side, and below that what is too much for one line.
Picture DrawMoments(const std::vector<std::vector<Sprite>>& moments, const Room& room, const DrawingList& drawings) {
    const double scale = drawings.PixelsPerUnit();
    const int width = static_cast<int>((room.left + room.right) * scale) + 1,
              below = static_cast<int>(room.below * scale) + 1,
              height = below + static_cast<int>(room.above * scale) + 1;
    const auto shared = [](int count, int among) { return (count + among - 1) / among; };
    const int lines = shared(Moments, std::clamp(Widest / width, 1, Moments)), columns = shared(Moments, lines);
    Picture picture(width * columns, height * lines, Ground);
    for (int i = 0; i < Moments; ++i) {
        const int left = i % columns * width, ground = (lines - 1 - i / columns) * height + below;
        for (int x = left; x < left + width; ++x) picture.At(x, ground) = Line;
        for (Sprite sprite : moments[i]) {
            sprite.place.at = Point(left + room.left * scale, ground) + sprite.place.at * scale;
            Paint(picture, drawings.All()[sprite.drawing], sprite);
        }
    }
    return picture;
}

// Below each other.
Picture Stacked(const std::vector<Picture>& rows) {
    int width = 0, height = 0;
    for (const Picture& row : rows) width = std::max(width, row.width), height += row.height;
    Picture page(width, height, Ground);
    for (const Picture& row : rows) {
        height -= row.height;
        for (int y = 0; y < row.height; ++y) {
            std::copy_n(&row.pixels[static_cast<std::size_t>(y) * row.width], row.width, &page.At(0, height + y));
        }
    }
    return page;
}

}  // namespace

void DrawStrip(const fs::path& folder, const std::vector<std::string>& animations, const fs::path& output) {
    const FigureProject project(folder, Large), small(folder, Small);
    std::vector<Picture> rows;
    for (const Figure& figure : project.figures) {
        for (const Animation& animation : figure.animations) {
            if (!animations.empty() && std::count(animations.begin(), animations.end(), animation.name) == 0) continue;
            const auto moments = MomentsOf(figure, animation);
            Room room;
            for (const auto& sprites : moments) {
                for (const Sprite& sprite : sprites) room.Hold(sprite, project.drawings);
            }
            rows.push_back(DrawMoments(moments, room, project.drawings));
            rows.push_back(DrawMoments(moments, room, small.drawings));
        }
    }
    Engine::ReplaceWhole(output, Stacked(rows).ToPng());
}

}  // namespace Art
