#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Vectors.h"
#include "engine/scene/Component.h"
#include "ui/rewards/RewardLook.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Qarn {

namespace UI {
class RedBadge;
}
class CardView;
class ResourceItemView;

// What a tap on an item opens. CARD_NEEDS_POPUP also marks materials that a card lacks.
ENGINE_ENUM(ResourceItemInteractionType, std::int32_t, NONE, DETAILED_POPUP, TOOL_TIP, CARD_NEEDS_POPUP)

struct ResourceItemDrawOptions {
    std::optional<Engine::Vec2> targetSize = {};  // that of the template by default
    bool isShowAmount = false;
    bool forceAmount = false;     // also for those that usually don't show theirs, such as a single chest
    bool enableRedBadge = false;  // marks a material that a card lacks
    ResourceItemInteractionType interactionType = ResourceItemInteractionType::NONE;
    // Called before anything is opened.
    Engine::Delegate<void(ResourceItemView&)> customInteraction = {};
    std::string extraFieldRawMessage = {};  // added to the tooltip
};

// Component of ui/ResourceItem, which shows something that a player owns, pays or gets: a reward, a price, a material.
// It can be reused for another one.
class ResourceItemView final : public Engine::Component {
public:
    void Init(const RewardItem& item, ResourceItemDrawOptions options = {});
    // Shows something that isn't a reward, such as a subscription.
    void Init(RewardLook look, std::int32_t amount, ResourceItemDrawOptions options);

    const RewardItem& Item() const { return item_; }
    // Null if the item isn't a card.
    CardView* GetCardView() const { return cardView_.Get(); }

    void OpenDetailedPopup();
    void OpenTooltip();

    void OnCreate() override;
    void OnDestroy() override { RemoveCard(); }
    void Fields(Engine::FieldReader& f) override;

private:
    void Draw(std::int32_t amount);
    void DrawCard();
    void RemoveCard();
    bool IsNeeded() const;
    void HandleTap();

    RewardItem item_;
    RewardLook look_;
    ResourceItemDrawOptions options_;
    std::optional<Engine::Vec2> ownSize_;  // that of the template
    Engine::Ref<CardView> cardView_;
    Engine::Ref<Engine::Image> picture_, frame_;
    Engine::Ref<Engine::Label> amountText_;
    Engine::Ref<UI::RedBadge> redBadge_;
};

// Adds an item to a list.
ResourceItemView& AddItem(Engine::SceneObject& list, const RewardItem& item, ResourceItemDrawOptions options = {});

}  // namespace Qarn
