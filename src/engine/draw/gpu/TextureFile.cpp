#include "engine/draw/gpu/TextureFile.h"

#include <zstd.h>

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <utility>

namespace Engine {

namespace {

// A file begins with this. The compressed pixels of the picture follow, then those of the mipmap. All devices that we
// know store the lowest byte first.
struct Start {
    char format[4] = {'T', 'E', 'X', '1'};
    std::uint32_t width = 0, height = 0, isOpaque = 0;
};

static_assert(sizeof(Start) == TextureFile::HeaderSize);

constexpr std::uint32_t MaxSize = 1 << 14;  // limits the memory that a damaged file can ask for

// Position in the full-size picture of the centre of a half-size pixel, in 1/256 pixels.
int CenterOf(int pixel, int fullSize, int halfSize) {
    return static_cast<int>((std::int64_t{2} * pixel + 1) * 128 * fullSize / halfSize) - 128;
}

// Scales the picture to half its size, by interpolating between four pixels. Empty if the picture is only one pixel
// wide or high.
Picture Downscaled(const Picture& full) {
    Picture half(full.width / 2, full.height / 2);
    for (int y = 0; y < half.height; ++y) {
        const int row = CenterOf(y, full.height, half.height), up = row % 256;
        const Color32* lower = &full.pixels[static_cast<std::size_t>(row / 256) * full.width];
        for (int x = 0; x < half.width; ++x) {
            const int column = CenterOf(x, full.width, half.width), right = column % 256;
            const Color32 *a = lower + column / 256, *b = a + full.width;
            const auto mixed = [&](std::uint8_t Color32::* channel) {
                const int below = a[0].*channel * (256 - right) + a[1].*channel * right;
                const int above = b[0].*channel * (256 - right) + b[1].*channel * right;
                return static_cast<std::uint8_t>((below * (256 - up) + above * up + 32768) / 65536);
            };
            half.At(x, y) = {mixed(&Color32::r), mixed(&Color32::g), mixed(&Color32::b), mixed(&Color32::a)};
        }
    }
    return half;
}

std::size_t SizeInBytes(const Picture& picture) { return picture.pixels.size() * sizeof(Color32); }

std::string Compressed(const Picture& picture) {
    constexpr int Level = 9;  // higher ones take many times longer and save a tenth
    std::string data(ZSTD_compressBound(SizeInBytes(picture)), '\0');
    const std::size_t size =
        ZSTD_compress(data.data(), data.size(), picture.pixels.data(), SizeInBytes(picture), Level);
    if (ZSTD_isError(size))
        throw std::runtime_error(std::string("can't compress a picture: ") + ZSTD_getErrorName(size));
    data.resize(size);
    return data;
}

// Removes the picture from the beginning of the data.
bool Decompress(std::string_view& data, Picture& picture) {
    const std::size_t size = ZSTD_findFrameCompressedSize(data.data(), data.size());
    if (ZSTD_isError(size)) return false;
    const std::size_t read = ZSTD_decompress(picture.pixels.data(), SizeInBytes(picture), data.data(), size);
    data.remove_prefix(size);
    return read == SizeInBytes(picture);
}

}  // namespace

std::string TextureFile::Write(const Picture& picture) {
    const Picture premultiplied = Premultiplied(picture);
    const Start start{.width = static_cast<std::uint32_t>(picture.width),
                      .height = static_cast<std::uint32_t>(picture.height),
                      .isOpaque = std::ranges::all_of(picture.pixels, [](Color32 pixel) { return pixel.a == 255; })};
    return std::string(reinterpret_cast<const char*>(&start), sizeof(start)) + Compressed(premultiplied) +
           Compressed(Downscaled(premultiplied));
}

std::optional<TextureFile::Header> TextureFile::ReadHeader(std::string_view file) {
    Start start;
    if (file.size() < sizeof(start) || !file.starts_with(std::string_view(start.format, 4))) return std::nullopt;
    std::memcpy(&start, file.data(), sizeof(start));
    if (start.width > MaxSize || start.height > MaxSize) return std::nullopt;
    return Header{static_cast<int>(start.width), static_cast<int>(start.height), start.isOpaque != 0};
}

std::optional<TextureFile> TextureFile::Read(std::string_view file) {
    const auto header = ReadHeader(file);
    if (!header) return std::nullopt;
    file.remove_prefix(sizeof(Start));
    TextureFile read{Picture(header->width, header->height), Picture(header->width / 2, header->height / 2)};
    if (!Decompress(file, read.picture) || !Decompress(file, read.halfSize)) return std::nullopt;
    return read;
}

Picture Premultiplied(Picture picture) {
    for (Color32& pixel : picture.pixels) {
        if (pixel.a != 255) pixel = pixel * Color32{pixel.a, pixel.a, pixel.a, 255};
    }
    return picture;
}

}  // namespace Engine
