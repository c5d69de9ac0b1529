/*
 * Opens chests and stages what was in them. Enter shows a closed chest and offers to open it,
 * while DisplayReward gets loot that was already taken elsewhere. In both cases the loot goes
 * through Prepare and SetLoot, and then to the timed sequence of PlayOpening, or to ShowOpenChest
 * if the player opened several. isBusy_ is set from SetLoot until Finish and blocks opening and
 * closing meanwhile. One reward ends with the sequence, several with the routine
 * RevealMultipleItems.
 */
#include "screens/shop/NewestChestLock.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "audio/AudioManager.h"
#include "cards/CardUtils.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/async/Routine.h"
#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/EngineExtensions.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "ui/cards/CardView.h"
#include "ui/kit/RedBadge.h"
#include "ui/rewards/BurstingItem.h"
#include "ui/rewards/ChestLook.h"
#include "ui/rewards/NewOpenedCardView.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Button, Engine::SceneObject, Engine::Tween, Engine::Vec2, Engine::Vec3;

ENGINE_COMPONENT(NewestChestLock);

namespace {

// The moments of the opening, in seconds. The figure's animation "opening" has the same.
constexpr float Landing = 0.26f, LidOpens = 1.8f, CardLands = 2.3f, End = 2.5f;
// All rattles lie between the landing at 0.26 and the opening of the lid at 1.8. They have to move
// together with the figure's animation.
constexpr std::array Rattles = {0.56f, 0.86f, 1.2f};
// Step n lights up at 0.62 + 0.22 * n. The last one, step 4, comes at 1.5 and so still before the
// lid opens.
constexpr float FirstLight = 0.62f, LightInterval = 0.22f;
constexpr float ChestY = -540, OpenChestY = -860, CardY = 90, CardSize = 1.25f;
// What duplicates were exchanged for stays below the signs of a single card. The pictures of several can reach as far
// as the buttons, and stay above them.
constexpr float SingleExchangedY = 265, ExchangedY = 325;
constexpr float LightAlpha = 0.85f, PopDuration = 0.25f;

// From common to precious. The position in this array is the step that picks light, pitch, sound
// and ribbon, so a new rarity needs a place here and in the Sounds of SoundOf.
constexpr std::array Rarities = {CardRarity::COMMON, CardRarity::UNCOMMON, CardRarity::RARE, CardRarity::EPIC,
                                 CardRarity::UNIQUE};

// The pitch of the n-th note of a scale in which all notes sound well together.
float PitchOf(int note) {
    // Semitones above the base note, five to an octave. Note 7 is in octave 1 at position 2, which
    // gives 2^(1 + 4/12), about 2.52 times the pitch. Note 0 leaves the pitch at 1. The note must
    // not be negative, since it also serves as an index.
    constexpr std::array Semitones = {0, 2, 4, 7, 9};
    const int octave = note / static_cast<int>(Semitones.size());
    return std::exp2(static_cast<float>(octave) + static_cast<float>(Semitones[note % Semitones.size()]) / 12.0f);
}

// How precious a reward is, as an index of Rarities.
int StepOf(const RewardItem& reward) {
    // Anything that isn't a card counts as the lowest step, like a common card.
    const auto* card = std::get_if<FuseEvolveCardIdent>(&reward.id);
    return card ? static_cast<int>(std::ranges::find(Rarities, card->rarity) - Rarities.begin()) : 0;
}

// Where one of several rewards stands: in a row, or in two if there are many.
Vec2 PlaceOf(std::size_t index, std::size_t count) {
    constexpr std::size_t MostInRow = 5;
    const Vec2 distance(350, 430), center(0, 95);
    // With an odd count the upper row gets one more. Of 7 rewards, 4 stand above and 3 below.
    // Index 0 is at x = -1.5 * 350 = -525 and y = 95 + 215 = 310, and index 5 is the middle of the
    // lower row, at x = 0 and y = 95 - 215 = -120.
    const std::size_t upper = count > MostInRow ? (count + 1) / 2 : count;
    const bool isUpper = index < upper;
    const float row = count > MostInRow ? (isUpper ? 0.5f : -0.5f) : 0;
    const float column = static_cast<float>(isUpper ? index : index - upper);
    const float last = static_cast<float>((isUpper ? upper : count - upper) - 1);
    return center + distance * Vec2(column - last / 2, row);
}

SFX SoundOf(const RewardItem& reward) {
    // One sound per entry of Rarities, in the same order. The two highest share theirs.
    constexpr std::array Sounds = {SFX::NEW_CARD_COMMON, SFX::NEW_CARD_UNCOMMON, SFX::NEW_CARD_RARE,
                                   SFX::NEW_CARD_UNIQUE, SFX::NEW_CARD_UNIQUE};
    return Sounds.at(StepOf(reward));
}

// The order in which several rewards appear: what the player always needs, materials, duplicates, and in the end new
// cards, the most precious ones last.
int RankOf(const GainedLootItemConfig& item) {
    // New cards get 4 to 8 by their step, so they come after everything else. The comparison with
    // FAIRYDUST_1 below relies on the order of the enumerators: materials declared before it get
    // 1, the rest 2.
    if (item.isNew) return 4 + StepOf(item.reward);
    if (item.reward.type == RewardItemType::CARD) return 3;
    const auto* material = std::get_if<MaterialId>(&item.reward.id);
    if (!material) return 0;
    return *material < MaterialId::FAIRYDUST_1 ? 1 : 2;
}

bool IsDuplicate(const GainedLootItemConfig& item) { return item.reward.type == RewardItemType::CARD && !item.isNew; }

void SetGrey(const SceneObject& shown) {
    // An item may have no card view, and then there is nothing to turn grey.
    auto* item = shown.GetInChildren<ResourceItemView>();
    if (item && item->GetCardView()) item->GetCardView()->SetGrey(true);
}

}  // namespace

void NewestChestLock::OnCreate() {
    for (const char* name : {"Claim", "Back"}) Part<Button>(name).Clicked.Add(this, &NewestChestLock::Close);
    for (const char* name : {"OpenOne", "OpenFirst"}) {
        Part<Button>(name).Clicked.Add(this, [this] { Open(1); });
    }
    // Several controls lead to Open(1). A second touch does no harm, because Open returns while
    // isBusy_ is set.
    Part<Engine::TapGesture>("Touch").Tapped.Add(this, [this](Engine::Gesture&) { Open(1); });
    Part<Button>("OpenMany").Clicked.Add(this, [this] { Open(MAXIMUM_CHESTS_TO_UNLOCK_PER_OPEN); });
    Part<Engine::TapGesture>("SpeedUp").Tapped.Add(this, [this](Engine::Gesture&) { HandleFullScreenButtonClicked(); });
}

void NewestChestLock::Enter(ChestId id) {
    const GameConfigs::LibChest* chest = Configuration().ChestsData().GetChestData(id);
    for (const char* button : {"OpenOne", "OpenMany", "OpenFirst"}) {
        Part(button).Part<Engine::Image>("Icon").SetSprite(Engine::Sprite::Find("ui/" + chest->rewardSpriteName));
    }
    canChooseMore_ = true;
    hasOpened_ = false;
    Prepare(id);
    ShowChest(Chest(), id);
    // This reads chestIdToOpen_ and isBusy_, so it has to come after Prepare.
    SetXChestsButton();
    // With a single chest there is nothing to choose, so it opens without another tap.
    if (PlayerSave().GetChestsSaveData().GetChestCount(id) == 1) Open(1);
}

void NewestChestLock::DisplayReward(ChestId id, const ChestOpener::Loot& loot) {
    // The loot is already the player's, so no buttons for further chests are offered afterwards.
    canChooseMore_ = false;
    Prepare(id);
    ShowChest(Chest(), id);
    SetLoot(loot);
    PlayOpening();
}

void NewestChestLock::Prepare(ChestId id) {
    chestIdToOpen_ = id;
    // The sequence and the routine stop before the children are destroyed. RevealMultipleItems
    // keeps a reference to an object under "Many" while it waits, and would otherwise wake up to
    // use one that is gone.
    opening_.Kill();
    StopRoutines();
    isBusy_ = fastForward_ = false;
    for (const char* part : {"Many", "Exchanged", "Burst"}) Brimwick::Extensions::DestroyChildrenImmediate(Part(part));
    for (const char* part : {"Card", "Ribbon", "Rays", "Light"}) Part(part).SetActive(false);
    Part("Chest").GetRectTransform().SetAnchoredPosition({0, ChestY});
    // A tap may have sped up the figure during the last opening.
    Chest().SetTimeScale(1);
}

// Who has none of these chests any more keeps what is shown.
void NewestChestLock::Open(std::int32_t count) {
    if (isBusy_) return;
    const ChestOpener::Loot loot = ChestOpener::Open(chestIdToOpen_, count);
    if (loot.rewards.empty()) return;
    // Prepare clears isBusy_ and SetLoot sets it, so the two can't change places.
    Prepare(chestIdToOpen_);
    SetLoot(loot);
    IsSingle() ? PlayOpening() : ShowOpenChest();
}

void NewestChestLock::SetLoot(const ChestOpener::Loot& loot) {
    hasOpened_ = isBusy_ = true;
    // Called after isBusy_ is set, this hides the buttons for the time of the opening.
    SetXChestsButton();
    loot_ = ClaimedRewardsDisplayer::DescribeLoot(loot.rewards, PlayerSave());
    // A stable sort keeps rewards of equal rank in the order in which the chest gave them.
    std::ranges::stable_sort(loot_, {}, RankOf);
    exchanged_ = loot.exchanged;
    Audio().FadeStopMusic();
}

int NewestChestLock::LastStep() const {
    int step = 0;
    // The most precious reward decides. Loot without cards stays at step 0.
    for (const GainedLootItemConfig& item : loot_) step = std::max(step, StepOf(item.reward));
    return step;
}

// Who opens several chests doesn't wait for them.
void NewestChestLock::ShowOpenChest() {
    Chest().Play("open");
    Part("Chest").GetRectTransform().SetAnchoredPosition({0, OpenChestY});
    // There is no climbing light here, so the rays get the colour of the best reward at once.
    SetLightColor(LastStep());
    ShowLoot();
}

void NewestChestLock::PlayOpening() {
    Chest().Play("opening", false);
    Engine::Sequence opening;
    const auto at = [&](float time, auto action) { opening.InsertCallback(time, {this, action}); };
    at(Landing, [] { Audio().PlaySfx("chest_drop"); });
    for (std::size_t i = 0; i < Rattles.size(); ++i) {
        // Each rattle is stronger than the last: 0.5, 0.75 and 1, with pitches of 0.9, 0.95 and 1.
        const float strength = 0.5f + 0.25f * static_cast<float>(i);
        at(Rattles[i], [strength] { Audio().PlaySfx("chest_rattle", 0.8f + 0.2f * strength, strength); });
    }
    // If the best reward is RARE, step 2, the light changes at 0.62, 0.84 and 1.06 and then stays.
    // How far it climbs tells the player what to expect.
    for (int step = 0; step <= LastStep(); ++step) {
        at(FirstLight + LightInterval * static_cast<float>(step), [this, step] { ShowLight(step); });
    }
    at(LidOpens, [this] { ShowLoot(); });
    auto& chest = Part("Chest").GetRectTransform();
    opening.Insert(LidOpens, Tween::AxisTo<1>(chest, &Engine::RectTransform::AnchoredPosition,
                                              &Engine::RectTransform::SetAnchoredPosition, OpenChestY, 0.4f));
    if (IsSingle()) {
        // The card is filled in while it is still hidden. ShowLoot makes it visible when the lid
        // opens, and from then on Spin moves it for the 0.5 seconds until it lands.
        Part<NewOpenedCardView>("Card/Item").Init(loot_.front(), false);
        opening.Insert(LidOpens,
                       Tween::To([] { return 0.0f; }, [this](float part) { Spin(part); }, 1.0f, CardLands - LidOpens)
                           .SetTarget(*this)
                           .SetEase(Engine::Ease::OutQuad));
        at(CardLands, [this] {
            ShowName();
            Boom();
        });
        // Only a single reward finishes with the sequence. Several take longer the more there are,
        // so their routine calls Finish itself.
        at(End, [this] { Finish(); });
    }
    opening_ = opening;
}

// The light under the lid climbs through the colours of the rarities up to that of the reward, and a tone with it.
void NewestChestLock::ShowLight(int step) {
    SetLightColor(step);
    Part("Light").SetActive(true);
    // The light grows with the step, from 0.7 at step 0 to 1.3 at step 4.
    Part("Light").SetLocalScale(Vec3(0.7f + 0.15f * static_cast<float>(step)));
    Audio().PlaySfx("chest_glow", PitchOf(step));
}

void NewestChestLock::SetLightColor(int step) const {
    Engine::Color color = CardUtils::GetRarityColor(Rarities[step]);
    for (const char* name : {"Rays/Rays", "Rays/Glow"}) Part<Engine::Image>(name).SetColor(color);
    // The rays have their colour by now, so the lower alpha applies to the light under the lid
    // only.
    color.a = LightAlpha;
    Part<Engine::Image>("Light").SetColor(color);
}

void NewestChestLock::ShowLoot() {
    PlayCardSFX();
    Part("Rays").SetActive(true);
    Part("Card").SetActive(IsSingle());
    // Several rewards appear one by one under "Many", and the place of the single card stays
    // hidden.
    if (!IsSingle()) StartRoutine(RevealMultipleItems());
}

void NewestChestLock::PlayCardSFX() {
    Part("Light").SetActive(false);
    Audio().PlaySfx("chest_open");
    if (IsSingle()) Audio().PlaySfx(SoundOf(loot_.front().reward));
}

// The card shoots out of the chest, turns twice and faces the player in the end.
void NewestChestLock::Spin(float part) {
    constexpr float HalfTurns = 4;
    SceneObject& card = Part("Card");
    const float size = CardSize * (0.2f + 0.8f * part);
    // The width follows the cosine, which looks like a turn around the vertical axis. At part
    // 0.125 the card is seen from its edge, where the minimum of 0.04 keeps it from vanishing, and
    // at part 1 it has its full width again.
    const float width = std::max(std::abs(std::cos(part * HalfTurns * std::numbers::pi_v<float>)), 0.04f);
    card.SetLocalScale(Vec3(size * width, size, 1));
    // The arc adds nothing at either end and 160 in the middle. At part 0.5 the card is at -225 +
    // 160 = -65.
    const float jump = std::sin(part * std::numbers::pi_v<float>) * 160;
    card.GetRectTransform().SetAnchoredPosition({0, std::lerp(ChestY, CardY, part) + jump});
}

void NewestChestLock::ShowName() {
    const RewardItem& reward = loot_.front().reward;
    SceneObject& ribbon = Part("Ribbon");
    ribbon.SetActive(true);
    ribbon.Require<Engine::Image>().SetSprite(
        Engine::Sprite::Find(CardUtils::GetRibbonSpriteName(Rarities.at(StepOf(reward)))));
    Part<Engine::Label>("Ribbon/Name").SetKey({reward.NameKey()});
    ribbon.SetLocalScale(Vec3(0.4f));
    Engine::ScaleTo(ribbon, 1, PopDuration).SetEase(Engine::Ease::OutBack);
}

// A duplicate turns grey and bursts into what it is exchanged for.
void NewestChestLock::Boom() {
    if (!IsDuplicate(loot_.front())) return;
    SetGrey(Part("Card"));
    ShowExchanged(SFX::GEMS);
}

void NewestChestLock::ShowExchanged(SFX sound) {
    // Without an exchange there is neither a sound nor a burst.
    if (exchanged_.empty()) return;
    Audio().PlaySfx(sound);
    Part("Exchanged").GetRectTransform().SetAnchoredPosition({0, IsSingle() ? SingleExchangedY : ExchangedY});
    for (const RewardItem& reward : exchanged_) {
        AddItem(Part("Exchanged"), reward, {.targetSize = Vec2(140), .isShowAmount = true});
    }
    BurstInto(exchanged_, Part("Burst"), Part("Burst").Position());
}

// Each card sounds a step higher than the one before.
Engine::Routine NewestChestLock::RevealMultipleItems() {
    constexpr float DURATION_PER_ITEM = 0.4f, MULTI_OPEN_SPEED_UP_COEFFICIENT = 4;
    const Engine::Template prefab = Engine::Template::Require("screens/Shop/OpenedReward");
    for (std::size_t i = 0; i < loot_.size(); ++i) {
        const GainedLootItemConfig& item = loot_[i];
        SceneObject& shown = Instantiate(prefab, &Part("Many"));
        shown.GetRectTransform().SetAnchoredPosition(PlaceOf(i, loot_.size()));
        shown.Require<NewOpenedCardView>().Init(item, true);
        shown.SetLocalScale(Vec3(0.4f));
        Engine::ScaleTo(shown, 1, PopDuration).SetEase(Engine::Ease::OutBack);
        Audio().PlaySfx(SoundOf(item.reward), PitchOf(static_cast<int>(i)));
        // The flag is read anew for each item, so a tap shortens the waits that follow from 0.4 to
        // 0.1 seconds, but not the one that is running.
        co_await Engine::Seconds(DURATION_PER_ITEM / (fastForward_ ? MULTI_OPEN_SPEED_UP_COEFFICIENT : 1));
        // The duplicate turns grey only after the wait, so that it is seen in colour first.
        if (IsDuplicate(item)) SetGrey(shown);
    }
    ShowExchanged(SFX::COINS);
    Finish();
}

void NewestChestLock::Finish() {
    isBusy_ = false;
    SetXChestsButton();
}

void NewestChestLock::HandleFullScreenButtonClicked() {
    constexpr float SINGLE_OPEN_SPEED_UP_COEFFICIENT = 2.5f;
    if (!isBusy_ || fastForward_) return;
    // Set even if the opening below keeps its speed, so one tap counts per opening and later ones
    // are ignored.
    fastForward_ = true;
    // A single card of EPIC or above keeps its full time, however often the player taps.
    if (IsSingle() &&
        StepOf(loot_.front().reward) >= StepOf({RewardItemType::CARD, 1, FuseEvolveCardIdent{{}, CardRarity::EPIC}}))
        return;
    // Sequence and figure get the same factor, or the sounds and the card would drift away from
    // the animation.
    opening_.SetTimeScale(SINGLE_OPEN_SPEED_UP_COEFFICIENT);
    Chest().SetTimeScale(SINGLE_OPEN_SPEED_UP_COEFFICIENT);
}

// Buttons for the chests that are left. None while a chest opens.
void NewestChestLock::SetXChestsButton() {
    const std::int32_t owned = PlayerSave().GetChestsSaveData().GetChestCount(chestIdToOpen_);
    // Whoever owns fewer than the maximum gets a button for just those, and with one chest left
    // only "OpenOne" remains.
    const std::int32_t many = std::min(owned, MAXIMUM_CHESTS_TO_UNLOCK_PER_OPEN);
    const bool canOpen = canChooseMore_ && !isBusy_;
    Part("OpenOne").SetActive(canOpen && hasOpened_ && owned > 0);
    Part("OpenMany").SetActive(canOpen && many > 1);
    Part<Engine::Label>("OpenMany/Content/Text").SetText(fmt::format("x{}", many));
    // The number owned is drawn only if one press can't open them all. Otherwise the button
    // already tells it.
    Part<UI::RedBadge>("Owned").Draw(owned > many ? owned : 0);
    Part("Claim").SetActive(!isBusy_ && hasOpened_);
    for (const char* name : {"OpenFirst", "Touch", "Back"}) Part(name).SetActive(!hasOpened_);
}

void NewestChestLock::Close() {
    // UNDEFINED tells the listener that the player left without opening a chest.
    if (!isBusy_) Closed(hasOpened_ ? chestIdToOpen_ : ChestId::UNDEFINED);
}

void NewestChestLock::OnDisable() {
    opening_.Kill();
    StopRoutines();
    // With the sequence and the routine stopped, Finish won't come any more, so the flag has to be
    // cleared here.
    isBusy_ = false;
}

Engine::FigureGraphic& NewestChestLock::Chest() const { return Part<Engine::FigureGraphic>("Chest"); }

}  // namespace Qarn
