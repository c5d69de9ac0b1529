/*
 * Asks whether the player wants to enter the new season and shows what their remaining credits
 * turn into. AskForNewSeason only notes the answer at the tap; the transition and the caller's
 * callback wait until the popup has closed.
 */
#include "screens/clanquests/ClanQuestsSeasonEndPopup.h"

#include <memory>
#include <utility>

#include "clans/ClanQuestsManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

ENGINE_COMPONENT(ClanQuestsSeasonEndPopup);

void ClanQuestsSeasonEndPopup::Init() {
    const std::int32_t credits = PlayerSave().GetCurrency(CurrencyType::ClanQuestsCredits);
    Part("Conversion").SetActive(credits > 0);
    Part("Board").SetActive(credits < 1);
    // Without credits there is nothing to convert, so a message is all that is drawn. From 1
    // credit on, the amount and its worth in gold appear instead.
    if (credits < 1) return Part<Engine::Label>("Message").SetKey({"UI_CLANLAYER_QUESTS_NEXT_STAGE_TEXT"});
    Part<ResourceItemView>("Credits").Init({RewardItemType::CLAN_QUESTS_CREDITS, credits, {}}, {.isShowAmount = true});
    Part<ResourceItemView>("Gold").Init(
        {RewardItemType::GOLD, ClanQuestsManager::ConvertClanQuestsCreditToGold(credits), {}}, {.isShowAmount = true});
}

ClanQuestsSeasonEndPopup& AskForNewSeason(Engine::Delegate<void(bool)> onClosed) {
    auto& popup = UI::OpenPopup<ClanQuestsSeasonEndPopup>();
    // The handlers outlive this function, so they share the answer on the heap. It starts as
    // false: a popup closed without Yes counts as a no.
    const auto isYes = std::make_shared<bool>(false);
    popup.Part<Engine::Button>("Yes").Clicked.Add(&popup, [&popup, isYes] {
        *isYes = popup.IsOpen();
        popup.Close();
    });
    popup.Part<Engine::Button>("No").Clicked.Add(&popup, [&popup] { popup.Close(); });
    popup.SetCloseFinished([isYes, onClosed = std::move(onClosed)] {
        ClanQuestsManager& manager = *GameManager::Instance()->ClanQuestsManager();
        // The header is checked only now, since the season may have changed while the popup was
        // open. The transition starts before onClosed, which receives the player's answer and not
        // the result of the transition.
        if (*isYes && manager.ActiveHeader()) manager.TransitionToNewSeasonYes(manager.ActiveHeader()->address);
        if (onClosed.CanCall()) onClosed(*isYes);
    });
    return popup;
}

}  // namespace Qarn
