#include "engine/text/GlyphAtlas.h"

#include <algorithm>
#include <functional>

#include "engine/Time.h"
#include "engine/draw/gpu/Material.h"
#include "engine/draw/gpu/RenderTarget.h"
#include "engine/text/DistanceField.h"
#include "engine/text/FontFile.h"

namespace Engine {

namespace {

constexpr int Margin = 8;  // in pixels: enough for outlines and smooth edges

Picture PictureOf(const DistanceField& field) {
    Picture picture(field.width, field.height);
    std::transform(field.values.begin(), field.values.end(), picture.pixels.begin(),
                   [](std::uint8_t value) { return Color32{value, value, value, 255}; });
    return picture;
}

// Adds an empty edge that isn't drawn, so that the texture's neighbours don't shine through.
Picture WithEdge(const FontFile::Drawing& drawing) {
    Picture picture(drawing.width + 2, drawing.height + 2);
    for (int y = 0; y < drawing.height; ++y) {
        std::copy_n(drawing.colors.begin() + y * drawing.width, drawing.width, &picture.At(1, y + 1));
    }
    return picture;
}

}  // namespace

// A texture that is filled row by row.
class GlyphAtlas::Page {
public:
    // A render target is cleared on the GPU, which is faster than uploading an empty picture.
    explicit Page(int size) : texture_(RenderTarget::Take(size, size)) {}

    const Texture& GetTexture() const { return *texture_; }

    // Position of the added picture, or none if the page is full.
    std::optional<IVec2> Add(const Picture& picture) {
        if (next_.x + picture.width >= texture_->Width()) {
            next_ = {RowStart, next_.y + rowHeight_};
            rowHeight_ = 0;
        }
        if (next_.y + picture.height > texture_->Height()) return std::nullopt;
        const IVec2 position = next_;
        texture_->Update(position.x, position.y, picture);
        next_.x += picture.width;
        rowHeight_ = std::max(rowHeight_, picture.height);
        return position;
    }

private:
    static constexpr int RowStart = 1;  // labels add integers to u, so no glyph may touch 0 or 1

    std::shared_ptr<Texture> texture_;
    IVec2 next_{RowStart, 0};
    int rowHeight_ = 0;
};

std::size_t GlyphAtlas::HashOfKey::operator()(const Key& key) const {
    return std::hash<const void*>()(key.first) * 31 + key.second;
}

GlyphAtlas::GlyphAtlas() = default;
GlyphAtlas::~GlyphAtlas() = default;

GlyphAtlas::Entry GlyphAtlas::Draw(const FontFile& file, std::uint32_t glyph) {
    const FontFile::Drawing drawing = file.Draw(glyph);
    const bool isPicture = !drawing.colors.empty();
    if (!isPicture && drawing.coverage.empty()) return {};
    const Picture picture = isPicture
                                ? WithEdge(drawing)
                                : PictureOf(DistanceField::Of(drawing.coverage, drawing.width, drawing.height, Margin));
    auto position = pages_.empty() ? std::nullopt : pages_.back().Add(picture);
    if (!position) {
        // One small page is enough for most languages. Chinese needs more.
        pages_.emplace_back(pages_.empty() ? 1024 : 2048);
        position = pages_.back().Add(picture).value();
    }
    const Texture& page = pages_.back().GetTexture();
    const Vec2 pageSize(page.Width(), page.Height());
    const Vec2 edge(isPicture ? 1 : 0), start = Vec2(*position) + edge;
    const Vec2 size = Vec2(picture.width, picture.height) - 2.0f * edge;
    const Vec2 corner = Vec2(drawing.left, drawing.bottom) - static_cast<float>(isPicture ? 0 : Margin);
    return {.page = &page,
            .area = {corner / drawing.pixelsPerEm, (corner + size) / drawing.pixelsPerEm},
            .uv = {start / pageSize, (start + size) / pageSize},
            .isPicture = isPicture};
}

const GlyphAtlas::Entry* GlyphAtlas::Get(const FontFile& file, std::uint32_t glyph) {
    constexpr std::size_t FirstGlyphs = 200;  // enough for all texts of the first screen, which has just been loaded
    constexpr int MaxPerFrame = 40;
    if (const auto found = entries_.find({&file, glyph}); found != entries_.end()) return &found->second;
    if (std::exchange(frame_, Time::Frame()) != Time::Frame()) addedInFrame_ = 0;
    if (++addedInFrame_ > MaxPerFrame && entries_.size() >= FirstGlyphs) return nullptr;
    return &entries_.emplace(Key(&file, glyph), Draw(file, glyph)).first->second;
}

const std::shared_ptr<Material>& GlyphAtlas::GetMaterial() {
    if (!material_) material_ = Material::Create("text");
    return material_;
}

}  // namespace Engine
