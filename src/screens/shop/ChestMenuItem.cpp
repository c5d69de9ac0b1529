#include "screens/shop/ChestMenuItem.h"

#include <fmt/format.h>

#include <string>

#include "audio/AudioManager.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/shop/ChestLook.h"
#include "shell/GameManager.h"
#include "ui/kit/RedBadge.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Brimwick::Extensions::RequireBelow;
using Engine::Image, Engine::Label, Engine::Sprite;

ENGINE_COMPONENT(ChestMenuItem);

void ChestMenuItem::Init(const GameConfigs::LibChest& chest) {
    chest_ = &chest;
    const ChestLook& look = LookOfChest(chest.id);
    Object().Require<Image>().SetSprite(Sprite::Find(fmt::format("ui/menu_box_{}", look.box)));
    RequireBelow(Object(), "Glow").Require<Image>().SetColor(look.halo);
    RequireBelow(Object(), "Title").Require<Label>().SetKey({chest.titleKey});
    ShowChest(RequireBelow(Object(), "Chest").Require<Engine::FigureGraphic>(), chest.id);
    for (const RewardItem& reward : chest.featured) {
        Engine::SceneObject& item =
            Instantiate(Engine::Template::Require("ui/ResourceItem"), &RequireBelow(Object(), "Featured"));
        const bool isCard = reward.type == RewardItemType::CARD;
        item.Require<ResourceItemView>().Init(reward, {.targetSize = Engine::Vec2(isCard ? 84 : 112, 112)});
    }
    Object().Require<Engine::TapGesture>().Tapped.Add(this, [this](Engine::Gesture&) { ItemClicked(*this); });
    RequireBelow(Object(), "Buy").Require<Engine::Button>().Clicked.Add(this, &ChestMenuItem::HandleButton);
    Draw();
}

void ChestMenuItem::Draw() {
    ChestsSaveData& chests = GameManager::PlayerSave()->GetChestsSaveData();
    const std::int32_t count = chests.GetChestCount(chest_->id);
    RequireBelow(Object(), "Badge").Require<UI::RedBadge>().Draw(count);

    const Engine::SceneObject& button = RequireBelow(Object(), "Buy");
    auto& text = RequireBelow(button, "Text").Require<Label>();
    const auto show = [&](const char* color, const char* icon) {
        button.Require<Image>().SetSprite(Sprite::Find(fmt::format("ui/menu_button_{}", color)));
        RequireBelow(button, "Icon").SetActive(icon != nullptr);
        if (icon) RequireBelow(button, "Icon").Require<Image>().SetSprite(Sprite::Find(icon));
    };
    if (count > 0) {
        show("green", nullptr);
        text.SetKey({"UI_CHEST_OPEN"});
    } else if (chest_->gemCost > 0) {
        show("green", "ui/resource_ingame_crystals");
        text.SetText(fmt::to_string(chest_->gemCost));
    } else if (chests.GetChestResetTime(chest_->id) && chests.IsCooldowning(chest_->id)) {
        show("grey", "ui/clock");
        text.SetMarkup(FormatUtils::FormatTimeSpan(chests.GetCooldownLeft(chest_->id)).text);
    } else if (chest_->generator && chest_->generator->type == ChestGeneratorType::STARS) {
        show("grey", "ui/star");
        text.SetText(chest_->generator->ProgressTextString());
    } else if (chest_->generator && chest_->generator->type == ChestGeneratorType::MATERIAL) {
        show("grey", "ui/bag");
        text.SetText(fmt::format("{} / {}", GameManager::PlayerSave()->GetMaterial(chest_->generator->materialId),
                                 chest_->generator->count));
    } else {
        show("grey", "ui/lock");
        text.SetText("");
    }
}

void ChestMenuItem::HandleButton() {
    if (GameManager::PlayerSave()->GetChestsSaveData().AnyChest(chest_->id)) {
        ItemUnlockButtonClicked(*this);
    } else if (chest_->gemCost > 0) {
        ItemBuyFromCoverButtonClicked(*this);
    } else {
        GameManager::Instance()->AudioManager()->PlaySfx(SFX::BUZZ);
    }
}

}  // namespace Qarn
