#include "engine/draw/gpu/Texture.h"

#include <stdexcept>

#include "engine/async/Workers.h"
#include "engine/draw/gpu/Gpu.h"
#include "engine/files/Assets.h"
#include "engine/files/Log.h"

namespace Engine {

namespace {

// As the graphics chip wants it.
Picture MultipliedByAlpha(Picture picture) {
    for (Color32& pixel : picture.pixels) {
        if (pixel.a != 255) pixel = pixel * Color32{pixel.a, pixel.a, pixel.a, 255};
    }
    return picture;
}

}  // namespace

Texture::Texture(int width, int height, const Options& options) : width_(width), height_(height), options_(options) {}

Texture::~Texture() = default;

std::shared_ptr<Texture> Texture::Create(const Picture& picture, const Options& options) {
    const std::shared_ptr<Texture> texture(new Texture(picture.width, picture.height, options));
    if (Gpu::Exists()) texture->gpu_ = std::make_unique<GpuTexture>(MultipliedByAlpha(picture), GpuTexture::Sizes::One);
    return texture;
}

std::shared_ptr<Texture> Texture::OfFile(std::string file, int width, int height) {
    const std::shared_ptr<Texture> texture(new Texture(width, height, {}));
    texture->file_ = std::move(file);
    return texture;
}

std::shared_ptr<Texture> Texture::Find(std::string_view path) { return Assets::Get<Texture>(std::string(path)); }

std::shared_ptr<Texture> Texture::ReadAsset(const std::string& path) {
    std::string file = path + ".png";
    const auto png = Assets::File(file);
    const auto size = png ? Picture::SizeOfPng(*png) : std::nullopt;
    return size ? OfFile(std::move(file), size->first, size->second) : nullptr;
}

Promise<> Texture::Load(std::shared_ptr<const Texture> texture) {
    if (!Gpu::Exists() || texture->gpu_) co_return;
    const Picture picture = co_await LoadFile(texture->file_);
    if (Gpu::Exists() && !texture->gpu_)
        texture->gpu_ = std::make_unique<GpuTexture>(picture, GpuTexture::Sizes::WithHalf);
}

void Texture::Change(int x, int y, const Picture& part) {
    if (x < 0 || y < 0 || x + part.width > width_ || y + part.height > height_) {
        throw std::out_of_range("a texture was changed beyond its edge");
    }
    if (Gpu::Exists()) OnGpu().Change(x, y, MultipliedByAlpha(part));
}

GpuTexture& Texture::OnGpu() const {
    if (!gpu_) gpu_ = std::make_unique<GpuTexture>(ReadFile(file_), GpuTexture::Sizes::WithHalf);
    return *gpu_;
}

// A file that is missing or damaged is logged, and looks like nothing.
Picture Texture::ReadFile(const std::string& file) {
    const auto png = Assets::File(file);
    auto picture = png ? Picture::FromPng(*png) : std::nullopt;
    if (picture) return MultipliedByAlpha(std::move(*picture));
    Log::Error("can't read the picture '" + file + "'");
    return Picture(1, 1);
}

Promise<Picture> Texture::LoadFile(std::string file) {
    return Workers::Run([file = std::move(file)] { return ReadFile(file); });
}

void ReadText(std::string_view text, std::shared_ptr<const Texture>& texture) {
    texture = Texture::Find(text);
    if (!texture) throw std::invalid_argument("there is no picture '" + std::string(text) + ".png'");
}

}  // namespace Engine
