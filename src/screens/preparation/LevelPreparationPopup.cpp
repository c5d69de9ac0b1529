/*
 * Prepares the player for one battle: it shows how hard a level is, what it pays and whom it
 * holds, and then starts it. Init loads the level and draws each section; the difficulty is judged
 * by the deck that an automatic pick would give, and is drawn again after a card upgrade or a
 * change of the enemies' strength. Play and AutoPlay check their conditions, then both go through
 * TryPlayLevel, which starts at once if the last ping succeeded and otherwise waits for a new one.
 * PlayLevel settles the deck and hands the location over to the battle.
 */
#include "screens/preparation/LevelPreparationPopup.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <utility>

#include "battle/deck/BattleDeckAutoPickMechanism.h"
#include "battle/deck/BattleDeckUtils.h"
#include "battle/hud/bestiary/ScoutReportUnitAndCount.h"
#include "battle/states/BattleRecord.h"
#include "cards/CardEvents.h"
#include "cards/affinity/LevelAffinityFactorsView.h"
#include "combat/BattleNumbers.h"
#include "config/remote/RemoteConfigManager.h"
#include "engine/base/Numbers.h"
#include "engine/platform/Window.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/BattleLocation.h"
#include "levels/minimap/MiniMapController.h"
#include "localization/FormatUtils.h"
#include "localization/LocalizationManager.h"
#include "map/MapEvents.h"
#include "map/WorldMapData.h"
#include "network/DefaultApiServer.h"
#include "network/PingManager.h"
#include "save/PlayerSaveData.h"
#include "screens/battle/StartBattle.h"
#include "screens/preparation/ScoutReportPopup.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/ads/VideoAdManager.h"
#include "ui/PopupManager.h"
#include "ui/cards/CardsAllowedPopup.h"
#include "ui/kit/MeterView.h"
#include "ui/kit/StarsGroup.h"
#include "ui/kit/UIObjectIdHolder.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/rewards/ResourceItemView.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

using Engine::Button, Engine::Label;

ENGINE_COMPONENT(LevelPreparationPopup);

namespace {

constexpr MaterialId AutomatonCharge = MaterialId::ITEM_AUTOMATON_CHARGE_1;

// The config holds the strength that remains, the text names what is taken away: 80 left gives 20.
std::int32_t PercentageRemoved() {
    return 100 - RemoteConfigManager::Instance().VideoAdRemoteConfig().ReduceEnemyStrengthToPercentage();
}

void Tell(const char* title, Brimwick::LocTextConfig text) {
    UI::OpenTextMessagePopup(UI::TextMessageConfig{{title}, std::move(text)});
}

void TellThatNoCardIsAllowed() {
    Tell("UI_MAPPLAYLEVEL_PLAY_NO_CARDS_TITLE", {"UI_MAPPLAYLEVEL_PLAY_NO_CARDS_IN_POOL_TEXT"});
}

}  // namespace

// For a rating of 100, scores below 80 are hard and scores above about 133.3 are easy. Both
// comparisons are strict, so exactly 80 is medium: 80 * 1.25 is not below 100.
LevelPreparationPopup::Difficulty LevelPreparationPopup::GetDifficulty(float deckScore, std::int32_t difficultyRating) {
    const auto rating = static_cast<float>(difficultyRating);
    if (deckScore * 1.25f < rating) return Difficulty::Hard;
    return deckScore * 0.75f > rating ? Difficulty::Easy : Difficulty::Medium;
}

// Takes the middle of both times, divides it by 60 and adds one: 60 and 180 give 120 / 60 + 1 = 3.
// The extra one keeps a short level from showing 0.
std::int32_t LevelPreparationPopup::CalculateAverageTime(float timeMin, float timeMax) {
    return Engine::ToInt((timeMin + timeMax) / 2 / 60 + 1);
}

// --- What the level holds

void LevelPreparationPopup::Init(std::shared_ptr<BattleLocation> location, MiniMapController& miniMaps) {
    // The parameter is empty after this move, so all that follows goes through location_.
    location_ = std::move(location);
    node_ = location_->MapNode();
    miniMaps_ = &miniMaps;
    level_ = LevelDataLoader::LoadLevel(*location_, LevelDataLoadMode::LevelPreparationPopup);
    // Must be set before DrawDifficulty, because the lent card takes part in the pick that the
    // score is based on.
    lentCard_ = location_->LentCard();
    Part<Label>("Title").SetKey({level_->TitleKey()});
    Part<UI::StarsGroup>("Stars").SetStar(Progress().StarsEarned());
    Part<Button>("StarsHelp").Clicked.Add(this, [this] {
        UI::TooltipManager::Instance()->OpenTooltipLayout(UI::TextMessageConfig{{}, {"HINT_STARS"}},
                                                          Part("Stars").GetRectTransform());
    });
    Part<LevelAffinityFactorsView>("Affinities").Draw(level_->AffinityFactors(), true);
    // Without a window no picture is loaded, and the rest of the popup works as usual.
    if (Engine::Window::Exists()) StartRoutine(DrawMiniMap());
    DrawDifficulty();
    DrawEnemies();
    DrawRewards();
    DrawProhibitedGroup();
    Part("CardPool").SetActive(level_->HasCardPool());
    // OnUpdate repeats this about once a second; the first call is made here so that the popup
    // opens with the right state.
    DrawEnemyStrength();
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    // An upgrade can raise the score of the deck, and with it change the difficulty and whether
    // AutoPlay is open. DrawDifficulty covers both, since it ends with DrawButtons.
    evtSlot_.SubscribeOn(CardUpgradedEvent::Name, {this, &LevelPreparationPopup::DrawDifficulty});
    SetOnOpened({this, &LevelPreparationPopup::HandleOpened});
    // TryPlayLevel relies on this when it has to wait for a ping.
    GameManager::Instance()->ApiServer()->NetworkRequestSucceeded.Add(this,
                                                                      &LevelPreparationPopup::HandleRequestSucceeded);
}

void LevelPreparationPopup::HandleOpened() {
    // Reads what DrawProhibitedGroup has set, so that must have run in Init before the popup is
    // reported as opened.
    GlobalNotifier::Instance().TriggerAndReport(LevelPreparationPopupShownEvent(Part("Prohibited").IsActiveSelf()));
    if (level_->HasCardPool()) {
        GlobalNotifier::Instance().TriggerAndReport(LevelPreparationPopupShownWithCardPoolEvent());
    }
}

Engine::Routine LevelPreparationPopup::DrawMiniMap() {
    Engine::Picture picture;
    // The routine pauses here until the picture is loaded. The hourglass is hidden only
    // afterwards, together with showing the image.
    co_await miniMaps_->Load(location_, picture);
    auto& image = Part<Engine::Image>("MiniMap");
    image.SetSprite(Engine::Sprite(Engine::Texture::Create(picture)));
    image.Object().SetActive(true);
    Part("Picture/Hourglass").SetActive(false);
}

void LevelPreparationPopup::DrawDifficulty() {
    // Indexed by the value of Difficulty, so the entries have to keep the order of that enum:
    // easy, medium, hard.
    constexpr struct {
        const char* textKey;
        Engine::Color32 color;
    } Looks[] = {{"UI_GENERIC_EASY", {64, 149, 59, 255}},
                 {"UI_GENERIC_MEDIUM", {180, 97, 10, 255}},
                 {"UI_GENERIC_HARD", {206, 52, 46, 255}}};
    const float deckScore = CalculateDeckScore();
    const std::int32_t rating = level_->DifficultyRating();
    const auto& look = Looks[static_cast<std::size_t>(GetDifficulty(deckScore, rating))];
    auto& name = Part<Label>("Difficulty");
    name.SetKey({look.textKey});
    name.SetColor(Engine::ToColor(look.color));
    Part<Label>("Rating/Number").SetText(FormatUtils::FormatNumber(rating));
    // The end of the meter is twice the rating, so a score equal to the rating stands in the
    // middle. A score of 150 against a rating of 100 fills 150 / 200, three quarters.
    Part<UI::MeterView>("Meter").Draw(deckScore, 2 * static_cast<float>(rating));
    Engine::SceneObject& time = Part("Time");
    time.SetActive(level_->Time().has_value());
    if (level_->Time()) {
        time.Require<Label>().SetKey({"UI_MAPPLAYLEVEL_AVERAGE_PLAY_TIME"},
                                     {CalculateAverageTime(level_->Time()->timeMin, level_->Time()->timeMax)});
    }
    // Whether AutoPlay is open depends on the difficulty, so the buttons must follow each change
    // of it.
    DrawButtons();
}

void LevelPreparationPopup::DrawEnemies() {
    constexpr std::size_t Most = 4;
    const auto enemies = ScoutReportPopup::EnemiesOf(*level_);
    // Only the first four are shown here; a click on one of them opens the full report.
    for (std::size_t i = 0; i < std::min(Most, enemies.size()); ++i) {
        auto& view = Instantiate(enemyPrefab_, &Part("Enemies"));
        view.Init(*enemies[i].first, enemies[i].second);
        view.Clicked.Add(this, [this](const UnitType&) { Scout(); });
    }
}

void LevelPreparationPopup::DrawRewards() {
    using Interaction = ResourceItemInteractionType;
    std::int32_t stars = 0;
    for (const RewardItem& reward : location_->GetLevelRewards(*level_)) {
        // The first reward needs one star, the second two, and so on; the counter goes up before
        // it is compared. With two stars earned, the first two are won and the third isn't.
        const bool isWon = Progress().StarsEarned() >= ++stars;
        Engine::SceneObject& slot = Instantiate(rewardPrefab_, &Part("Rewards"));
        const auto& needed = slot.Part("Stars").Children();
        for (std::size_t i = 0; i < needed.size(); ++i) {
            // Shows as many stars as the reward needs, none if it is already won. std::cmp_less
            // compares the unsigned index with the signed count without a conversion.
            needed[i]->SetActive(!isWon && std::cmp_less(i, stars));
        }
        slot.Part("Tick").SetActive(isWon);
        ResourceItemDrawOptions options{.interactionType = reward.type == RewardItemType::MATERIAL
                                                               ? Interaction::CARD_NEEDS_POPUP
                                                               : Interaction::TOOL_TIP};
        if (isWon) {
            options.extraFieldRawMessage =
                LocalizationManager::Instance().Translate("UI_BATTLEREWARD_ALREADY_WON").text;
        }
        slot.Part<ResourceItemView>("Item").Init(reward, std::move(options));
    }
}

void LevelPreparationPopup::DrawProhibitedGroup() {
    constexpr std::pair<CardGroup, const char*> Pictures[] = {
        {CardGroup::UNIT, "Heroes"}, {CardGroup::TOWER, "Towers"}, {CardGroup::SPELL, "Spells"}};
    // Only the first match is shown, in the order of the table: if both units and spells are
    // prohibited, the picture is that of the heroes.
    const auto* group = std::ranges::find_if(
        Pictures, [&](const auto& picture) { return level_->IsCardGroupProhibited(picture.first); });
    const bool isAnyProhibited = group != std::end(Pictures);
    Part("Prohibited").SetActive(isAnyProhibited);
    if (isAnyProhibited) Part(group->second).SetActive(true);
}

// --- Weaker enemies

void LevelPreparationPopup::OnUpdate(float dt) {
    untilUpdate_ -= dt;
    // The level is tested because there is nothing to draw before Init has loaded it.
    if (level_ && untilUpdate_ <= 0) DrawEnemyStrength();
}

void LevelPreparationPopup::DrawEnemyStrength() {
    // Starts the countdown again on every path into this method, so a call from Init also delays
    // the next one from OnUpdate.
    untilUpdate_ = 1;
    // The guide's hands find the button only while the player can pay the battle.
    Part<UIObjectIdHolder>("Play").SetEnabled(
        PlayerSave().IsEnoughCurrency(location_->EntryCurrency(), location_->EnergyCost()));
    const bool isReduced = Progress().IsEnemyReducedStrength();
    // DrawDifficulty picks a deck anew to get its score, so it runs only when the level answers
    // true and not on every update.
    if (level_->ReduceEnemyStrength(isReduced)) DrawDifficulty();
    // The offer needs three things: enemies that aren't weakened yet, a high enough avatar level,
    // and an ad that is ready to be offered. Since the first excludes isReduced, the offer and the
    // note about weakened enemies never show together.
    const bool isOffered = !isReduced && AvatarLevel() >= WEAKER_ENEMIES_AVATAR_LEVEL &&
                           VideoAdManager::Instance().IsQualified(VideoAdType::REDUCE_ENEMY_STRENGTH);
    Part("Weaken").SetActive(isOffered);
    Part("Weakened").SetActive(isReduced);
    for (const char* text : {"Weaken/Content/Text", "Weakened/Text"}) {
        Part<Label>(text).SetKey({"UI_MAPPLAYLEVEL_WEAKER_ENEMIES"}, {PercentageRemoved()});
    }
    // The time left has a meaning only while the enemies are weakened.
    if (!isReduced) return;
    const Engine::TimeSpan left = Progress().ReducedEnemyStrengthValidUntil() - Now();
    Part<Label>("TimeLeft").SetMarkup(FormatUtils::FormatTimeSpan(left).text);
}

// The player may choose another level while the ad plays.
void LevelPreparationPopup::WeakenEnemies() {
    VideoAdManager& ads = VideoAdManager::Instance();
    // Captures its own copies of the location and the tag instead of this, so it stays usable
    // after the popup is gone and still leads to the level for which the ad was started.
    ads.SetViewingLevel([location = location_, tag = node_->tag] {
        return &location->WorldProgress()->GetOrCreateMapNodeProgress(tag);
    });
    ads.PlayAd(VideoAdType::REDUCE_ENEMY_STRENGTH);
}

// --- The player's cards

MapNodeProgress& LevelPreparationPopup::Progress() const {
    // Looked up on each call instead of being kept, so the draw methods see stars and weakened
    // enemies as they are now.
    return location_->WorldProgress()->GetOrCreateMapNodeProgress(node_->tag);
}

std::vector<const Card*> LevelPreparationPopup::PickCards() const {
    std::vector<const Card*> candidates;
    for (const Card* card : SavedCards().GetAllCards()) {
        // A level without a card pool admits all the player's cards; with one, only those in the
        // pool are candidates.
        if (!level_->HasCardPool() || level_->HasCardInCardPool(card->CardDescriptor().Ident())) {
            candidates.push_back(card);
        }
    }
    // The lent card is handed over apart from the candidates, because it isn't among the player's
    // saved cards and the pool doesn't filter it. Null means that there is none.
    return BattleDeckAutoPickMechanism::AutoPick(candidates, level_->AutoPickInfo(),
                                                 BattleDeckUtils::AutoplaySlots(PlayerSave()), {},
                                                 lentCard_ ? &*lentCard_ : nullptr);
}

float LevelPreparationPopup::CalculateDeckScore() const {
    float score = 0;
    for (const Card* card : PickCards()) {
        // Each score is weighted by how the level treats the card's domain. Scores of 100 and 80
        // with factors 1.5 and 1 give 150 + 80 = 230. The cards are those of the automatic pick,
        // not the deck the player has chosen.
        score += static_cast<float>(card->Score()) * level_->AffinityFactors()[card->CardDescriptor().base.domain];
    }
    return score;
}

// Opens AutoPlay only above the easy limit: with a rating of 300, a score of 400 gives exactly 300
// and is still medium, 401 gives 300.75 and is easy.
bool LevelPreparationPopup::IsEasy() const {
    return GetDifficulty(CalculateDeckScore(), level_->DifficultyRating()) == Difficulty::Easy;
}

// Locked means that the level has a pool and the player owns no card from it. One owned card is
// enough to unlock it, and a level without a pool is never locked.
bool LevelPreparationPopup::IsCardPoolLocked() const {
    const auto& cards = SavedCards();
    return level_->HasCardPool() &&
           std::ranges::none_of(level_->CardPool(), [&](const auto& card) { return cards.ContainsCardIdent(card); });
}

// --- To battle

void LevelPreparationPopup::DrawButtons() {
    // A grey button still has its use: Play and AutoPlay repeat these conditions and tell the
    // player which one isn't met. The conditions here and there have to stay in step.
    Part<Button>("Play").SetGrey(IsCardPoolLocked());
    Part<Button>("AutoPlay")
        .SetGrey(IsCardPoolLocked() || AvatarLevel() < Constants::Autoplay::REQUIRED_AVATAR_LEVEL || !IsEasy());
    // Levels with a cut scene can't be played automatically, so the button is missing there
    // instead of grey.
    Part("AutoPlay").SetActive(!level_->CutScene());
    for (const char* price : {"Play/Price/Energy/Number", "AutoPlay/Price/Energy/Number"}) {
        Part<Label>(price).SetText(fmt::to_string(location_->EnergyCost()));
    }
    Part<Label>("AutoPlay/Price/Charge/Number").SetText(fmt::to_string(Constants::Autoplay::AUTOMATON_CHARGE_COST));
}

void LevelPreparationPopup::Play() {
    if (IsCardPoolLocked()) return TellThatNoCardIsAllowed();
    // The method passes itself as the callback, so a later call runs through all the checks again
    // instead of going straight to the battle.
    if (!BattleRecord::CheckEnergy(*location_, {this, &LevelPreparationPopup::Play})) return;
    TryPlayLevel(false);
}

void LevelPreparationPopup::AutoPlay() {
    // The checks go from what takes longest to change to what can be refilled: avatar level, pool,
    // difficulty, charges, energy. Only the first one that fails is told.
    if (AvatarLevel() < Constants::Autoplay::REQUIRED_AVATAR_LEVEL) {
        return Tell("UI_MAPPLAYLEVEL_AUTOPLAY_LOCKED_TITLE", {"UI_MAPPLAYLEVEL_AUTOPLAY_AVATAR_LEVEL_LOCKED_TEXT",
                                                              {Constants::Autoplay::REQUIRED_AVATAR_LEVEL}});
    }
    if (IsCardPoolLocked()) return TellThatNoCardIsAllowed();
    if (!IsEasy()) {
        return Tell("UI_MAPPLAYLEVEL_AUTOPLAY_LOCKED_TITLE",
                    {"UI_MAPPLAYLEVEL_AUTOPLAY_DIFFICULTY_RATING_LOCKED_TEXT"});
    }
    PlayerSaveData& save = PlayerSave();
    // Only tests that there are enough charges; none are taken here.
    if (!save.IsEnoughMaterial(AutomatonCharge, Constants::Autoplay::AUTOMATON_CHARGE_COST)) {
        UI::OpenAutoplayUnavailablePopup(UI::TextMessageConfig{{"UI_MAPPLAYLEVEL_AUTOPLAY_UNAVAILABLE_TITLE"},
                                                               {"UI_MAPPLAYLEVEL_AUTOPLAY_UNAVAILABLE_TEXT"}});
        return;
    }
    if (!BattleRecord::CheckEnergy(*location_, {this, &LevelPreparationPopup::AutoPlay})) return;
    TryPlayLevel(true);
}

void LevelPreparationPopup::TryPlayLevel(bool isAutoplay) {
    GlobalNotifier::Instance().TriggerAndReport(LevelPreparationPlayButtonClickedWithEnoughEnergyEvent());
    // A good last ping is taken as proof of a connection, and the battle starts without another
    // request.
    if (GameManager::Instance()->PingManager()->IsLastPingSucceeded()) return PlayLevel(isAutoplay);
    // Both fields must be set before the ping is sent, since HandleRequestSucceeded reads them
    // when the answer comes.
    isAutoplay_ = isAutoplay;
    isWaitingForPing_ = true;
    // After a failure, another popup lets the player try again.
    GameManager::Instance()->ApiServer()->ForcePing().Catch([](std::exception_ptr) { return 0; });
}

// The player may have closed the popup, or gone to another screen.
void LevelPreparationPopup::HandleRequestSucceeded(NetworkRequestType type) {
    // The type is tested first, so other requests leave the flag alone. std::exchange clears it
    // while reading it, so one wait starts at most one battle, and a ping that nobody here waits
    // for starts none.
    if (type != NetworkRequestType::ForcePing || !std::exchange(isWaitingForPing_, false)) return;
    // By now the flag is cleared even if the popup is closed or hidden, so a later ping can't
    // start this battle by surprise.
    if (IsOpen() && Object().IsActive()) PlayLevel(isAutoplay_);
}

void LevelPreparationPopup::PlayLevel(bool isAutoplay) {
    PlayerSaveData& save = PlayerSave();
    location_->SetMapNode(*node_);  // the map may have chosen another one meanwhile
    save.GetLocalPlayerSaveData().SetTwinkleMapNodeInfo(node_->tag, Progress().StarsEarned());
    FuseEvolveCardSaveData& cards = save.GetFuseEvolveCardSaveData();
    BattleDeckIndex deck = isAutoplay ? BattleDeckIndex::Autoplay : cards.CurrentBattleDeckIndex();
    // A lent card wins over both other choices. It has to be decided before the next line, which
    // stores the picked cards under the final index, so an automatic battle with a lent card uses
    // Assault too.
    if (lentCard_) deck = BattleDeckIndex::Assault;
    // Only an automatic battle writes a deck. Otherwise the cards already stored under the index
    // are used.
    if (isAutoplay) cards.SetBattleDeck(deck, PickCards());
    location_->SetBattleDeckIndex(deck);
    // The strength is read from the level, so the battle gets the enemies that the difficulty was
    // last drawn for.
    StartBattle(location_, {.isAutoplay = isAutoplay, .isReducedEnemyStrength = level_->HasReducedEnemyStrength()});
}

void LevelPreparationPopup::Scout() { OpenScoutReportPopUp(*level_); }

void LevelPreparationPopup::ShowCardPool() { OpenCardsAllowedPopup(level_->CardPool()); }

void LevelPreparationPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f("rewardPrefab", rewardPrefab_)("enemyPrefab", enemyPrefab_);
    // The methods behind the buttons are offered by name here and not connected in Init, so
    // whatever refers to these names depends on their spelling.
    f.Operation("Play", &LevelPreparationPopup::Play);
    f.Operation("AutoPlay", &LevelPreparationPopup::AutoPlay);
    f.Operation("Scout", &LevelPreparationPopup::Scout);
    f.Operation("ShowCardPool", &LevelPreparationPopup::ShowCardPool);
    f.Operation("WeakenEnemies", &LevelPreparationPopup::WeakenEnemies);
}

LevelPreparationPopup& OpenLevelPreparationPopup(std::shared_ptr<BattleLocation> location,
                                                 MiniMapController& miniMaps) {
    // Passes its share of the location on without a copy; the mini maps go by reference and must
    // outlive the loading of the picture.
    return UI::OpenPopup<LevelPreparationPopup>(std::move(location), miniMaps);
}

}  // namespace Qarn
