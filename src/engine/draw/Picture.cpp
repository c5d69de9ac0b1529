/*
 * Decodes and encodes PNG data in memory with libpng's simplified API. Both directions go through
 * PngImage, which holds the library's state and frees it, and both pass a negative row length
 * because Picture stores the lowest row first. Data that can't be decoded gives an empty optional,
 * while a failed encoding throws.
 */
#include "engine/draw/Picture.h"

#include <png.h>

#include <algorithm>
#include <stdexcept>

namespace Engine {

namespace {

constexpr png_uint_32 MaxPixels = 1 << 28;  // limits the memory that a damaged file can ask for

struct PngImage : png_image {
    PngImage() : png_image{} { version = PNG_IMAGE_VERSION; }
    ~PngImage() { png_image_free(this); }

    bool BeginReading(std::string_view png) {
        // Dividing avoids an overflow of width * height in 32 bits. With a height of 16384, widths
        // up to 16384 pass. A header that was read successfully has no zero height.
        return png_image_begin_read_from_memory(this, png.data(), png.size()) && width <= MaxPixels / height;
    }
};

std::vector<std::uint8_t> WithoutAlpha(const std::vector<Color32>& pixels) {
    std::vector<std::uint8_t> bytes;
    bytes.reserve(pixels.size() * 3);
    for (Color32 pixel : pixels) bytes.insert(bytes.end(), {pixel.r, pixel.g, pixel.b});
    return bytes;
}

}  // namespace

Picture::Picture(int width, int height, Color32 color)
    : width(width), height(height), pixels(static_cast<std::size_t>(width) * height, color) {}

// A negative row length makes the library start with the lowest row.
std::optional<Picture> Picture::FromPng(std::string_view png) {
    PngImage image;
    if (!image.BeginReading(png)) return std::nullopt;
    image.format = PNG_FORMAT_RGBA;
    Picture picture(static_cast<int>(image.width), static_cast<int>(image.height));
    // The width is at most 2^28 here, so four times that still fits into an int.
    const int rowLength = -4 * picture.width;
    if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), rowLength, nullptr)) return std::nullopt;
    return picture;
}

std::string Picture::ToPng() const {
    const bool opaque = std::all_of(pixels.begin(), pixels.end(), [](Color32 pixel) { return pixel.a == 255; });
    const auto rgb = opaque ? WithoutAlpha(pixels) : std::vector<std::uint8_t>();
    const void* bytes = opaque ? static_cast<const void*>(rgb.data()) : pixels.data();
    const int rowLength = -(opaque ? 3 : 4) * width;

    PngImage image;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    image.format = opaque ? PNG_FORMAT_RGB : PNG_FORMAT_RGBA;
    // This is an upper bound; writing replaces it with the real size, to which the string is cut
    // afterwards.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string png(size, '\0');
    if (!png_image_write_to_memory(&image, png.data(), &size, 0, bytes, rowLength, nullptr)) {
        throw std::runtime_error(std::string("can't write a PNG: ") + image.message);
    }
    png.resize(size);
    return png;
}

}  // namespace Engine
