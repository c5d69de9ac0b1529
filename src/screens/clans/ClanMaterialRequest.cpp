/*
 * Recommends a material to ask the clan for, and runs the panel that sends the request. Each tab
 * stands for a tier: BuildView lists that tier's materials and clears the choice, Choose marks one
 * and enables the button, and CbRequest sends it. OnEnable goes through the same steps with the
 * recommended material, so the panel opens ready to send if there is one.
 */
#include "screens/clans/ClanMaterialRequest.h"

#include <fmt/format.h>

#include <algorithm>
#include <tuple>

#include "audio/AudioManager.h"
#include "cards/Card.h"
#include "cards/FindMaterial.h"
#include "clans/ClanGifts.h"
#include "clans/ClanManager.h"
#include "config/ClanConfig.h"
#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/extensions/EngineExtensions.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

ENGINE_COMPONENT(ClanMaterialRequest);

namespace {

// Tiers count from 1, so tier 3 is Tabs[2]. The constant also limits what is recommended, so
// raising it needs another tab name and a matching part in the template.
constexpr std::int32_t HighestTier = 3;
constexpr const char* Tabs[HighestTier] = {"Common", "Rare", "Epic"};

const GameConfigs::LibMaterialDescriptorsData& Materials() {
    return Configuration().MaterialData().MaterialDescriptorData();
}

}  // namespace

// Collects what fusable cards lack, then takes the smallest by missing amount, then the higher
// tier, then the smaller total lack of the card. With 3 missing of a tier 1 material and 3 of a
// tier 2 one, the keys start (3, -1) and (3, -2), so tier 2 wins.
const MaterialDescriptor* GetRecommendedMaterial() {
    PlayerSaveData& save = PlayerSave();
    struct Candidate {
        const MaterialDescriptor* material;
        std::int32_t missing, deficitOfCard;
    };
    std::vector<Candidate> candidates;
    for (const Card* card : save.GetFuseEvolveCardSaveData().GetAllCards()) {
        if (!card->IsFusePossible()) continue;
        const std::size_t first = candidates.size();
        std::int32_t deficit = 0;
        for (const auto& cost : card->GetUpgradeCost().materials) {
            const MaterialDescriptor* material = FindMaterial(cost.id);
            const std::int32_t missing = cost.count - save.GetMaterial(cost.id);
            // Owning more than the cost makes missing negative, which is skipped like 0. Skipped
            // materials don't add to the card's deficit either.
            if (!material || material->materialTier > HighestTier || missing < 1) continue;
            candidates.push_back({material, missing, 0});
            deficit += missing;
        }
        // The deficit is complete only after all costs of the card were seen, so its candidates,
        // from first on, get it afterwards.
        for (std::size_t i = first; i < candidates.size(); ++i) candidates[i].deficitOfCard = deficit;
    }
    if (!candidates.empty()) {
        return std::ranges::min_element(candidates, {},
                                        [](const Candidate& candidate) {
                                            return std::tuple(candidate.missing, -candidate.material->materialTier,
                                                              candidate.deficitOfCard);
                                        })
            ->material;
    }
    const MaterialDescriptor* rarest = nullptr;
    for (const MaterialDescriptor* material : Materials().GetDescriptors(MaterialCategory::LEVEL_UP)) {
        if (material->materialTier > HighestTier) continue;
        // The strict comparison keeps the earlier material when two stocks are equal. The result
        // stays null if no material has a permitted tier.
        if (!rarest || save.GetMaterial(material->materialId) < save.GetMaterial(rarest->materialId)) rarest = material;
    }
    return rarest;
}

void ClanMaterialRequest::OnCreate() {
    for (std::int32_t tier = 1; tier <= HighestTier; ++tier) {
        Part<Engine::Toggle>(Tabs[tier - 1]).Changed.Add(this, [this, tier](bool isOn) {
            // A tab that is switched off reports a change too, and must not rebuild the list.
            if (isOn) BuildView(tier);
        });
    }
    Part<Engine::Button>("Request").Clicked.Add(this, &ClanMaterialRequest::CbRequest);
}

void ClanMaterialRequest::OnEnable() {
    if (!GameManager::PlayerSave()) return;  // where all templates are shown
    for (std::int32_t tier = 1; tier <= HighestTier; ++tier) Part(Tabs[tier - 1]).SetActive(GetRequestCount(tier) > 0);
    const MaterialDescriptor* recommended = GetRecommendedMaterial();
    const std::int32_t tier = recommended ? recommended->materialTier : 1;
    Part<Engine::Toggle>(Tabs[tier - 1]).SetOn(true);
    // Called directly as well, so that amounts are current even if the tab was already on. It has
    // to come before Choose, because it clears the choice.
    BuildView(tier);
    if (recommended) Choose(*recommended);
}

void ClanMaterialRequest::BuildView(std::int32_t tier) {
    chosen_ = nullptr;
    Part<Engine::Button>("Request").SetInteractable(false);
    Part<Engine::Label>("Request/Content/Text").SetKey({"UI_CLANLAYER_REQUEST_COUNT"}, {GetRequestCount(tier)});
    Part<Engine::Label>("Hint").SetKey({"UI_CLANLAYER_REQUEST_HELP_TEXT"});
    // Removes the old items at once, so that a Choose right after this finds just the new ones.
    Brimwick::Extensions::DestroyChildrenImmediate(Part("Materials"));
    for (const MaterialDescriptor* material : Materials().GetDescriptors(MaterialCategory::LEVEL_UP)) {
        if (material->materialTier != tier) continue;
        Engine::SceneObject& item = Instantiate(itemPrefab_, &Part("Materials"));
        // Choose finds the item to tick by this name.
        item.SetName(material->materialKey);
        const std::int32_t owned = PlayerSave().GetMaterial(material->materialId);
        item.Part<ResourceItemView>("Item").Init(
            {.type = RewardItemType::MATERIAL, .count = owned, .id = material->materialId},
            {.isShowAmount = true,
             .forceAmount = true,
             .customInteraction = {this, [this, material](ResourceItemView&) {
                                       Audio().PlaySfx(SFX::BUTTON2);
                                       Choose(*material);
                                   }}});
    }
}

void ClanMaterialRequest::Choose(const MaterialDescriptor& material) {
    // Keeps a pointer, so the descriptor has to outlive the choice; the callers pass entries of
    // the library.
    chosen_ = &material;
    for (const auto& item : Part("Materials").Children()) {
        item->Part("Tick").SetActive(item->Name() == material.materialKey);
    }
    Part<Engine::Label>("Hint").SetKey({material.title});
    Part<Engine::Button>("Request").SetInteractable(GetRequestCount(material.materialTier) > 0);
}

void ClanMaterialRequest::CbRequest() {
    if (!chosen_) return;
    // Copied, because another tab may clear chosen_ before the answer arrives.
    const std::string key = chosen_->materialKey;
    Server()
        .ClanRequestResource(key, GetRequestCount(chosen_->materialTier))
        .Then(&Clans().Login(),
              [key] {
                  // This step is tied to the login and uses nothing of the panel, unlike the next
                  // one. A failed request skips both.
                  PlayerSaveData& save = PlayerSave();
                  save.GetPlayerTracker().SetLatestMaterialKey(key);
                  // The player is reminded then.
                  save.GetClanSaveData().SetTimestampNextResourceRequestAvailableAt(
                      Now().UnixSeconds() + ClanConfig::ClanMaterialRequestWaitingPeriod);
              })
        .Then(this,
              [this] {
                  Clans().ForceUpdateOfClanInfo();
                  // A player who has moved on to another view meanwhile isn't pulled back to the
                  // chat.
                  if (Object().IsActive()) SwitchView(View::CHAT);
              })
        .Catch([](std::exception_ptr) {});
}

void ClanMaterialRequest::Fields(Engine::FieldReader& f) { f("itemPrefab", itemPrefab_); }

}  // namespace Qarn
