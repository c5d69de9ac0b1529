/*
 * Chooses the day or night picture when the object is enabled and switches its "Day" and "Night"
 * parts to match. The scale that covers the parent is set then and again on each update.
 */
#include "ui/Backdrop.h"

#include <algorithm>

#include "engine/base/DateTime.h"
#include "engine/draw/gpu/Texture.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn {

using namespace Engine;

ENGINE_COMPONENT(Backdrop);

// Night falls for the heroes when it does for most players.
static bool IsNight() {
    const TimeSpan time = DateTime::Now().TimeOfDay();
    // Joined by "or" because the night crosses midnight: 20:00 and 5:59 are night, 6:00 is day.
    return time < TimeSpan::FromHours(6) || time >= TimeSpan::FromHours(20);
}

std::shared_ptr<const Texture> Backdrop::Picture() const {
    return Assets::Require<Texture>(!nightPicture_.empty() && IsNight() ? nightPicture_ : picture_);
}

void Backdrop::OnEnable() {
    // A place without a night picture counts as day at all hours, so its "Night" part stays
    // hidden.
    const bool isNight = !nightPicture_.empty() && IsNight();
    Object().Require<Image>().SetSprite(Sprite(Picture()));
    if (SceneObject* part = Object().FindPart("Day")) part->SetActive(!isNight);
    if (SceneObject* part = Object().FindPart("Night")) part->SetActive(isNight);
    Cover();
}

// The screen can change its shape, for example when a phone is unfolded.
void Backdrop::Cover() {
    if (!Object().Parent()) return;
    const Vec2 scales = Object().Parent()->GetRectTransform().Size() / Object().GetRectTransform().Size();
    // The larger ratio leaves no gap: a 1000 x 1000 object in a 2000 x 1000 parent is scaled by 2
    // and overlaps in height.
    Object().SetLocalScale(Vec3(std::max(scales.x, scales.y)));
}

void Backdrop::Fields(FieldReader& f) { f("picture", picture_)("nightPicture", nightPicture_); }

}  // namespace Qarn
