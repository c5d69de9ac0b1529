#pragma once

#include <memory>

#include "engine/draw/Picture.h"

namespace Engine {

// A picture that can be drawn. Without a display it only knows its size.
class Texture {
public:
    struct Options {
        bool smooth = true;    // blends between pixels when drawn larger or smaller
        bool repeats = false;  // beyond its edge it begins again
    };
    static std::shared_ptr<Texture> Create(const Picture& picture, Options options);

    Texture(const Texture&) = delete;
    virtual ~Texture() = default;

    int Width() const { return width_; }
    int Height() const { return height_; }

protected:
    Texture(int width, int height) : width_(width), height_(height) {}

private:
    int width_, height_;
};

}  // namespace Engine
