/*
 * Renders SVG drawings to pixels with librsvg and Cairo, and combines pictures on pages. Draw
 * computes the size in pixels, renders the whole drawing, reads pivot and border from the root,
 * and trims the picture unless it has a border. Pictures have their bottom row first, while SVG
 * and Cairo count from the top, so y is flipped wherever the two meet. Errors are thrown as
 * exceptions.
 */
#include "art/Drawing.h"

#include <fmt/format.h>
#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <iterator>
#include <memory>
#include <sstream>
#include <stdexcept>
#include <tuple>
#include <vector>

#include "art/SvgReader.h"

namespace Art {

using Engine::Color32;
using Engine::Picture;

namespace {

// Makes a C function the deleter of a unique_ptr. The function is part of the type, so the pointer
// doesn't have to store it.
template <auto Free>
struct Freer {
    void operator()(auto* object) const { Free(object); }
};
using Surface = std::unique_ptr<cairo_surface_t, Freer<cairo_surface_destroy>>;
using Context = std::unique_ptr<cairo_t, Freer<cairo_destroy>>;
using Handle = std::unique_ptr<RsvgHandle, Freer<g_object_unref>>;

void Check(GError* error) {
    if (!error) return;
    // The text belongs to the error, so it has to be copied before the error is freed.
    const std::string message = error->message;
    g_error_free(error);
    throw std::runtime_error(message);
}

// Converts from Cairo's format, which has premultiplied alpha and the top row first.
Picture ToPicture(cairo_surface_t* surface) {
    // Cairo may still have drawing to finish, which has to happen before the bytes are read
    // directly.
    cairo_surface_flush(surface);
    Picture picture(cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface));
    const unsigned char* bytes = cairo_image_surface_get_data(surface);
    for (int y = 0; y < picture.height; ++y) {
        const int row = picture.height - 1 - y;
        for (int x = 0; x < picture.width; ++x) {
            std::uint32_t pixel;
            // Each pixel is a 32-bit number in the byte order of the machine, so the shifts work
            // everywhere. The stride can be larger than four bytes per pixel.
            std::memcpy(&pixel, bytes + row * cairo_image_surface_get_stride(surface) + 4 * x, 4);
            const std::uint32_t alpha = pixel >> 24;
            // Divides by alpha, with rounding: 64 at alpha 128 becomes (64 * 255 + 64) / 128 =
            // 128. Transparent pixels become black, which avoids a division by zero.
            const auto channel = [&](int shift) -> std::uint8_t {
                return alpha ? std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) : 0;
            };
            picture.At(x, y) = {channel(16), channel(8), channel(0), static_cast<std::uint8_t>(alpha)};
        }
    }
    return picture;
}

// Removes the transparent border, except for one pixel, which keeps edges smooth when the drawing is rotated.
void Trim(Drawing& drawing) {
    const Picture& whole = drawing.picture;
    // `right` and `top` are exclusive. If only column 4 of 10 is visible, `left` is 3 and `right`
    // is 6. Any visible pixel makes `right` at least 1, so 0 means that there was none.
    int left = whole.width, bottom = whole.height, right = 0, top = 0;
    for (int y = 0; y < whole.height; ++y) {
        for (int x = 0; x < whole.width; ++x) {
            if (whole.At(x, y).a == 0) continue;
            left = std::min(left, std::max(x - 1, 0)), right = std::max(right, std::min(x + 2, whole.width));
            bottom = std::min(bottom, std::max(y - 1, 0)), top = std::max(top, std::min(y + 2, whole.height));
        }
    }
    if (right == 0) throw std::runtime_error("there is nothing to see");

    // A separate picture, because `whole` refers to the one that is replaced below.
    Picture part(right - left, top - bottom);
    for (int y = 0; y < part.height; ++y) {
        for (int x = 0; x < part.width; ++x) part.At(x, y) = whole.At(left + x, bottom + y);
    }
    drawing.picture = std::move(part);
    drawing.trimX = left, drawing.trimY = bottom;
}

// Reads numbers separated by spaces, up to the first text that isn't one. A missing attribute
// gives an empty list.
std::vector<double> Numbers(pugi::xml_node svg, const char* attribute) {
    std::istringstream text(svg.attribute(attribute).value());
    return {std::istream_iterator<double>(text), {}};
}

// Reads the border: one number for all sides, or "left top right bottom".
void SetBorder(Drawing& drawing, pugi::xml_node svg, double pixelsPerUnit) {
    std::vector<double> sides = Numbers(svg, "border");
    if (sides.empty()) return;
    if (sides.size() == 1) sides.resize(4, sides[0]);
    if (sides.size() != 4) throw std::runtime_error("the border has to be one number or \"LEFT TOP RIGHT BOTTOM\"");
    // The attribute has another order than the fields. With 2 pixels per unit, "4 8 4 2" gives
    // left 8, bottom 4, right 8 and top 16.
    const auto pixels = [&](int side) { return static_cast<int>(std::lround(sides[side] * pixelsPerUnit)); };
    drawing.border = {.left = pixels(0), .bottom = pixels(3), .right = pixels(2), .top = pixels(1)};
    if (drawing.border.left + drawing.border.right > drawing.width ||
        drawing.border.bottom + drawing.border.top > drawing.height) {
        throw std::runtime_error("the border is wider than the drawing");
    }
}

}  // namespace

std::pair<double, double> PivotOf(pugi::xml_node svg) {
    const auto pivot = PointIn(svg, "pivot");
    if (!pivot) return {0.5, 0.5};
    const Size size = SizeOf(svg);
    // The attribute is measured from the top: (50, 90) in a drawing of 100 by 100 gives (0.5,
    // 0.1).
    return {pivot->first / size.width, 1 - pivot->second / size.height};
}

int PixelsOf(double units, double pixelsPerUnit) {
    constexpr double Rounding = 1e-6;  // tolerance for rounding errors
    // A product of 10.0000000001 gives 10 pixels rather than 11, while 10.2 gives 11.
    return static_cast<int>(std::ceil(units * pixelsPerUnit - Rounding));
}

Picture Render(const pugi::xml_document& svg, int width, int height) {
    std::ostringstream text;
    svg.save(text, "", pugi::format_raw);
    const std::string bytes = text.str();
    GError* error = nullptr;
    const Handle handle(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(bytes.data()), bytes.size(), &error));
    Check(error);
    const Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height));
    // Declared after the surface, so that it is destroyed first.
    const Context context(cairo_create(surface.get()));
    const RsvgRectangle whole{0, 0, static_cast<double>(width), static_cast<double>(height)};
    rsvg_handle_render_document(handle.get(), context.get(), &whole, &error);
    Check(error);
    return ToPicture(surface.get());
}

// Blends by the alpha of the picture: 200 at alpha 51 over 100 gives 120. The picture has to lie
// within the page, as nothing is clipped here.
void Paint(Picture& page, const Picture& picture, int left, int bottom) {
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            const Color32 top = picture.At(x, y);
            Color32& under = page.At(left + x, bottom + y);
            const auto mix = [&](int a, int b) {
                return static_cast<std::uint8_t>((a * top.a + b * (255 - top.a)) / 255);
            };
            under = {mix(top.r, under.r), mix(top.g, under.g), mix(top.b, under.b), 255};
        }
    }
}

Picture Stacked(const std::vector<Picture>& rows, Color32 background) {
    int width = 0, height = 0;
    for (const Picture& row : rows) width = std::max(width, row.width), height += row.height;
    Picture page(width, height, background);
    for (const Picture& row : rows) {
        // The first picture goes to the top, so `height` counts down. Rows of 30 and 20 pixels
        // start at 20 and 0.
        height -= row.height;
        Paint(page, row, 0, height);
    }
    return page;
}

Drawing Draw(std::string name, const pugi::xml_document& svg, double pixelsPerUnit) {
    const pugi::xml_node root = svg.document_element();
    const Size size = SizeOf(root);
    Drawing drawing;
    drawing.name = std::move(name);
    // Both keep the size of the whole drawing, even after Trim. Render and SetBorder need them, so
    // they come first.
    drawing.width = PixelsOf(size.width, pixelsPerUnit);
    drawing.height = PixelsOf(size.height, pixelsPerUnit);
    drawing.picture = Render(svg, drawing.width, drawing.height);
    std::tie(drawing.pivotX, drawing.pivotY) = PivotOf(root);
    SetBorder(drawing, root, pixelsPerUnit);
    if (!root.attribute("border")) Trim(drawing);  // a sliced image needs its transparent border
    return drawing;
}

}  // namespace Art
