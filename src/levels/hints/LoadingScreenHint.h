#pragma once

#include <memory>
#include <string>

#include "engine/base/OrderedMap.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"
#include "framework/presentation/SpriteProvider.h"

namespace Engine {
class Image;
}

namespace Qarn {

class LocRichText;
struct Hint;

// Component of the loading screen that shows a hint which the player has seen before and which isn't obsolete yet.
class LoadingScreenHint final : public Engine::Component {
public:
    // Shows a random hint, or none if the player hasn't seen any.
    void Init(const Engine::OrderedSet<std::string>& knownHintIds, int campaignStars, bool showLoadingText);
    void InitWithHint(const Hint* hint, bool showLoadingText);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Sprite GetAttributeSprite(const std::string& name, const std::string& hintId) const;

    std::shared_ptr<const Brimwick::SpriteProvider> attributeSpriteSheet_;
    Engine::Sprite crystalsSprite_;
    Engine::Ref<Engine::SceneObject> hintBox_;
    Engine::Ref<Engine::SceneObject> loadingText_;
    Engine::Ref<Engine::SceneObject> iconParent_;
    Engine::Ref<Engine::Image> iconImage_;
    Engine::Ref<LocRichText> hintsText_;
};

}  // namespace Qarn
