/*
 * Lets the player put together a clan emblem from its parts. The preview holds the working state:
 * the button of each part opens a second popup, whose answer comes back through Show, and Show
 * redraws the preview and the small emblem on each button. The random buttons change the preview
 * directly and then call Show to bring the buttons into line. The result leaves through
 * EmblemUpdated only when Apply is tapped, so closing in another way reports nothing.
 */
#include "screens/clans/ClanEmblemConfigPopup.h"

#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Button.h"
#include "ui/PopupManager.h"
#include "ui/clans/ClanEmblem.h"

namespace Qarn {

using Engine::Button;
using TypeOfChange = ClanEmblemIconPopup::TypeOfChange;

ENGINE_COMPONENT(ClanEmblemConfigPopup);
ENGINE_COMPONENT(ClanEmblemIconPopup);

// The parts of an emblem that can be chosen, each with a button that shows it.
static constexpr std::pair<const char*, TypeOfChange> Choices[] = {{"ChooseShield", TypeOfChange::IconShield},
                                                                   {"ChooseSymbol", TypeOfChange::IconSymbol},
                                                                   {"ShieldColor", TypeOfChange::ColorShield},
                                                                   {"FirstColor", TypeOfChange::ColorSymbol1},
                                                                   {"SecondColor", TypeOfChange::ColorSymbol2}};

void ClanEmblemConfigPopup::Init(const ClanEmblemInfo& emblem) {
    auto& preview = Part<ClanEmblem>("Preview");
    Show(emblem);
    for (const auto& [button, change] : Choices) {
        Part<Button>(button).Clicked.Add(this, [this, &preview, change] {
            // The emblem is read from the preview at the tap, not when Init runs, so each choice
            // builds on the earlier ones.
            UI::OpenPopup<ClanEmblemIconPopup>(preview.Info(), change)
                .ChosenInfo.Add(this, &ClanEmblemConfigPopup::Show);
        });
    }
    const auto randomize = [&](const char* button, void (ClanEmblem::*change)()) {
        Part<Button>(button).Clicked.Add(this, [this, &preview, change] {
            (preview.*change)();
            Show(preview.Info());
        });
    };
    randomize("RandomIcons", &ClanEmblem::RandomizeIcons);
    randomize("RandomColors", &ClanEmblem::RandomizeColors);
    Part<Button>("Apply").Clicked.Add(this, [this, &preview] {
        EmblemUpdated(preview.Info());
        Close();
    });
}

void ClanEmblemConfigPopup::Show(const ClanEmblemInfo& emblem) {
    const ClanEmblemInfo shown = emblem;  // may be that of the preview
    Part<ClanEmblem>("Preview").SetInfo(shown);
    for (const auto& [button, change] : Choices) Part(button).Part<ClanEmblem>("Emblem").SetInfo(shown);
}

void ClanEmblemIconPopup::Init(const ClanEmblemInfo& emblem, TypeOfChange change) {
    // Indexed by the value of TypeOfChange, so the order here has to follow that enum.
    // ColorShield, its third name, has index 2 and picks colorShield.
    constexpr std::int32_t ClanEmblemInfo::* Parts[] = {&ClanEmblemInfo::shield, &ClanEmblemInfo::emblem,
                                                        &ClanEmblemInfo::colorShield, &ClanEmblemInfo::colorEmblemA,
                                                        &ClanEmblemInfo::colorEmblemB};
    const auto part = Parts[static_cast<std::size_t>(change)];
    const bool isFigure = change == TypeOfChange::IconShield || change == TypeOfChange::IconSymbol;
    // The limit itself is not offered: a limit of 3 would give the variants 0, 1 and 2.
    const std::int32_t count = isFigure ? ClanEmblem::MAX_FIGURE_INDEX : ClanEmblem::MAX_COLOR_INDEX;
    for (std::int32_t i = 0; i < count; ++i) {
        ClanEmblemInfo variant = emblem;
        variant.*part = i;
        const Engine::SceneObject& choice = Instantiate(choicePrefab_, &Part("Choices"));
        choice.Part<ClanEmblem>("Emblem").SetInfo(variant);
        // Compares whole emblems. As only one part differs between variants, the tick marks the
        // one that equals the present choice.
        choice.Part("Tick").SetActive(variant == emblem);
        // The variant is captured by value, because it ends with this turn of the loop.
        choice.Require<Button>().Clicked.Add(this, [this, variant] {
            ChosenInfo(variant);
            Close();
        });
    }
}

void ClanEmblemIconPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f("choicePrefab", choicePrefab_);
}

ClanEmblemConfigPopup& OpenClanEmblemConfigPopup(const ClanEmblemInfo& emblem) {
    return UI::OpenPopup<ClanEmblemConfigPopup>(emblem);
}

}  // namespace Qarn
