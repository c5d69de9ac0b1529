#pragma once

#include <memory>

#include "engine/async/Routine.h"
#include "engine/scene/Component.h"
#include "levels/LevelData.h"

namespace Gallery {

// Opens the popups and banners that hand something over, or offer what the player lacks.
class RewardPopups final : public Engine::Component {
public:
    void OnStart() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Routine LoadPlayer();
    void LackEnergy();
    void BuyChests();
    void GainOne();
    void GainSome();
    void GainMany();
    void ReachMilestone();
    void ExchangeDuplicates();
    void ListLoot();
    void ReceiveDonations();
    void ReachVipLevel();
    // Show how a battle ends.
    void Lose() { ShowResult(0); }
    void WinOneStar() { ShowResult(1); }
    void WinTwoStars() { ShowResult(2); }
    void WinThreeStars() { ShowResult(3); }
    void ShowResult(int stars);
    // The choice of cards before a battle.
    void ShowDeck();
    void ShowLargeDeck();

    void ReachLevel();
    void Promote();
    void MakeOffer();
    void AskForRating();
    void AnnounceInvasion();
    void AnnounceAssault();
    void ExplainDailyGems();
    void OpenInbox();
    void OpenCalendar();

    std::unique_ptr<Qarn::LevelData> level_;
    bool hasMail_ = false;
    int reachedLevel_ = 1;
};

}  // namespace Gallery
