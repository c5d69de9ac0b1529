/*
 * Compares the games kept on the device with the current one, to clear out old ones and to offer
 * others to the player. HasMoreProgress serves both IsWorthAsking and DeleteOutdatedGames, so a
 * game that is worth asking about isn't deleted as outdated. Offer turns the callbacks of a popup
 * into a promise, and OfferKeptGames awaits one such promise per game until the player takes one
 * or cancels.
 */
#include "ui/account/KeptGames.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "engine/base/Errors.h"
#include "engine/files/PlayerFiles.h"
#include "network/LoginManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/account/LoginOverwritePopup.h"
#include "ui/account/SignInWait.h"

namespace Qarn {

using Engine::Promise;
using KeptSave = DefaultApiServer::KeptSave;

// What players have spent since doesn't count: their gold and gems.
static bool HasMoreProgress(PlayerSaveData& kept, PlayerSaveData& current) {
    // Pairs compare the level first, then the experience: level 5 with 10 points is ahead of level
    // 4 with 900.
    const auto experience = [](PlayerSaveData& save) {
        const AvatarSaveData& avatar = save.GetAvatarSaveData();
        return std::pair(avatar.GetAvatarLevel(), avatar.GetAvatarExperience());
    };
    // One of the two is enough, so a kept game with a lower level but better cards counts as well.
    return experience(kept) > experience(current) ||
           GetCardScoreForPlayerSave(kept) > GetCardScoreForPlayerSave(current);
}

bool IsWorthAsking(const KeptSave& game) { return !game.hasBeenOffered && HasMoreProgress(*game.save, PlayerSave()); }

void DeleteOutdatedGames(std::vector<KeptSave>& games) {
    PlayerSaveData& current = PlayerSave();
    const auto hasOrder = [&](const PlayerSaveTracker::AwardedOrder& order) {
        return current.GetPlayerTracker().HasAwardedOrder(order.orderId, order.productId);
    };
    int kept = 0;
    // Only outdated games are counted, and the first three of them stay. Of five, the fourth and
    // fifth go, so the list needs the latest first.
    std::erase_if(games, [&](const KeptSave& game) {
        constexpr int MostOutdated = 3;
        const bool isOutdated = !game.hasBeenOffered && !HasMoreProgress(*game.save, current) &&
                                std::ranges::all_of(game.save->GetPlayerTracker().AwardedOrders(), hasOrder);
        if (!isOutdated || ++kept <= MostOutdated) return false;
        // If the file can't be deleted, the error is reported and the game leaves the list all the
        // same.
        Engine::CatchAndReport([&] { Engine::PlayerFiles::Delete(game.file); });
        return true;
    });
}

enum class Choice { KeptGame, CurrentGame, None };

static Promise<Choice> Offer(const KeptSave& kept) {
    Promise<Choice> choice;
    LoginOverwritePopup& popup = OpenOverwritePopup(*kept.save);
    popup.SetTextsForKeptGame();
    // The copies of the promise in the three callbacks settle the one that is returned. The check
    // lets only the first choice count.
    const auto choose = [&popup, choice](Choice chosen) {
        return [&popup, choice, chosen]() mutable {
            if (!choice.IsSettled()) choice.Resolve(chosen);
            popup.Close();
        };
    };
    popup.OnUseCloud = choose(Choice::KeptGame);
    popup.OnUseLocal = choose(Choice::CurrentGame);
    popup.OnCancel = choose(Choice::None);
    return choice;
}

// The list is taken by value because it must live as long as the coroutine, which holds references
// into it while it waits.
Promise<> OfferKeptGames(std::vector<KeptSave> games) {
    LoginManager& login = *GameManager::Instance()->LoginManager();
    for (KeptSave& kept : games) {
        const Choice choice = co_await Offer(kept);
        // A refused game won't be asked about again. After a cancel, the games behind it remain
        // unmarked.
        if (choice != Choice::KeptGame) GameManager::Instance()->ApiServer()->MarkAsOffered(kept.file);
        if (choice == Choice::None) co_return;
        if (choice == Choice::CurrentGame) continue;
        try {
            // The game is moved away here, so both outcomes leave the loop.
            co_await WaitForSignIn(login.GoOnWith(std::move(kept)), NoTimeout);
        } catch (...) {
            OpenSignInErrorPopup(std::current_exception());
            co_return;
        }
        co_return GameManager::Instance()->Relogin();
    }
}

}  // namespace Qarn
