/*
 * Extends a text message with a large view of the item, placed ahead of the title and text of its
 * look.
 */
#include "ui/rewards/ItemViewDetailPopup.h"

#include "engine/templates/Template.h"
#include "ui/PopupManager.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

ENGINE_COMPONENT(ItemViewDetailPopup);

void ItemViewDetailPopup::Init(const RewardItem& item, const RewardLook& look) {
    constexpr Engine::Vec2 LargeSize{260, 260};
    SetDetails(UI::TextMessageConfig{{look.titleKey}, {look.textKey}});
    Engine::SceneObject& object = Instantiate(Engine::Template::Require("ui/ResourceItem"), &Part("Says"));
    object.SetSiblingIndex(0);
    auto& view = object.Require<ResourceItemView>();
    const ResourceItemDrawOptions options{.targetSize = LargeSize};
    // A card is passed as an item, because only that way its face is drawn. Anything else uses the
    // given look, which keeps what the caller has changed in it.
    item.type == RewardItemType::CARD ? view.Init(item, options) : view.Init(look, item.count, options);
}

ItemViewDetailPopup& OpenItemViewDetailPopup(const RewardItem& item, const RewardLook& look) {
    return UI::OpenPopup<ItemViewDetailPopup>(item, look);
}

}  // namespace Qarn
