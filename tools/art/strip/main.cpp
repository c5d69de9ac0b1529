/*
 * Shows how figures move after their conversion to SCML, by playing the project with ScmlPose and
 * painting the resulting sprites pixel by pixel. MomentsOf samples an animation, BoundsOf finds
 * the space it needs in units, and DrawMoments paints it once with each of two sets of drawings.
 * Placed maps between a drawing's pixels and the page for both measuring and painting. Pictures
 * count y upwards, so the first row lies at the highest y.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/trigonometric.hpp>
#include <stdexcept>
#include <string>
#include <vector>

#include "art/figures/FigureProject.h"
#include "art/figures/Scml.h"
#include "engine/animation/ScmlPose.h"
#include "engine/base/Rect.h"
#include "engine/files/AtomicFile.h"

namespace Art {

using namespace Engine;

namespace {

constexpr int Moments = 10, Widest = 1560;
constexpr double Large = 2.5, Small = 1.2;  // pixels for a unit; a foot soldier has 60 in the game
constexpr Color32 Ground{169, 206, 116, 255}, Line{141, 183, 92, 255};

// Smoothed, with colours multiplied by alpha.
Vec4 ColorAt(const Picture& picture, const Vec2& point) {
    // Blends the four pixels around the point, whole coordinates being pixel centres: at x 2.25,
    // column 2 counts 0.75 and column 3 counts 0.25. Rounding down with floor also works left of
    // 0. Pixels outside add nothing, so edges fade out. Colours result in 0 to 255 and alpha in 0
    // to 1.
    const int left = static_cast<int>(std::floor(point.x)), bottom = static_cast<int>(std::floor(point.y));
    Vec4 sum(0);
    for (const int x : {left, left + 1}) {
        for (const int y : {bottom, bottom + 1}) {
            if (x < 0 || y < 0 || x >= picture.width || y >= picture.height) continue;
            const Color32 color = picture.At(x, y);
            const float weight = (1 - std::abs(point.x - x)) * (1 - std::abs(point.y - y)) * color.a / 255;
            sum += Vec4(color.r, color.g, color.b, 1) * weight;
        }
    }
    return sum;
}

// A drawing as it lies on a picture, when the figure stands at a point of that.
class Placed {
public:
    // Positions come in SCML pixels, 2 per unit, and become pixels of the page: at 2.5 pixels per
    // unit, 40 becomes 50. The list of drawings must outlive this object, which refers to one of
    // them. The drawing is the first member because the pivot is computed from it.
    Placed(const ScmlSprite& sprite, const DrawingList& drawings, Vec2 origin)
        : drawing_(drawings.All()[sprite.file]),
          pivot_(sprite.pivot * Vec2(drawing_.width, drawing_.height)),
          at_(origin + sprite.transform.position * static_cast<float>(drawings.PixelsPerUnit() / ScmlPixelsPerUnit)),
          scale_(sprite.transform.scale),
          right_(std::cos(glm::radians(sprite.transform.angle)), std::sin(glm::radians(sprite.transform.angle))),
          alpha_(sprite.transform.alpha) {}

    Rect Bounds() const {
        // Starts at the pivot's place, so this point is included even if it lies outside the
        // drawing.
        Rect bounds{at_, at_};
        for (const Vec2& corner : Rect{{0, 0}, {drawing_.width, drawing_.height}}.Corners()) {
            const Vec2 way = (corner - pivot_) * scale_;
            // Rotates by the direction of the drawing's x axis, which saves computing sine and
            // cosine for each corner and pixel.
            const Vec2 point = at_ + Vec2(right_.x * way.x - right_.y * way.y, right_.y * way.x + right_.x * way.y);
            bounds = bounds.With(point);
        }
        return bounds;
    }

    void Paint(Picture& page) const {
        // Cut to the page, so that sprites reaching over its edge don't access pixels outside.
        const Rect area = Bounds().Common({{0, 0}, {page.width, page.height}});
        for (int y = static_cast<int>(area.min.y); y < area.max.y; ++y) {
            for (int x = static_cast<int>(area.min.x); x < area.max.x; ++x) {
                PaintOver(page.At(x, y), ColorAt(drawing_.picture, InDrawing({x + 0.5f, y + 0.5f})));
            }
        }
    }

private:
    // The pixel of what is left of the drawing without its empty edge.
    Vec2 InDrawing(const Vec2& point) const {
        // Reverses the steps of Bounds in opposite order: move back, turn back, unscale, add the
        // pivot. The half pixel is taken off because ColorAt expects centres at whole numbers:
        // with trimX 3, 10.5 becomes 7.
        const Vec2 way = point - at_;
        const Vec2 turned(right_.x * way.x + right_.y * way.y, right_.x * way.y - right_.y * way.x);
        return turned / scale_ + pivot_ - Vec2(drawing_.trimX + 0.5f, drawing_.trimY + 0.5f);
    }

    void PaintOver(Color32& under, const Vec4& color) const {
        const auto mix = [&](float over, std::uint8_t below) {
            // The colour is already multiplied by its own alpha, so only the sprite's alpha is
            // applied to it. Half covered, a value of 100 over 200 gives 100 + 200 * 0.5 = 200.
            return static_cast<std::uint8_t>(over * alpha_ + below * (1 - color.a * alpha_));
        };
        under = {mix(color.r, under.r), mix(color.g, under.g), mix(color.b, under.b), 255};
    }

    const Drawing& drawing_;
    Vec2 pivot_, at_, scale_, right_;
    float alpha_;
};

using Sprites = std::vector<ScmlSprite>;

// At equal distances in time.
std::vector<Sprites> MomentsOf(const ScmlProject& project, const ScmlAnimation& animation) {
    std::vector<Sprites> moments;
    ScmlPose pose;
    for (int i = 0; i < Moments; ++i) {
        // A loop's end would repeat its start, so it is left out: with a length of 900, a loop is
        // shown at 0, 90 up to 810, another animation at 0, 100 up to 900.
        pose.Take(project, animation, animation.length * i / (animation.loops ? Moments : Moments - 1));
        moments.push_back(pose.sprites);
    }
    return moments;
}

// What they cover around the point that the figure stands at, in units.
Rect BoundsOf(const std::vector<Sprites>& moments, const DrawingList& drawings) {
    Rect bounds;
    for (const Sprites& sprites : moments) {
        for (const ScmlSprite& sprite : sprites) {
            // Placed at 0, 0, so the bounds are relative to the point where the figure stands.
            const Rect one = Placed(sprite, drawings, {0, 0}).Bounds();
            bounds = bounds.With(one.min).With(one.max);
        }
    }
    const auto scale = static_cast<float>(drawings.PixelsPerUnit());
    // Dividing by the pixels per unit lets the same bounds serve drawings of either size.
    return {bounds.min / scale, bounds.max / scale};
}

// Side by side, and below that what is too much for one line.
Picture DrawMoments(const std::vector<Sprites>& moments, const Rect& bounds, const DrawingList& drawings) {
    const auto scale = static_cast<float>(drawings.PixelsPerUnit());
    // The origin is rounded to a whole pixel, so the ground line fits a pixel row. This can shift
    // the figure by almost a pixel, for which each cell gets one more below.
    const Vec2 size = glm::ceil(bounds.Size() * scale), origin = glm::ceil(-bounds.min * scale);
    const int width = static_cast<int>(size.x) + 1, height = static_cast<int>(size.y) + 1;
    const auto shared = [](int count, int among) { return (count + among - 1) / among; };
    // Evens out the lines: cells 200 wide allow 7 in a line, so there are 2 lines, and 5 columns
    // fill both. The clamp allows one cell per line even if it is wider than the limit.
    const int lines = shared(Moments, std::clamp(Widest / width, 1, Moments)), columns = shared(Moments, lines);

    Picture picture(width * columns, height * lines, Ground);
    for (int i = 0; i < Moments; ++i) {
        const Vec2 at = origin + Vec2(i % columns * width, (lines - 1 - i / columns) * height);
        // Drawn before the sprites, so that the figure covers the line.
        for (int x = 0; x < width; ++x) picture.At(i % columns * width + x, static_cast<int>(at.y)) = Line;
        for (const ScmlSprite& sprite : moments[i]) Placed(sprite, drawings, at).Paint(picture);
    }
    return picture;
}

// Below each other.
Picture Stacked(const std::vector<Picture>& rows) {
    int width = 0, height = 0;
    for (const Picture& row : rows) width = std::max(width, row.width), height += row.height;
    Picture page(width, height, Ground);
    for (const Picture& row : rows) {
        // The total height now serves as the lower edge of the next row, going down from the top:
        // rows 50 and 30 high start at 30 and 0. Narrower rows leave the ground colour at their
        // right.
        height -= row.height;
        for (int y = 0; y < row.height; ++y) {
            std::copy_n(&row.pixels[static_cast<std::size_t>(y) * row.width], row.width, &page.At(0, height + y));
        }
    }
    return page;
}

// Draws the animations of a folder's figures as the game shows them: each a row of moments on the ground, large and as
// small as in the game. Without names all of them.
Picture DrawStrip(const std::string& folder, const std::vector<std::string>& animations) {
    // Sprites refer to drawings by index, so both projects must list them in the same order. The
    // poses come from the large one alone, as SCML positions don't depend on the size of the
    // drawings.
    const FigureProject large(folder, Large), small(folder, Small);
    const ScmlProject project = ScmlProject::Parse(ToScml(large.figures, large.drawings));
    std::vector<Picture> rows;
    for (const ScmlEntity& entity : project.entities) {
        for (const ScmlAnimation& animation : entity.animations) {
            if (!animations.empty() && std::count(animations.begin(), animations.end(), animation.name) == 0) continue;
            const std::vector<Sprites> moments = MomentsOf(project, animation);
            const Rect bounds = BoundsOf(moments, large.drawings);
            rows.push_back(DrawMoments(moments, bounds, large.drawings));
            rows.push_back(DrawMoments(moments, bounds, small.drawings));
        }
    }
    if (rows.empty()) throw std::runtime_error("there is no such animation");
    return Stacked(rows);
}

}  // namespace
}  // namespace Art

int main(int count, char** arguments) {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    if (words.size() < 2) {
        fmt::print(stderr, "strip_tool PICTURE FOLDER [ANIMATION...]    shows how figures move\n");
        return 2;
    }
    try {
        // The picture is finished before writing starts, so an error while drawing leaves an
        // existing output untouched.
        Engine::WriteFileAtomically(words[0], Art::DrawStrip(words[1], {words.begin() + 2, words.end()}).ToPng());
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
