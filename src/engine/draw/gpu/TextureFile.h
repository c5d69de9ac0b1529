#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

#include "engine/draw/Picture.h"

namespace Engine {

// The pixels of a texture as GPUs need them. The art tool writes them into files that are half as large as PNGs and are
// read many times faster.
struct TextureFile {
    struct Header {
        int width = 0, height = 0;
        bool isOpaque = false;  // whether no pixel is transparent
    };

    Picture picture;   // its colours are premultiplied with alpha
    Picture halfSize;  // a mipmap; empty if the picture is only one pixel wide or high

    // The picture's colours must not be premultiplied.
    static std::string Write(const Picture& picture);
    // These return none if the data isn't a valid file. The header is in its first bytes.
    static constexpr std::size_t HeaderSize = 16;
    static std::optional<Header> ReadHeader(std::string_view file);
    static std::optional<TextureFile> Read(std::string_view file);
};

// Premultiplies the colours with their alpha.
Picture Premultiplied(Picture picture);

}  // namespace Engine
