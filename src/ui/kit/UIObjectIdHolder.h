#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Qarn {

// Component that gives an object of the UI a name by which the tutorial finds it, wherever it is: "CardCommonArcher".
class UIObjectIdHolder final : public Engine::Component {
public:
    // Returns the object that has the name now, or null. If several have it, it is the one that got it first.
    static UIObjectIdHolder* Find(const std::string& id);
    // The same, but the player has to see it: nothing else would take a touch on it.
    static UIObjectIdHolder* FindVisible(const std::string& id);

    const std::string& Id() const { return id_; }

    void OnEnable() override;
    void OnDisable() override;
    void Fields(Engine::FieldReader& f) override;

private:
    friend struct UIObjectIdUtils;
    std::string id_;
};

// The names that code gives to objects when the tutorial asks for them. Others are in templates.
struct UIObjectIdUtils {
    static constexpr const char* BATTLECARD_COMMON_ARCHER = "CardCommonArcher";
    static constexpr const char* BATTLECARD_COMMON_PIRATE = "CardCommonPirate";
    static constexpr const char* BATTLECARD_COMMON_BEARTRAP = "CardCommonBeartrap";
    static constexpr const char* BATTLECARD_COMMON_ILLUMINATOR = "CardCommonIlluminator";
    static constexpr const char* BATTLECARD_COMMON_TEMPLAR = "CardCommonTemplar";
    static constexpr const char* BATTLECARD_COMMON_METEOR = "CardCommonMeteor";
    static constexpr const char* TOWER_UPGRADE_ITEM = "TowerUpgradeItem";
    static constexpr const char* QUEST_REWARD = "QuestReward";
    static constexpr const char* QUEST_ABANDON_BUTTON = "QuestAbandonButton";
    static constexpr const char* CHEST_ITEM_COVER_BUTTON = "ChestItemCoverButton";
    static constexpr const char* CHEST_ITEM_UNLOCK_BUTTON = "ChestItemUnlockButton";
    static constexpr const char* UPGRADABLE_CARD = "UpgradableCard";
    static constexpr const char* CAMPAIGNS_MENU_MINO_1_BUTTON = "CampaignsMenuMino1Button";

    // Names an object. An object has one name at a time: a new one replaces it.
    static void AddHolderWithId(Engine::SceneObject& object, const std::string& id);
};

}  // namespace Qarn
