#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/AppState.h"
#include "engine/base/Color.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/draw/View.h"
#include "engine/draw/gpu/BatchMerger.h"
#include "engine/draw/gpu/GpuTexture.h"

namespace Engine {

// The GPU. It exists only while there is a window. Used only by the classes that implement drawing; they have to check
// Exists first.
class Gpu : public AppState<Gpu> {
public:
    Gpu();  // the window's OpenGL context has to be current

    // Draws on a target, or on the screen if it is null. Without a background colour it draws over what is there.
    void Draw(const Painter& painter, const View& view, const GpuRenderTarget* target,
              const std::optional<Color>& background);
    // Switches drawing on the screen on or off.
    void SetDrawsScreen(bool draws) { drawsScreen_ = draws; }
    bool waitsForPictures = false;  // for screenshots without frames before them
    Picture ReadScreen() const;
    int screenBottom = 0;                         // pixels of the window below the screen
    void Bind(const Texture* texture, int unit);  // a white one if null

    // Frees memory of what wasn't drawn for a while. Called after each frame.
    void EndFrame();
    int Frame() const { return frame_; }

    // Render targets are reused.
    std::unique_ptr<GpuRenderTarget> TakeRenderTarget(int width, int height, bool hasStencil);
    void ReturnRenderTarget(std::unique_ptr<GpuRenderTarget> target);

    int mipLimit = 0;  // see Texture::SetMipLimit

    // Bytes of all textures and render targets.
    struct Memory {
        std::size_t now = 0, most = 0;
    };
    const Memory& TextureMemory() const { return memory_; }
    void CountMemory(std::ptrdiff_t change);
    // If textures and render targets need more than this, textures from files are unloaded that weren't drawn for a
    // while. Above the maximum, a moment is enough.
    std::size_t memoryLimit = 128 << 20, memoryMaximum = 150 << 20;
    std::size_t preloading = 0;  // bytes of textures that other threads decode
    // Counts textures from files that come to the GPU in this frame.
    void CountUpload(std::size_t bytes);
    // Whether the frame doesn't take long if it uploads so many bytes, too. A large texture has a frame of its own.
    bool HasTimeToUpload(std::size_t bytes) const { return Uploaded() == 0 || Uploaded() + bytes <= 8 << 20; }

    // Unloads all textures from files. The next frame loads those that it shows, so that nothing flickers.
    void UnloadTextures();

    void Add(GpuTexture& texture) { textures_.push_back(&texture); }
    void Remove(GpuTexture& texture) { std::erase(textures_, &texture); }

private:
    std::size_t Uploaded() const;
    bool CanAppearLater(const Texture& texture) const;

    struct SpareRenderTarget {
        std::unique_ptr<GpuRenderTarget> target;
        int lastUse;  // frame
    };

    Memory memory_;
    std::vector<GpuTexture*> textures_;
    int frame_ = 0;
    bool reloads_ = false;                 // all textures were unloaded in this frame
    std::size_t uploaded_ = 0;             // bytes
    std::int64_t lastUploads_ = -1;        // the app's frame to which they belong
    GpuTexture white_{Picture(1, 1, {})};  // for triangles without a texture
    std::vector<SpareRenderTarget> spareRenderTargets_;
    BatchMerger merger_;
    bool drawsScreen_ = true;
};

}  // namespace Engine
