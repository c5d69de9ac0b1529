/*
 * Shows one slot of the board in one of three states, each with its own template under "Content".
 * Init keeps the slot's data and swaps the content; the bar and the gain can then be updated
 * without another Init. A click is passed on with the view itself, so that the listener can ask it
 * for its slot.
 */
#include "screens/clanquests/tasks/ClanQuestsSlotView.h"

#include <fmt/format.h>

#include "animation/SpriterCharmapSupportInSpine.h"
#include "combat/units/UnitType.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "screens/clanquests/tasks/ClanQuestsBoxModule.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Label;

ENGINE_COMPONENT(ClanQuestsSlotView);

// Builds a unit from the member's equipment just to learn the names of its skins, then applies
// them to the figure in that order. Only `basicMapping` is read from the unit, whose level is 1.
void DressFigure(Engine::FigureGraphic& figure, const ClanQuestsPlayer& player) {
    EquipmentSetup equipment;
    for (const auto& [slot, card] : player.avatarSetup.GetAvatarSetup()) equipment.Set(slot, card.get());
    for (const std::string& skin : UnitType::CreateAvatarUnit(1, equipment).basicMapping) {
        SpriterCharmapSupportInSpine::ApplySkinByName(figure, skin);
    }
}

void ClanQuestsSlotView::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this, [this] { Clicked(*this); });
}

// The old content is destroyed at once, not later, so that no part of it can be found by name when
// the new one is filled.
Engine::SceneObject& ClanQuestsSlotView::ReplaceContent(const char* prefab) const {
    Engine::SceneObject& content = Part("Content");
    Brimwick::Extensions::DestroyChildrenImmediate(content);
    return Instantiate(Engine::Template::Require(prefab), &content);
}

void ClanQuestsSlotView::Init(ViewState state, const ClanQuestsSetupSlot& slot, const ClanQuestsSlotValues& values,
                              const ClanQuestsPlayer* topContributor) {
    // Must come first, since SetProgressBar takes the total from it.
    slot_ = slot;
    if (state == ViewState::Incomplete) {
        const Engine::SceneObject& task = ReplaceContent("screens/ClanQuests/Task");
        task.Part<ClanQuestsBoxModule>("Subject").DrawQuestBoxModule(*slot.quest);
        return SetProgressBar(values, false);
    }
    if (state == ViewState::Claimable) {
        const Engine::SceneObject& ready = ReplaceContent("screens/ClanQuests/Ready");
        // Without a reward, the part stays as the template has it.
        if (slot.reward) ready.Part<ResourceItemView>("Reward").Init(*slot.reward, {.isShowAmount = true});
        return;
    }
    const Engine::SceneObject& done = ReplaceContent("screens/ClanQuests/Done");
    // The hero is hidden and the name emptied if there is no top contributor; the figure is
    // dressed only for a real one.
    done.Part("Hero").SetActive(topContributor != nullptr);
    done.Part<Label>("Name").SetText(topContributor ? topContributor->userName : "");
    if (topContributor) DressFigure(done.Part<Engine::FigureGraphic>("Hero"), *topContributor);
}

// Needs an earlier Init with a slot that has a quest.
void ClanQuestsSlotView::SetProgressBar(const ClanQuestsSlotValues& values, bool animate) const {
    Part<ClanQuestsProgressBar>("Bar").SetValues(values, slot_.quest->total, animate);
}

void ClanQuestsSlotView::SetIncrementValueText(std::int64_t increment) const {
    Engine::SceneObject& text = Part("Gain");
    // An increment of 0 hides the text, which also clears a gain shown before when the server has
    // accepted nothing.
    text.SetActive(increment > 0);
    text.Part<Label>("Number").SetText(fmt::format("+{}", FormatUtils::FormatNumber(increment)));
    // Each call starts again from nothing, so a corrected number pops up anew.
    text.SetLocalScale(Engine::Vec3(0));
    Engine::ScaleTo(text, 1, SCALE_TEXT_DURATION);
}

}  // namespace Qarn
