#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/async/Promise.h"
#include "engine/draw/Picture.h"
#include "engine/files/AssetFiles.h"

namespace Engine {

class GpuTexture;

// A picture that can be drawn. It is uploaded to the GPU when it is first drawn. Without a display it only knows its
// size.
class Texture {
public:
    struct Options {
        bool smooth = true;    // interpolates between pixels
        bool repeats = false;  // tiles the texture

        friend bool operator==(const Options&, const Options&) = default;
    };

    static std::shared_ptr<Texture> Create(const Picture& picture, const Options& options);
    static std::shared_ptr<Texture> Create(const Picture& picture) { return Create(picture, {}); }
    // The asset "light/ring" is the file light/ring.texture, which the art tool has built.
    static constexpr AssetFiles Files{"picture", "", ".texture"};
    static std::shared_ptr<Texture> ReadAsset(const std::string& path);
    // A texture from a file whose size is known already. The file is read later.
    static std::shared_ptr<Texture> FromFile(std::string file, int width, int height);
    // Starts to decode the texture's file on another thread. Otherwise it is decoded when it is first drawn.
    static void Preload(const std::shared_ptr<const Texture>& texture);
    // The same; the promise resolves when the texture is on the GPU.
    static Promise<> Load(std::shared_ptr<const Texture> texture);

    // Whether drawing it would have to wait for its file.
    bool NeedsLoading() const;

    // 0 draws files at their full size, and 1 or more at half of it, which needs a quarter of the memory. Applies to
    // textures that are first drawn afterwards.
    static void SetMipLimit(int limit);

    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    virtual ~Texture();

    int Width() const { return width_; }
    int Height() const { return height_; }
    // Whether it is known that no pixel is transparent.
    bool IsOpaque() const { return isOpaque_; }
    const Options& GetOptions() const { return options_; }
    void SetOptions(const Options& options) { options_ = options; }

    // Replaces a part of the pixels; x and y are its lower left corner.
    void Update(int x, int y, const Picture& part);

    // The texture in GPU memory; uploads it on first use. Only while there is a window.
    GpuTexture& OnGpu() const;

protected:
    Texture(int width, int height, const Options& options);

    mutable std::unique_ptr<GpuTexture> gpu_;

private:
    int width_, height_;
    bool isOpaque_ = false;
    Options options_;
    struct Decoder;
    mutable std::shared_ptr<Decoder> decoder_;  // null once the texture is on the GPU
    mutable bool preloads_ = false;
};

void ReadText(std::string_view text, std::shared_ptr<const Texture>& texture);

}  // namespace Engine
