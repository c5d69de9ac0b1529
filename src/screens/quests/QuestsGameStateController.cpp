#include "screens/quests/QuestsGameStateController.h"

#include <algorithm>
#include <optional>

#include "config/LibQuestsData.h"
#include "config/LibVIPData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "framework/extensions/EngineExtensions.h"
#include "quests/QuestManager.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/VipManager.h"
#include "ui/kit/EachSecond.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

ENGINE_COMPONENT(QuestsGameStateController);

namespace {

const GameConfigs::LibQuestsData& Data() { return Configuration().QuestsData(); }

// The VIP level that the player lacks for a slot. It is 0 if nobody can have the slot.
std::optional<std::int32_t> MissingVipLevel(const GameConfigs::LibQuestSlot& slot) {
    if (VipManager::CurrentVip().questSlots >= slot.requiredVipSlots) return std::nullopt;
    return VipManager::LevelWith(&GameConfigs::LibVIP::questSlots, slot.requiredVipSlots);
}

// Shows what a slot will bring, and what opens it.
void DrawLocked(const Engine::SceneObject& shown, const GameConfigs::LibQuestSlot& slot) {
    shown.Part<Engine::Label>("Name").SetKey({slot.titleKey});
    shown.Part<ResourceItemView>("Reward").Init(
        slot.reward,
        {.isShowAmount = true, .forceAmount = true, .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
    auto& condition = shown.Part<Engine::Label>("Condition");
    if (const auto level = MissingVipLevel(slot)) return condition.SetKey({"UI_MENUTOPBAR_VIP_LEVEL"}, {*level});
    const auto* difficulty = Data().GetQuestDifficultyInfo(slot.difficulty);
    condition.SetKey({"UI_QUESTLAYER_SLOT_LOCKED"}, {difficulty ? difficulty->requiredAvatarLevel : 0});
}

}  // namespace

void QuestsGameStateController::OnCreate() {
    UI::EachSecond(*this, [this] { DrawSlots(); });
}

std::vector<QuestsGameStateController::Slot> QuestsGameStateController::ListSlots() {
    std::vector<Slot> slots;
    for (const auto& [key, slot] : Data().QuestSlotsDictionary()) {
        if (MissingVipLevel(slot) == 0) continue;
        slots.push_back({key, GameManager::Instance()->QuestManager()->IsQuestSlotLocked(slot)});
    }
    std::ranges::stable_sort(slots, {}, [](const Slot& slot) { return Data().GetQuestSlotByKey(slot.key)->sortOrder; });
    return slots;
}

// Fills the board column by column. Notes take half a column; locked slots a quarter, or more if it would stay empty.
// If half of the last column stays empty, somebody stands there.
void QuestsGameStateController::Rebuild() {
    Brimwick::Extensions::DestroyChildrenImmediate(*columnsRoot_);
    notes_.clear();
    Engine::SceneObject* column = nullptr;
    int free = 0;
    const auto takeQuarters = [&](int count) -> Engine::SceneObject* {
        if (free < count) {
            column = &Instantiate(columnPrefab_, columnsRoot_.Get());
            free = 4;
        }
        free -= count;
        return column;
    };
    for (const Slot& slot : shown_) {
        if (slot.isLocked) {
            DrawLocked(Instantiate(lockedSlotPrefab_, takeQuarters(1)), *Data().GetQuestSlotByKey(slot.key));
        } else {
            notes_.push_back(&Instantiate(questSlotPrefab_, takeQuarters(2)));
            notes_.back()->Init(slot.key);
        }
    }
    if (free >= 2) Instantiate(visitorPrefab_, column);
}

void QuestsGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    GameManager::Instance()->QuestManager()->Update();
    shown_ = {};  // other things may unlock the slots than the last time
    DrawSlots();
}

void QuestsGameStateController::DrawSlots() {
    if (std::vector<Slot> slots = ListSlots(); slots != shown_) {
        shown_ = std::move(slots);
        Rebuild();
    }
    for (QuestSlotView* note : notes_) note->Draw();
}

void QuestsGameStateController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    f("questSlotPrefab", questSlotPrefab_)("lockedSlotPrefab", lockedSlotPrefab_)("columnPrefab", columnPrefab_);
    f("visitorPrefab", visitorPrefab_)("columnsRoot", columnsRoot_);
}

}  // namespace Qarn
