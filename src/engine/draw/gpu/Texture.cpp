/*
 * Brings pictures from memory or from files to the GPU, as late as possible. A texture from a file
 * starts with only its size and a Decoder; Load decodes it on a worker, while OnGpu decodes on the
 * spot if a draw comes first. OnGpu then uploads the pixels and drops the Decoder, so gpu_ and
 * decoder_ show which stage a texture is in. Gpu keeps the memory and upload budgets that Preload
 * and Load respect.
 */
#include "engine/draw/gpu/Texture.h"

#include <mutex>
#include <stdexcept>
#include <utility>

#include "engine/async/Routine.h"
#include "engine/async/Workers.h"
#include "engine/draw/gpu/Gpu.h"
#include "engine/draw/gpu/TextureFile.h"
#include "engine/files/Assets.h"
#include "engine/files/AtomicFile.h"
#include "engine/files/Log.h"

namespace Engine {

namespace {

// A missing or damaged file is logged and replaced by a transparent pixel.
TextureFile ReadPixels(const std::string& file) {
    const auto data = Assets::Read(file);
    if (auto texture = data ? TextureFile::Read(*data) : std::nullopt) return std::move(*texture);
    Log::Error("can't read the picture '" + file + "'");
    return {Picture(1, 1), {}};
}

// With its mipmap.
std::size_t BytesOf(const Texture& texture) {
    // The mipmap adds a quarter: 64 x 64 pixels give 16384 * 5 / 4 = 20480 bytes. The casts come
    // first so that the product isn't computed as int.
    return sizeof(Color32) * static_cast<std::size_t>(texture.Width()) * static_cast<std::size_t>(texture.Height()) *
           5 / 4;
}

}  // namespace

// Decodes a file once, on the first thread that needs it. Other threads wait for it.
struct Texture::Decoder {
    explicit Decoder(std::string file) : file(std::move(file)) {}

    void Decode() {
        // Once this returns, on whichever thread, pixels is complete and can be read without a
        // lock.
        std::call_once(once, [this] { pixels = ReadPixels(file); });
    }

    const std::string file;
    std::once_flag once;
    TextureFile pixels;
};

Texture::Texture(int width, int height, const Options& options) : width_(width), height_(height), options_(options) {}

Texture::~Texture() = default;

std::shared_ptr<Texture> Texture::Create(const Picture& picture, const Options& options) {
    const std::shared_ptr<Texture> texture(new Texture(picture.width, picture.height, options));
    // Without a Gpu the pixels are not kept, only the size.
    if (Gpu::Exists()) texture->gpu_ = std::make_unique<GpuTexture>(Premultiplied(picture));
    return texture;
}

std::shared_ptr<Texture> Texture::FromFile(std::string file, int width, int height) {
    const std::shared_ptr<Texture> texture(new Texture(width, height, {}));
    texture->decoder_ = std::make_shared<Decoder>(std::move(file));
    return texture;
}

std::shared_ptr<Texture> Texture::ReadAsset(const std::string& path) {
    std::string file = Files.PathOf(path);
    const auto found = Assets::FindFile(file);
    // The header is enough to know the size. Damage further back in the file only shows when it is
    // decoded.
    const auto data = found ? ReadFile(*found, TextureFile::HeaderSize) : std::nullopt;
    const auto header = data ? TextureFile::ReadHeader(*data) : std::nullopt;
    if (!header) return nullptr;
    auto texture = FromFile(std::move(file), header->width, header->height);
    texture->isOpaque_ = header->isOpaque;
    Preload(texture);  // it will probably be drawn soon
    return texture;
}

void Texture::Preload(const std::shared_ptr<const Texture>& texture) {
    if (!Gpu::Exists()) return;
    Gpu& gpu = Gpu::Instance();
    if (texture->gpu_) {
        texture->OnGpu();  // so that it stays there
    } else if (!texture->preloads_ &&
               gpu.TextureMemory().now + gpu.preloading + BytesOf(*texture) <= gpu.memoryMaximum) {
        // Reached only if the texture fits beside what is loaded and what is on its way. With a
        // maximum of 100 MB, 90 in use and 8 preloading, a texture of 5 MB is left until it is
        // drawn.
        Load(texture);
    }
}

// The pointer is taken by value, so the texture stays alive while the coroutine is suspended.
Promise<> Texture::Load(std::shared_ptr<const Texture> texture) {
    if (texture->decoder_) {
        // Only the first call counts the bytes; a repeated one adds 0 and later subtracts 0.
        const std::size_t bytes = texture->preloads_ || !Gpu::Exists() ? 0 : BytesOf(*texture);
        texture->preloads_ = true;
        if (bytes > 0) Gpu::Instance().preloading += bytes;
        // The worker holds its own pointer to the decoder, because a draw may reset decoder_ in
        // the meantime.
        co_await Workers::Run([decoder = texture->decoder_] { decoder->Decode(); });
        while (texture->NeedsLoading() && !Gpu::Instance().HasTimeToUpload(BytesOf(*texture))) co_await NextFrame();
        if (Gpu::Exists()) Gpu::Instance().preloading -= bytes;
    }
    // If a draw has uploaded the texture already, this only renews lastUse.
    if (Gpu::Exists()) texture->OnGpu();
}

bool Texture::NeedsLoading() const { return Gpu::Exists() && !gpu_ && decoder_; }

void Texture::Update(int x, int y, const Picture& part) {
    // Checked before looking for a Gpu, so a wrong area also throws without a display.
    if (x < 0 || y < 0 || x + part.width > width_ || y + part.height > height_) {
        throw std::out_of_range("the changed area is outside of the texture");
    }
    if (Gpu::Exists()) OnGpu().Update(x, y, Premultiplied(part));
}

void Texture::SetMipLimit(int limit) {
    // exchange stores the new limit and returns the old one, so setting the same limit again
    // unloads nothing.
    if (!Gpu::Exists() || std::exchange(Gpu::Instance().mipLimit, limit) == limit) return;
    Gpu::Instance().UnloadTextures();
}

GpuTexture& Texture::OnGpu() const {
    if (!gpu_) {
        if (decoder_) {
            // Returns at once if a worker has finished, and waits if one is still decoding.
            decoder_->Decode();
            const auto& [picture, halfSize] = decoder_->pixels;
            // Pictures that are one pixel wide or high have no half size and stay as they are.
            const bool isHalved = Gpu::Instance().mipLimit > 0 && !halfSize.pixels.empty();
            gpu_ = isHalved ? std::make_unique<GpuTexture>(halfSize) : std::make_unique<GpuTexture>(picture, halfSize);
            Gpu::Instance().CountUpload(BytesOf(*this));
            gpu_->unload = [this, file = decoder_->file] {  // the texture can be read again
                gpu_.reset();
                decoder_ = std::make_shared<Decoder>(file);
                preloads_ = false;
            };
            // Comes after the upload, since picture and halfSize refer to the decoder's pixels.
            decoder_.reset();
        } else {
            gpu_ = std::make_unique<GpuTexture>(Picture(1, 1));  // it was created before there was a window
        }
    }
    gpu_->lastUse = Gpu::Instance().Frame();
    return *gpu_;
}

void ReadText(std::string_view text, std::shared_ptr<const Texture>& texture) {
    texture = Assets::Require<Texture>(text);
}

}  // namespace Engine
