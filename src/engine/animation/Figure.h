#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Time.h"
#include "engine/animation/AnimationState.h"
#include "engine/animation/ScmlPose.h"
#include "engine/animation/SkeletonData.h"
#include "engine/async/Waiter.h"
#include "engine/draw/Painter.h"

namespace Engine {

class FieldReader;
class SceneObject;

// An animated figure made of sprites on bones. FigureRenderer shows it in the world, FigureGraphic in the UI.
class Figure : private Waiter {
public:
    const std::shared_ptr<const SkeletonData>& Data() const { return data_; }
    void SetData(std::shared_ptr<const SkeletonData> data);

    AnimationState& State() { return state_; }
    const AnimationState& State() const { return state_; }
    // Speed of the figure, multiplied with the state's own.
    float TimeScale() const { return timeScale_; }
    void SetTimeScale(float scale) { timeScale_ = Time::ClampSpeed(scale); }
    // Returns false and changes nothing if there is no such animation.
    bool Play(std::string_view animation, bool loops = true);
    void Update(float seconds);

    // Shows the figure reddened for a moment, because it was hit. Under constant fire it flashes only a few times a
    // second.
    void Flash();

    // Replaces sprites of the figure by those of a character map. Later maps override earlier ones.
    void ApplySkin(const ScmlCharacterMap& map) { skins_.Apply(data_->Project(), map); }

    // Negative values mirror the figure.
    const Vec2& Scale() const { return scale_; }
    void SetScale(const Vec2& scale) { scale_ = scale; }

    // Material for the sprites on one of the data's pages; null for the component's own material.
    void SetPageMaterial(int page, std::shared_ptr<Material> material);

    // The pose at the current time.
    const ScmlPose& Pose();

protected:
    // Declares the figure's fields for templates.
    void ReadFields(FieldReader& f);
    // Applies the skins and starts the animation that the template names, unless Play was called before.
    void Prepare();

    void Start(const SceneObject& object);
    void Stop() { Unlink(); }
    // `unitsPerPixel` is the size of one of the project's pixels in units of `transform`.
    void Draw(Painter& painter, const Mat4& transform, float unitsPerPixel, const Color& color,
              const Material* material);

private:
    void DrawParts(Painter& painter, const Mat3x2& basis, const Color& color, const Material* material);
    void Wake() override;

    std::shared_ptr<const SkeletonData> data_;
    std::string animation_;  // set by the template
    std::vector<std::string> skinNames_;
    float timeScale_ = 1;
    Vec2 scale_{1, 1};

    AnimationState state_;
    ScmlSkins skins_;
    std::vector<std::shared_ptr<Material>> materials_;  // empty if no page has its own
    ScmlPose pose_;

    std::shared_ptr<Material> flash_;  // null if it hasn't flashed recently
    float flashTime_ = 0;              // in seconds since the flash began
};

}  // namespace Engine
