#include "screens/worldmap/WorldMapLocationHolder.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "framework/extensions/EngineExtensions.h"

namespace Qarn {

ENGINE_COMPONENT(WorldMapLocationHolder);

void WorldMapLocationHolder::DestroyElementsImmediate() {
    BaseLevelLocationHolder::DestroyElementsImmediate();
    Brimwick::Extensions::DestroyChildrenImmediate(MapNodesParent());
    Brimwick::Extensions::DestroyChildrenImmediate(MapEdgesParent());
}

void WorldMapLocationHolder::ShowNodes(bool areShown) {
    if (areShown == areNodesShown_) return;
    areNodesShown_ = areShown;
    const auto fade = [&](Engine::Tween& tween, const Engine::SceneObject& parent) {
        tween.Kill();
        tween = Engine::Tween::To(parent.Require<Engine::CanvasGroup>(), &Engine::CanvasGroup::Alpha,
                                  &Engine::CanvasGroup::SetAlpha, areShown ? 1.0f : 0.0f, FADE_DURATION);
    };
    fade(nodesFade_, MapNodesParent());
    fade(edgesFade_, MapEdgesParent());
}

}  // namespace Qarn
