#include "ui/Backdrop.h"

#include <algorithm>

#include "engine/draw/gpu/Texture.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn {

using namespace Engine;

ENGINE_COMPONENT(Backdrop);

void Backdrop::OnCreate() { Object().Require<Image>().SetSprite(Sprite(Assets::Require<Texture>(picture_))); }

// The screen can change its shape, for example when a phone is unfolded.
void Backdrop::Cover() {
    if (!Object().Parent()) return;
    const Vec2 scales = Object().Parent()->GetRectTransform().Size() / Object().GetRectTransform().Size();
    Object().SetLocalScale(Vec3(std::max(scales.x, scales.y)));
}

void Backdrop::Fields(FieldReader& f) { f("picture", picture_); }

}  // namespace Qarn
