#include "shop/ads/OfferwallManager.h"

#include <exception>
#include <utility>

#include "engine/scene/Component.h"
#include "engine/services/Offerwall.h"
#include "framework/Logging.h"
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
    PlayerSaveData* save = GameManager::PlayerSave();
    if (!save || save->Locked()) co_return;
    std::int32_t credits = 0;
    try {
        credits = co_await Offerwall::Instance().TakeCredits();
    } catch (const std::exception& error) {
        Brimwick::Logging::LogWarningFormat("The offerwall doesn't tell the credits: {0}", error.what());
    }
    save = GameManager::PlayerSave();
    if (credits < 1 || !save) co_return;
    const GlobalNotifier::Hold hold;
    save->GetPlayerTracker().AddOfferwallCredits(credits);
    save->AddCurrency(CurrencyType::Gems, credits, "OfferwallCredits");
}

}  // namespace Qarn
