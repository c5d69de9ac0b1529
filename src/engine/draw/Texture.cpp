/*
 * Makes textures from pictures in memory or from PNG assets. A picture goes to the GPU at once if
 * there is one, while for a file only the size is read, and its pixels follow when OnGpu is first
 * called. Textures found by path are shared through a list that doesn't own them.
 */
#include "engine/draw/Texture.h"

#include <map>
#include <stdexcept>

#include "engine/draw/Gpu.h"
#include "engine/files/Assets.h"
#include "engine/files/Log.h"

namespace Engine {

namespace {

std::shared_ptr<Texture> FindFile(const std::string& file) {
    const auto png = Assets::File(file);
    // Reads only the size, not the pixels. A file whose size can't be read counts as missing.
    const auto size = png ? Picture::SizeOfPng(*png) : std::nullopt;
    return size ? Texture::OfFile(file, size->first, size->second) : nullptr;
}

}  // namespace

Texture::Texture(int width, int height, const Options& options) : width_(width), height_(height), options_(options) {}

Texture::~Texture() = default;

std::shared_ptr<Texture> Texture::Create(const Picture& picture, const Options& options) {
    const std::shared_ptr<Texture> texture(new Texture(picture.width, picture.height, options));
    if (Gpu::Exists()) texture->gpu_ = std::make_unique<GpuTexture>(picture);
    return texture;
}

std::shared_ptr<Texture> Texture::OfFile(std::string file, int width, int height) {
    const std::shared_ptr<Texture> texture(new Texture(width, height, {}));
    texture->file_ = std::move(file);
    return texture;
}

std::shared_ptr<Texture> Texture::Find(std::string_view path) {
    // Weak pointers, so that a texture goes with its last user. The next call then looks for the
    // file again and replaces the entry. Failures aren't kept.
    static std::map<std::string, std::weak_ptr<Texture>, std::less<>> known;
    const auto found = known.find(path);
    if (auto texture = found != known.end() ? found->second.lock() : nullptr) return texture;
    const auto texture = FindFile(std::string(path) + ".png");
    if (texture) known.insert_or_assign(std::string(path), texture);
    return texture;
}

void Texture::Change(int x, int y, const Picture& part) {
    // A part may end exactly at the edge: in a width of 64, one of 16 can start at 48, but not at
    // 49.
    if (x < 0 || y < 0 || x + part.width > width_ || y + part.height > height_) {
        throw std::out_of_range("a texture was changed beyond its edge");
    }
    if (Gpu::Exists()) OnGpu().Change(x, y, part);
}

GpuTexture& Texture::OnGpu() const {
    if (!gpu_) gpu_ = std::make_unique<GpuTexture>(ReadFile());
    return *gpu_;
}

// A file that is missing or damaged is logged, and looks like nothing.
Picture Texture::ReadFile() const {
    const auto png = Assets::File(file_);
    auto picture = png ? Picture::FromPng(*png) : std::nullopt;
    if (picture) return std::move(*picture);
    Log::Error("can't read the picture '" + file_ + "'");
    return Picture(1, 1);
}

void ReadText(std::string_view text, std::shared_ptr<const Texture>& texture) {
    // Assigned before the check, so the caller's texture is null after the exception.
    texture = Texture::Find(text);
    if (!texture) throw std::invalid_argument("there is no picture '" + std::string(text) + ".png'");
}

}  // namespace Engine
