#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/async/Promise.h"
#include "engine/draw/Picture.h"
#include "engine/files/AssetFiles.h"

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
    // "light/ring" is the asset light/ring.png.
    static constexpr AssetFiles Files{"picture", "", ".png"};
    static std::shared_ptr<Texture> ReadAsset(const std::string& path);
    // A PNG among the assets, whose size is known already.
    static std::shared_ptr<Texture> OfFile(std::string file, int width, int height);
    // A file is decoded when it is first drawn, unless another thread has done so before. This lets one begin.
    static void Preload(const std::shared_ptr<const Texture>& texture);
    // The same for who wants to know when the texture is on the graphics chip.
    static Promise<> Load(std::shared_ptr<const Texture> texture);

    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    virtual ~Texture();

    int Width() const { return width_; }
    int Height() const { return height_; }
    const Options& GetOptions() const { return options_; }
    void SetOptions(const Options& options) { options_ = options; }

    // Replaces a part, whose lower left corner is given.
    void Change(int x, int y, const Picture& part);

    // Only where there is a display.
    GpuTexture& OnGpu() const;

protected:
    Texture(int width, int height, const Options& options);

    mutable std::unique_ptr<GpuTexture> gpu_;

private:
    int width_, height_;
    Options options_;
    struct Decoder;
    mutable std::shared_ptr<Decoder> decoder_;  // of a file that isn't on the graphics chip yet
    mutable bool preloads_ = false;
};

void ReadText(std::string_view text, std::shared_ptr<const Texture>& texture);

}  // namespace Engine
