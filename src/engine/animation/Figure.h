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

// A figure that moves, as FigureRenderer shows it in the world and FigureGraphic in the UI.
class Figure : private Waiter {
public:
    const std::shared_ptr<const SkeletonData>& Data() const { return data_; }
    void SetData(std::shared_ptr<const SkeletonData> data);

    AnimationState& State() { return state_; }
    const AnimationState& State() const { return state_; }
    // Of all that it plays, on top of the state's own.
    float TimeScale() const { return timeScale_; }
    void SetTimeScale(float scale) { timeScale_ = Time::LimitSpeed(scale); }
    // False, and all stays as it is, if there is no such animation.
    bool Play(std::string_view animation, bool loops = true);
    void Update(float seconds) { state_.Advance(seconds * timeScale_); }

    // Puts drawings of a character map in place of what it wears. The last one that names a drawing wins.
    void ApplySkin(const ScmlCharacterMap& map) { skins_.Apply(data_->Project(), map); }
    bool ApplySkin(std::string_view map);
    void ClearSkins() { skins_.Clear(); }

    // -1 mirrors it.
    const Vec2& Scale() const { return scale_; }
    void SetScale(const Vec2& scale) { scale_ = scale; }

    // How drawings of one of the data's pages are drawn; none for the component's own material.
    void SetPageMaterial(int page, std::shared_ptr<Material> material);

    // Its pose at this moment.
    const ScmlPose& Pose();

protected:
    // What the template says of it.
    void ReadFields(FieldReader& f);
    // Begins with that, unless it has been told to play something else while its object was hidden.
    void Prepare();

    void Start();
    void Stop() { Leave(); }
    // The project's pixels become so many units of the place.
    void Draw(Painter& painter, const Mat4& transform, float unitsPerPixel, const Color& color,
              const Material* material);

private:
    void Wake() override;

    std::shared_ptr<const SkeletonData> data_;
    std::string animation_;
    std::vector<std::string> skinNames_;
    float timeScale_ = 1;
    Vec2 scale_{1, 1};

    AnimationState state_;
    ScmlSkins skins_;
    std::vector<std::shared_ptr<Material>> materials_;  // empty if no page has its own
    ScmlPose pose_;
};

}  // namespace Engine
