/*
 * Fills a popup with a task's sentence, picture and reward and, if the clan's quests are given,
 * its progress and best contributors. ListContributors picks the lines from the players' boards,
 * and Init makes the window taller to fit them. If there are none, the window keeps its size and
 * the progress stays hidden.
 */
#include "screens/clanquests/tasks/ClanQuestsTaskDetailsPopup.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/layout/RectTransform.h"
#include "localization/FormatUtils.h"
#include "screens/clanquests/tasks/ClanQuestsBoxModule.h"
#include "screens/clanquests/tasks/ClanQuestsProgressBar.h"
#include "screens/clanquests/tasks/ClanQuestsTaskText.h"
#include "ui/PopupManager.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Label;

ENGINE_COMPONENT(ClanQuestsTaskDetailsPopup);

std::vector<ClanQuestsTaskDetailsPopup::Contributor> ClanQuestsTaskDetailsPopup::ListContributors(
    const ClanQuests& quests, std::size_t row, std::size_t slot) {
    std::vector<Contributor> contributors;
    for (const ClanQuestsPlayer& player : quests.players) {
        const std::int64_t value = player.board.GetValueForRow(row, slot);
        // Members who have done nothing get no line.
        if (value > 0) contributors.push_back({player.userName, value, player.playerIsSelf});
    }
    // Those with equal values stay in the order of `quests.players`.
    std::ranges::stable_sort(contributors, std::greater(), &Contributor::value);
    if (contributors.size() <= MAX_CONTRIBUTORS) return contributors;
    const auto rest = contributors.begin() + MAX_CONTRIBUTORS;
    // Looks only behind the first five, since a player among them is on the list already.
    const auto self = std::find_if(rest, contributors.end(), [](const Contributor& each) { return each.isSelf; });
    std::vector<Contributor> shown(contributors.begin(), rest);
    // A player in seventh place gives seven lines: the best five, "-", and their own. The "-" has
    // the value 0, for which Init writes no number.
    if (self != contributors.end()) shown.insert(shown.end(), {{"-"}, *self});
    return shown;
}

void ClanQuestsTaskDetailsPopup::Init(const ClanQuestsSetupSlot& slot, const ClanQuests* quests, std::size_t row,
                                      std::size_t index) {
    const Brimwick::LocTextConfig task = DescribeTask(*slot.quest);
    Part<Label>("Task").SetKey({task.textKey}, task.textArgs);
    Part<ClanQuestsBoxModule>("Subject").DrawQuestBoxModule(*slot.quest);
    Part("Reward").SetActive(slot.reward != nullptr);
    if (slot.reward) {
        Part<ResourceItemView>("Reward").Init(
            *slot.reward, {.isShowAmount = true, .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
    }
    // No quests give an empty list, so the return below also guards the use of `*quests` further
    // down.
    const auto contributors = quests ? ListContributors(*quests, row, index) : std::vector<Contributor>();
    Part("Progress").SetActive(!contributors.empty());
    if (contributors.empty()) return;
    constexpr float BarHeight = 104, LineHeight = 76;
    auto& window = Part("Window").GetRectTransform();
    // Three lines add 104 + 76 * 3 = 332 to the height. This builds on the present size, so it
    // expects a window that hasn't been enlarged yet.
    window.SetSize(
        {window.Size().x, window.Size().y + BarHeight + LineHeight * static_cast<float>(contributors.size())});
    Part<ClanQuestsProgressBar>("Bar").SetValues(ClanQuestsSlotValues::Of(*quests, row, index), slot.quest->total);
    for (const Contributor& contributor : contributors) {
        const Engine::SceneObject& line = Instantiate(contributorPrefab_, &Part("Contributors"));
        line.Part<Label>("Name").SetText(contributor.username);
        // Listed members have more than 0, so only the "-" line is left without a number.
        line.Part<Label>("Value").SetText(contributor.value > 0 ? FormatUtils::FormatNumber(contributor.value) : "");
        line.Part("Self").SetActive(contributor.isSelf);
    }
}

void ClanQuestsTaskDetailsPopup::Fields(Engine::FieldReader& f) {
    // The base class reads its own fields from the same template.
    CustomClosablePopup::Fields(f);
    f("contributorPrefab", contributorPrefab_);
}

// With the default arguments, the popup shows only the task and its reward.
ClanQuestsTaskDetailsPopup& OpenClanQuestsTaskDetailsPopup(const ClanQuestsSetupSlot& slot, const ClanQuests* quests,
                                                           std::size_t row, std::size_t index) {
    return UI::OpenPopup<ClanQuestsTaskDetailsPopup>(slot, quests, row, index);
}

}  // namespace Qarn
