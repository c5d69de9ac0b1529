#include "shop/ads/OfferwallManager.h"

#include <algorithm>
#include <exception>
#include <utility>

#include "engine/scene/Component.h"
#include "engine/services/Offerwall.h"
#include "framework/Logging.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using Engine::Offerwall, Engine::Promise;

void OfferwallManager::Startup(Engine::Component& routineHolder) {
    if (std::exchange(hasStarted_, true)) return;
    Load();
    routineHolder.StartRoutine(GetCreditsForever());
}

Promise<> OfferwallManager::Load() {
    try {
        co_await Offerwall::Instance().Load();
        isLoaded_ = true;
    } catch (const std::exception& error) {
        Brimwick::Logging::LogFormat("There is no offerwall: {0}", error.what());
    }
}

Engine::Routine OfferwallManager::GetCreditsForever() {
    while (true) {
        co_await Engine::RealSeconds(300);
        co_await GetCredits();
    }
}

Promise<> OfferwallManager::ShowOfferwall() {
    if (!std::exchange(isLoaded_, false)) co_return;
    co_await Offerwall::Instance().Show();
    co_await Load();
}

Promise<> OfferwallManager::GetCredits() {
    if (!AccountManager::CanChangePlayerSave()) co_return;
    try {
        const std::int32_t taken = co_await Offerwall::Instance().TakeCredits();
        unpaidCredits_ += std::max(taken, 0);
    } catch (const std::exception& error) {
        Brimwick::Logging::LogWarningFormat("The offerwall doesn't tell the credits: {0}", error.what());
    }
    if (unpaidCredits_ == 0 || !AccountManager::CanChangePlayerSave()) co_return;
    const std::int32_t credits = std::exchange(unpaidCredits_, 0);
    PlayerSaveData* save = GameManager::PlayerSave();
    const GlobalNotifier::Hold hold;
    save->GetPlayerTracker().AddOfferwallCredits(credits);
    save->AddCurrency(CurrencyType::Gems, credits, "OfferwallCredits");
}

}  // namespace Qarn
