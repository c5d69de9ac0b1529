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

// Tells the player something useful while the game loads: a hint that they have met before and haven't outgrown.
class LoadingScreenHint final : public Engine::Component {
public:
    // Another hint each time; none for a player who has met none.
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
