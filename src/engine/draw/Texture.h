#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/draw/Picture.h"

namespace Engine {

class GpuTexture;

// A picture that can be drawn. Without a display it only knows its size.
class Texture {
public:
    struct Options {
        bool smooth = true;    // blends between pixels when drawn larger or smaller
        bool repeats = false;  // beyond its edge it begins again

        friend bool operator==(const Options&, const Options&) = default;
    };

    static std::shared_ptr<Texture> Create(const Picture& picture, const Options& options);
    static std::shared_ptr<Texture> Create(const Picture& picture) { return Create(picture, {}); }
    // "light/ring" for the asset light/ring.png. It is read when it is first drawn, and shared by all who ask for it.
    // None if there is no such file.
    static std::shared_ptr<Texture> Find(std::string_view path);
    // An asset whose size is known already.
    static std::shared_ptr<Texture> OfFile(std::string file, int width, int height);

    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    virtual ~Texture();

    int Width() const { return width_; }
    int Height() const { return height_; }
    const Options& GetOptions() const { return options_; }
    void SetOptions(const Options& options) { options_ = options; }

    // Replaces a part, whose lower left corner is given.
    void Change(int x, int y, const Picture& part);

    // Only where there is a display. Reads the file, if there is one and that hasn't been done yet.
    GpuTexture& OnGpu() const;

protected:
    Texture(int width, int height, const Options& options);

    mutable std::unique_ptr<GpuTexture> gpu_;

private:
    Picture ReadFile() const;

    int width_, height_;
    Options options_;
    std::string file_;
};

void ReadText(std::string_view text, std::shared_ptr<const Texture>& texture);

}  // namespace Engine
