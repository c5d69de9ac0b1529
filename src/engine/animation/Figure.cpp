/*
 * Plays animations and draws their sprites as textured quads. Start registers the figure with the
 * app's waiters, and Wake then moves the animation and the flash forward in each step of the
 * frame. Draw samples the pose for the time reached and DrawParts turns it into quads, so drawing
 * moves no time. SetData must come before skins, page materials and Play, because it clears what
 * they set.
 */
#include "engine/animation/Figure.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "engine/async/FrameWaiters.h"
#include "engine/base/Errors.h"
#include "engine/base/Names.h"
#include "engine/draw/FadeLayer.h"
#include "engine/draw/gpu/Material.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

namespace {

// The material shows for the first 0.08 s, but flash_ stays set until 0.25 s have passed. Calls of
// Flash in between do nothing, which limits it to about four flashes a second.
constexpr float FlashDuration = 0.08f, MinFlashInterval = 0.25f;  // in seconds

// Throws if the name is unknown, with the known names for the message, while Play only returns
// false.
template <class T>
const T& RequireNamed(const std::vector<T>& all, std::string_view kind, std::string_view name) {
    const auto found = std::ranges::find(all, name, &T::name);
    if (found != all.end()) return *found;
    std::vector<std::string_view> names;
    for (const T& one : all) names.push_back(one.name);
    throw std::invalid_argument(UnknownNameMessage(kind, name, names));
}

void SetCorners(Vertex* corners, const ScmlSprite& sprite, const ScmlFile& file, const SkeletonData::Drawing& drawing,
                const Mat3x2& basis, Color32 color) {
    const float angle = glm::radians(sprite.transform.angle), cos = std::cos(angle), sin = std::sin(angle);
    const Vec2 right = Vec2(cos, sin) * sprite.transform.scale.x, up = Vec2(-sin, cos) * sprite.transform.scale.y;
    const Mat3x2 own(basis[0] * right.x + basis[1] * right.y, basis[0] * up.x + basis[1] * up.y,
                     basis * Vec3(sprite.transform.position, 1));
    // The pivot is a fraction of the whole file's size. For a width of 100 and a pivot of 0.5, a
    // shown part from 10 to 90 reaches from -40 to 40 around the sprite's position.
    const Vec2 pivot = sprite.pivot * file.size;
    SetQuad(corners, own, {drawing.shown.min - pivot, drawing.shown.max - pivot},
            {drawing.sprite->uvMin, drawing.sprite->uvMax}, color);
}

}  // namespace

void Figure::SetData(std::shared_ptr<const SkeletonData> data) {
    data_ = std::move(data);
    // The state holds plain pointers to animations of the old data, so it can't outlive them.
    // Materials are indexed by the old pages.
    state_.Clear();
    skins_.Clear();
    materials_.clear();
    pose_ = {};
}

bool Figure::Play(std::string_view name, bool loops) {
    const ScmlAnimation* animation = data_ ? data_->Entity().FindAnimation(name) : nullptr;
    if (animation) state_.Set(*animation, loops);
    return animation != nullptr;
}

void Figure::Update(float seconds) {
    state_.Advance(seconds * timeScale_);
    // The flash ignores timeScale_, so a slowed figure doesn't stay red for longer.
    if (flash_ && (flashTime_ += seconds) >= MinFlashInterval) flash_ = nullptr;
}

void Figure::Flash() {
    if (flash_) return;
    flash_ = Assets::Find<Material>("flash");
    flashTime_ = 0;
}

void Figure::SetPageMaterial(int page, std::shared_ptr<Material> material) {
    // The first call makes room for all pages, with null for those without a material of their
    // own. An invalid page makes at() throw.
    materials_.resize(data_->Pages().size());
    materials_.at(page) = std::move(material);
}

const ScmlPose& Figure::Pose() {
    // If nothing plays, the last sampled pose stays.
    if (const auto* entry = state_.Current()) {
        pose_.Sample(data_->Project(), *entry->animation, std::min(state_.Time(), entry->animation->length),
                     skins_.Shown());
    }
    return pose_;
}

void Figure::Draw(Painter& painter, const Mat4& transform, float unitsPerPixel, const Color& color,
                  const Material* material) {
    const Vec2 size = scale_ * unitsPerPixel;
    const Mat3x2 basis(Vec2(transform[0]) * size.x, Vec2(transform[1]) * size.y,
                       Vec2(transform[3]));  // maps the project's pixels to the screen
    Pose();
    // The colour's alpha is applied here to the figure as a whole; in DrawParts it would count
    // twice.
    FadeLayer::Draw(painter, color.a, [&](Painter& parts) { DrawParts(parts, basis, color, material); });
}

// Ignores the colour's alpha.
void Figure::DrawParts(Painter& painter, const Mat3x2& basis, const Color& color, const Material* material) {
    const auto& sprites = pose_.sprites;
    Color32 shown = ToColor32(color);
    // Joins only neighbouring sprites of the same page, because later sprites must cover earlier
    // ones. Pages 0, 0, 1, 0 give three batches of 2, 1 and 1.
    for (std::size_t first = 0, count; first < sprites.size(); first += count) {
        const int page = data_->DrawingOf(sprites[first].file).page;
        const auto end = std::find_if(sprites.begin() + first, sprites.end(), [&](const ScmlSprite& sprite) {
            return data_->DrawingOf(sprite.file).page != page;
        });
        count = end - sprites.begin() - first;
        // These sprites have no page to draw from; count is set already, so the loop moves past
        // them.
        if (page < 0) continue;
        const Material* own = materials_.empty() ? nullptr : materials_[page].get();
        // The flash comes before the page's material, and that before the component's.
        if (flash_ && flashTime_ < FlashDuration) own = flash_.get();
        Vertex* corners = painter.Quads(static_cast<int>(count), data_->Pages()[page].get(), own ? own : material);
        for (std::size_t i = first; i < first + count; ++i, corners += 4) {
            const float alpha = std::clamp(sprites[i].transform.alpha, 0.0f, 1.0f);
            // Rounds to the nearest value: 0.5 becomes 128.
            shown.a = static_cast<std::uint8_t>(alpha * 255 + 0.5f);
            SetCorners(corners, sprites[i], data_->Project().files[sprites[i].file], data_->DrawingOf(sprites[i].file),
                       basis, shown);
        }
    }
}

void Figure::ReadFields(FieldReader& f) {
    f("data", data_)("animation", animation_)("skins", skinNames_)("timeScale", timeScale_)("scale", scale_);
}

void Figure::Prepare() {
    if (!data_) return;
    for (const std::string& map : skinNames_)
        ApplySkin(RequireNamed(data_->Entity().characterMaps, "character map", map));
    // An animation that plays already is kept; the template's one loops.
    if (!animation_.empty() && !state_.Current())
        state_.Set(RequireNamed(data_->Entity().animations, "animation", animation_), true);
}

void Figure::Start(const SceneObject& object) {
    state_.SetRealTime(object.FollowsRealTime());
    FrameWaiters::Instance().figures.Add(*this);
}

// WaiterList removes what it wakes, so the figure adds itself again for the next frame.
void Figure::Wake() {
    // Added before the update, so that an event handler which stops the figure can take it off the
    // list again.
    FrameWaiters::Instance().figures.Add(*this);
    CatchAndReport([this] { Update(state_.FollowsRealTime() ? Time::RealDelta() : Time::Delta()); });
}

}  // namespace Engine
