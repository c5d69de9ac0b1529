#include "engine/draw/gpu/Texture.h"

#include <mutex>
#include <stdexcept>
#include <utility>

#include "engine/async/Workers.h"
#include "engine/draw/gpu/Gpu.h"
#include "engine/files/Assets.h"
#include "engine/files/Log.h"

namespace Engine {

namespace {

// Premultiplies the colours with their alpha, as GpuTexture needs them.
Picture Premultiplied(Picture picture) {
    for (Color32& pixel : picture.pixels) {
        if (pixel.a != 255) pixel = pixel * Color32{pixel.a, pixel.a, pixel.a, 255};
    }
    return picture;
}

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
            const auto mixed = [&](std::uint8_t Color32::*channel) {
                const int below = a[0].*channel * (256 - right) + a[1].*channel * right;
                const int above = b[0].*channel * (256 - right) + b[1].*channel * right;
                return static_cast<std::uint8_t>((below * (256 - up) + above * up + 32768) / 65536);
            };
            half.At(x, y) = {mixed(&Color32::r), mixed(&Color32::g), mixed(&Color32::b), mixed(&Color32::a)};
        }
    }
    return half;
}

// A missing or damaged file is logged and replaced by a transparent pixel.
Picture ReadFile(const std::string& file) {
    const auto png = Assets::Read(file);
    auto picture = png ? Picture::FromPng(*png) : std::nullopt;
    if (picture) return Premultiplied(std::move(*picture));
    Log::Error("can't read the picture '" + file + "'");
    return Picture(1, 1);
}

}  // namespace

// Decodes a file once, on the first thread that needs it. Other threads wait for it.
struct Texture::Decoder {
    explicit Decoder(std::string file) : file(std::move(file)) {}

    void Decode() {
        std::call_once(once, [this] {
            picture = ReadFile(file);
            halfSize = Downscaled(picture);
        });
    }

    const std::string file;
    std::once_flag once;
    Picture picture, halfSize;
};

Texture::Texture(int width, int height, const Options& options) : width_(width), height_(height), options_(options) {}

Texture::~Texture() = default;

std::shared_ptr<Texture> Texture::Create(const Picture& picture, const Options& options) {
    const std::shared_ptr<Texture> texture(new Texture(picture.width, picture.height, options));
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
    const auto png = Assets::Read(file);
    const auto size = png ? Picture::SizeOfPng(*png) : std::nullopt;
    if (!size) return nullptr;
    auto texture = FromFile(std::move(file), size->first, size->second);
    Preload(texture);  // it will probably be drawn soon
    return texture;
}

void Texture::Preload(const std::shared_ptr<const Texture>& texture) {
    if (Gpu::Exists() && !std::exchange(texture->preloads_, true)) Load(texture);
}

Promise<> Texture::Load(std::shared_ptr<const Texture> texture) {
    if (!texture->decoder_) co_return;
    co_await Workers::Run([decoder = texture->decoder_] { decoder->Decode(); });
    if (Gpu::Exists()) texture->OnGpu();
}

void Texture::Update(int x, int y, const Picture& part) {
    if (x < 0 || y < 0 || x + part.width > width_ || y + part.height > height_) {
        throw std::out_of_range("the changed area is outside of the texture");
    }
    if (Gpu::Exists()) OnGpu().Update(x, y, Premultiplied(part));
}

void Texture::SetMipLimit(int limit) {
    if (Gpu::Exists()) Gpu::Instance().mipLimit = limit;
}

GpuTexture& Texture::OnGpu() const {
    if (!gpu_) {
        if (decoder_) {
            decoder_->Decode();
            const bool isHalved = Gpu::Instance().mipLimit > 0 && !decoder_->halfSize.pixels.empty();
            gpu_ = isHalved ? std::make_unique<GpuTexture>(decoder_->halfSize)
                            : std::make_unique<GpuTexture>(decoder_->picture, decoder_->halfSize);
            decoder_.reset();
        } else {
            gpu_ = std::make_unique<GpuTexture>(Picture(1, 1));  // it was created before there was a window
        }
    }
    return *gpu_;
}

void ReadText(std::string_view text, std::shared_ptr<const Texture>& texture) {
    texture = Assets::Require<Texture>(text);
}

}  // namespace Engine
