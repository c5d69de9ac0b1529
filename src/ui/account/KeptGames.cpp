#include "ui/account/KeptGames.h"

#include <memory>
#include <utility>

#include "network/LoginManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "ui/account/LoginOverwritePopup.h"
#include "ui/account/SignInWait.h"

namespace Qarn {

using Engine::Promise;
using KeptSave = DefaultApiServer::KeptSave;

// What players have spent since doesn't count: their gold and gems.
static bool HasMoreProgress(PlayerSaveData& kept, PlayerSaveData& current) {
    const auto experience = [](PlayerSaveData& save) {
        const AvatarSaveData& avatar = save.GetAvatarSaveData();
        return std::pair(avatar.GetAvatarLevel(), avatar.GetAvatarExperience());
    };
    return experience(kept) > experience(current) ||
           GetCardScoreForPlayerSave(kept) > GetCardScoreForPlayerSave(current);
}

bool IsWorthAsking(const KeptSave& game) {
    return !game.hasBeenOffered && HasMoreProgress(*game.save, *GameManager::PlayerSave());
}

// Resolves with whether the player has chosen the kept game.
static Promise<bool> Offer(const KeptSave& kept) {
    Promise<bool> choice;
    LoginOverwritePopup& popup = OpenOverwritePopup(*kept.save);
    popup.SetTextsForKeptGame();
    const auto choose = [&popup, choice](bool isKept) {
        return [&popup, choice, isKept]() mutable {
            if (!choice.IsSettled()) choice.Resolve(isKept);
            popup.Close();
        };
    };
    popup.OnUseCloud = choose(true);
    popup.OnUseLocal = popup.OnCancel = choose(false);
    return choice;
}

Promise<> OfferKeptGames(std::vector<KeptSave> games) {
    LoginManager& login = *GameManager::Instance()->LoginManager();
    for (KeptSave& kept : games) {
        if (!co_await Offer(kept)) {
            GameManager::Instance()->ApiServer()->MarkAsOffered(kept.file);
            continue;
        }
        try {
            co_await WaitForSignIn(login.GoOnWith(std::move(kept)), NoTimeout);
        } catch (...) {
            OpenSignInErrorPopup(std::current_exception());
            co_return;
        }
        co_return GameManager::Instance()->Relogin();
    }
}

}  // namespace Qarn
