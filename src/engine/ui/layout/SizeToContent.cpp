#include "engine/ui/layout/SizeToContent.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

ENGINE_COMPONENT(SizeToContent);

void SizeToContent::Set(SceneObject& object, bool width, bool height) {
    auto* fitting = object.Get<SizeToContent>();
    if (!fitting && !width && !height) return;
    if (!fitting) fitting = &object.Add<SizeToContent>();
    fitting->width_ = width;
    fitting->height_ = height;
    Layout::Invalidate(object);
}

// Updates when the size changes, because the height of a text depends on its width.
void SizeToContent::OnEnable() { Layout::WatchSize(Object()); }
void SizeToContent::OnDisable() { Layout::EndWatchSize(Object()); }

void SizeToContent::Fields(FieldReader& f) { f("width", width_)("height", height_); }

}  // namespace Engine
