#include "screens/quests/QuestsGameStateController.h"

#include <algorithm>

#include "config/LibQuestsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "quests/QuestManager.h"
#include "shell/GameManager.h"
#include "ui/kit/EachSecond.h"

namespace Qarn {

ENGINE_COMPONENT(QuestsGameStateController);

void QuestsGameStateController::OnCreate() {
    UI::EachSecond(*this, [this] { DrawSlots(); });
}

void QuestsGameStateController::CreateSlots() {
    std::vector<std::pair<std::int32_t, std::string>> sorted;
    for (const auto& [key, slot] : GameManager::Instance()->LibraryManager()->QuestsData().QuestSlotsDictionary()) {
        sorted.emplace_back(slot.sortOrder, key);
    }
    std::ranges::sort(sorted);
    for (const auto& [order, key] : sorted) {
        slots_.push_back(&Instantiate(questSlotPrefab_, questSlotsRoot_.Get()));
        slots_.back()->Init(key);
    }
}

void QuestsGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    if (slots_.empty()) CreateSlots();
    GameManager::Instance()->QuestManager()->Update();
    for (QuestSlotView* slot : slots_) slot->Forget();
    DrawSlots();
}

void QuestsGameStateController::DrawSlots() {
    for (QuestSlotView* slot : slots_) slot->Draw();
}

void QuestsGameStateController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    f("questSlotPrefab", questSlotPrefab_)("questSlotsRoot", questSlotsRoot_);
}

}  // namespace Qarn
