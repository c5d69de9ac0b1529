/*
 * Keeps the bubbles as child objects and no list of its own: AddChatbox() makes one from the
 * prefab, and each late update passes the battle's time step on to them.
 */
#include "battle/hud/scenes/ChatBubblesController.h"

#include "battle/hub/FightController.h"
#include "engine/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "framework/extensions/EngineExtensions.h"

namespace Qarn {

ENGINE_COMPONENT(ChatBubblesController);

void ChatBubblesController::AddChatbox(const std::string& textKey, const UnitModel& unit, float duration) {
    const BattleOverlay& overlay = FightController::Instance()->BattleOverlay();
    Instantiate(chatBubblePrefab_, &Object()).Init(overlay, unit, textKey, duration);
}

void ChatBubblesController::OnLateUpdate(float) {
    for (const auto& bubble : Object().Children()) {
        // A destroyed bubble can still be among the children, so it is skipped.
        if (!bubble->IsDestroyed()) bubble->Require<ChatBubble>().UpdateTick(Engine::Time::Delta());
    }
}

void ChatBubblesController::ResetBattle() { Brimwick::Extensions::DestroyChildrenImmediate(Object()); }

void ChatBubblesController::Fields(Engine::FieldReader& f) { f("chatBubblePrefab", chatBubblePrefab_); }

}  // namespace Qarn
