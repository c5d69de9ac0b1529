/*
 * Fills a book with the enemies that the save knows, sorted and grouped under faction marks.
 * ShowMenu collects them in known_ and adds a mark for each group that has any; a mark that is
 * switched on calls FilterUnits, which copies its enemies to shown_ and builds a page for each.
 * ShowPage then writes the texts and values of one enemy. Page numbers are indices into shown_, so
 * the pages and that list must be rebuilt together. HideMenu removes what was built, and the next
 * ShowMenu starts anew.
 */
#include "screens/cards/BestiaryGameStateController.h"

#include <algorithm>
#include <string>
#include <tuple>
#include <utility>

#include "battle/units/views/UnitUiView.h"
#include "combat/units/UnitType.h"
#include "engine/input/Gestures.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/PageView.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/extensions/EngineExtensions.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "ui/attributes/AttributeViewsHolder.h"

namespace Qarn {

using Brimwick::Extensions::DestroyChildrenImmediate;
using Engine::Label, Engine::SceneObject, Engine::Template, Engine::Toggle;

ENGINE_COMPONENT(BestiaryGameStateController);

namespace {

// The factions with a mark of their own, in its order. The last one is for all others.
constexpr std::pair<const char*, FactionTypeMask> Marks[] = {
    {"best_fact_mino", FactionTypeMask::MINO},     {"best_fact_undead", FactionTypeMask::UNDEAD},
    {"best_fact_bird", FactionTypeMask::BIRD},     {"best_fact_wyrm", FactionTypeMask::LAVA},
    {"best_fact_iron", FactionTypeMask::IRON},     {"best_fact_orc", FactionTypeMask::ORC},
    {"best_fact_slime", FactionTypeMask::SLIME},   {"best_fact_yeti", FactionTypeMask::YETI},
    {"best_fact_boar", FactionTypeMask::BOAR},     {"best_fact_cat", FactionTypeMask::CAT},
    {"best_fact_cnycat", FactionTypeMask::CNYCAT}, {"best_fact_bee", FactionTypeMask::BEE},
    {"best_fact_neutral", FactionTypeMask::OTHER},
};

// In which order the enemies of several factions stand under one mark.
int SortRank(FactionType faction) {
    // The index is the number of the faction and the value its place. Faction 4 has rank 5 and
    // faction 8 has rank 4, so 8 comes before 4; faction 5 has rank 14 and comes last. A number
    // beyond the table gets rank 0 and stands with the first.
    constexpr int Ranks[] = {0, 1, 2, 3, 5, 14, 7, 8, 4, 6, 9, 10, 11, 12, 13};
    const auto index = static_cast<std::size_t>(faction);
    return index < std::size(Ranks) ? Ranks[index] : 0;
}

bool Contains(FactionTypeMask factions, FactionType faction) {
    // One shared bit is enough, so a mark can cover several factions.
    return (factions & FactionTypeUtils::GetFactionTypeMask(faction)) != FactionTypeMask::NONE;
}

}  // namespace

Engine::PageView& BestiaryGameStateController::Pages() const { return Part<Engine::PageView>("Enemies"); }

void BestiaryGameStateController::OnCreate() {
    MenuGameStateController::OnCreate();
    Pages().PageChanged.Add(this, &BestiaryGameStateController::ShowPage);
}

void BestiaryGameStateController::ObtainData(const std::shared_ptr<IGameStateData>& data) {
    if (const auto bestiary = std::dynamic_pointer_cast<BestiaryGameStateData>(data)) {
        powerLevel_ = bestiary->powerLevel;
    }
}

void BestiaryGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    FindKnownEnemies();
    Part("Book").SetActive(!known_.empty());
    Part("Empty").SetActive(known_.empty());
    // Skipped for an empty book, because the way through FilterUnits ends in ShowPage(0), which
    // needs at least one enemy.
    if (!known_.empty()) AddFactions();
}

void BestiaryGameStateController::HideMenu() {
    for (const char* list : {"Factions", "Pages", "Dots"}) DestroyChildrenImmediate(Part(list));
    // The level holds for one visit. Without the reset, a later visit that brings no data would
    // show values for the old level.
    powerLevel_ = BestiaryGameStateData::DEFAULT_BESTIARY_POWER_LEVEL;
    MenuGameStateController::HideMenu();
}

// A save can know enemies of a newer version of the game.
void BestiaryGameStateController::FindKnownEnemies() {
    known_.clear();
    for (const std::string& id : PlayerSave().GetBestiaryProgress().KnownEnemyIds()) {
        const UnitType* type = UnitType::HasBestiaryUnitType(id) ? UnitType::GetBestiaryUnitType(id) : nullptr;
        if (type) known_.push_back(type);
    }
    std::ranges::sort(known_, {}, [](const UnitType* type) {
        // Compared from left to right: the rank of the faction, then the order within it, then the
        // name. The name settles ties, so they do not depend on the order in the save.
        return std::tuple(SortRank(type->BestiaryFaction()), type->bestiarySortOrder, std::string_view(type->name));
    });
}

void BestiaryGameStateController::AddFactions() {
    const Template mark = Template::Require("screens/Bestiary/Faction");
    Toggle* first = nullptr;
    for (const auto& [sprite, factions] : Marks) {
        const auto isHere = [&](const UnitType* type) { return Contains(factions, type->BestiaryFaction()); };
        // A mark without known enemies is left out, so switching on a mark does not lead to an
        // empty list.
        if (std::ranges::none_of(known_, isHere)) continue;
        SceneObject& added = Instantiate(mark, &Part("Factions"));
        added.SetName(sprite);
        const Engine::Sprite icon = Engine::Sprite::Find(std::string("attributes/") + sprite);
        for (const char* state : {"Plain", "Lit"}) {
            added.Part(state).Part<Engine::Image>("Icon").SetSprite(icon);
        }
        auto& toggle = added.Require<Toggle>();
        toggle.Changed.Add(this, [this, factions](bool on) {
            // Changing marks can report both the old one going off and the new one going on;
            // reacting to the latter alone builds the pages once.
            if (on) FilterUnits(factions);
        });
        if (!first) first = &toggle;
    }
    // Switching on the first mark fills the book through its Changed handler. If no mark fits the
    // known enemies, there is nothing to switch on, and the pages are built directly.
    first ? first->SetOn(true) : FilterUnits(FactionTypeMask::ALL);
}

void BestiaryGameStateController::FilterUnits(FactionTypeMask factions) {
    shown_.clear();
    std::ranges::copy_if(known_, std::back_inserter(shown_),
                         [&](const UnitType* type) { return Contains(factions, type->BestiaryFaction()); });
    // The old pages and dots belong to the former shown_ and must go before the new ones are
    // added.
    for (const char* list : {"Pages", "Dots"}) DestroyChildrenImmediate(Part(list));
    const Template page = Template::Require("screens/Bestiary/Enemy");
    const Template dot = Template::Require("ui/controls/PageDot");
    for (int i = 0; i < static_cast<int>(shown_.size()); ++i) {
        SceneObject& added = Instantiate(page);
        auto& picture = added.Part<UnitUiView>("Picture");
        picture.InitBestiary(*shown_[i], false);
        picture.ShrinkTallUnit(*shown_[i], 42);
        // The index is captured by value, as the handler outlives the loop. It stays right because
        // a new filter replaces the pages as well.
        added.Require<Engine::TapGesture>().Tapped.Add(this, [this, i](Engine::Gesture&) { Pages().GoTo(i); });
        // A single enemy gets no dot, as there is nowhere to turn the page.
        if (shown_.size() > 1) Instantiate(dot, &Part("Dots"));
        Pages().AddPage(added);
    }
    Pages().ShowPage(0);
    // Called directly, so the texts of the new first enemy do not depend on PageChanged being
    // raised for page 0.
    ShowPage(0);
}

void BestiaryGameStateController::ShowPage(int page) {
    // Throws std::out_of_range if the page is not in shown_.
    const UnitType& type = *shown_.at(page);
    Part<Label>("Name").SetKey({type.bestiaryTitleKey});
    Part<Label>("Info").SetKey({type.bestiaryInfoKey});
    // Kills are looked up under reportType if there is one, otherwise under the name. Types with
    // the same reportType therefore show the same number.
    Part<Label>("Kills").SetKey(
        {"UI_BESTIARY_KILLS"},
        {PlayerSave().GetPlayerTracker().UnitKills(type.reportType.empty() ? type.name : type.reportType)});
    // The crest goes by the faction field, whereas the mark and the order go by BestiaryFaction().
    Part<Engine::Image>("Crest").SetSprite(
        Engine::Sprite::Find("attributes/" + std::string(FactionTypeUtils::GetFactionShieldSpriteName(type.faction))));
    Part<AttributeViewsHolder>("Sheet").DrawEnemyAttributes(type, powerLevel_);
    Part<Engine::ScrollView>("Values").SetPosition({0, 1});
}

}  // namespace Qarn
