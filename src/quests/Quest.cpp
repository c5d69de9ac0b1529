/*
 * Turns saved JSON into quests, counts game events for them and builds their texts. The QuestKind
 * row of a quest's type steers nearly all of it: its bits say which fields are saved, compared and
 * shown, and its function pointers add what the bits can't express. Report passes an event through
 * IsAbout, and only a match changes count or isFlagSet. Steps turns these fields, or the player's
 * save, into a pair of done and all, from which Progress and ProgressText are made.
 */
#include "quests/Quest.h"

#include <fmt/format.h>

#include <algorithm>

#include "cards/Card.h"
#include "cards/CardUtils.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "combat/FactionTypeUtils.h"
#include "combat/units/UnitType.h"
#include "config/LibCampaignsData.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonFields.h"
#include "engine/base/Text.h"
#include "framework/Logging.h"
#include "localization/LocalizationManager.h"
#include "map/WorldMapData.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"

namespace Qarn {

// The id must be read before the quest is made, because it gives the type, and Fields needs the
// type to know which keys to read.
std::unique_ptr<Quest> Quest::CreateFromJson(const Json& json) {
    std::string id;
    JSONObjectUtils::GetField(json, id, "Id");
    const QuestKind* kind = QuestKind::Find(id);
    if (!kind) {
        Brimwick::Logging::LogErrorFormat("Quest id {0} is not supported by quest factory.", id);
        return nullptr;
    }
    auto quest = std::make_unique<Quest>(kind->type);
    quest->Load(json);
    return quest;
}

// The same list serves loading and saving, so a key can't differ between them. The id is only
// written here: by the time a quest loads, CreateFromJson has already set its type.
void Quest::Fields(JsonFields& f) {
    const QuestKind& kind = Kind();
    if (!f.IsLoading()) {
        std::string id(kind.id);
        f("Id", id);
    }
    if (kind.Has(QuestKind::TOTAL)) f("Count", count)("Total", total);
    if (kind.Has(QuestKind::FACTION)) f("Faction", faction);
    if (kind.Has(QuestKind::UNIT_TYPE)) f("UnitTypeKey", unitTypeKey);
    if (kind.Has(QuestKind::CARD)) f("CardBaseId", cardBaseId);
    if (kind.Has(QuestKind::CARD_GROUP)) f("CardGroup", cardGroup);
    if (kind.Has(QuestKind::RAID_GRADE)) f("RaidGradeKey", raidGradeKey);
    if (kind.Has(QuestKind::RARITY)) f("CardRarity", rarity);
    if (kind.Has(QuestKind::CHEST)) f("ChestId", chestId);
    if (kind.Has(QuestKind::CAMPAIGN)) f("CampaignId", campaignId);
    if (kind.Has(QuestKind::USES)) f("UsesCount", usesCount);
    // Counted quests don't save the flag, as IsCompleted compares count with total for them.
    if (!kind.Has(QuestKind::TOTAL)) f("Complete", isFlagSet);
}

// --- Progress

namespace {

// Returns levels won and levels in all. An unknown campaign gives 0 of 1, so it is never taken for
// completed; one that hasn't been played gives 0 of its levels.
std::pair<std::int32_t, std::int32_t> LevelsOfCampaign(const std::string& id) {
    const GameConfigs::LibCampaign* campaign = Configuration().CampaignsData().GetCampaignWithCampaignId(id);
    if (!campaign) return {0, 1};
    const CampaignProgress* played = PlayerSave().GetCampaignModeProgress().GetCampaignProgress(id);
    return {played ? played->worldProgress.GetNumberWonLevels() : 0, WorldMapData::Get(campaign->file).GetNLevels()};
}

std::pair<std::int32_t, std::int32_t> DaysOfMonth() {
    const Engine::DateTime today = Today();
    // Goes back to the first of the month: on the 15th, 14 days. A month on from there is the next
    // first, so the difference is the length of the month, such as 30 in April.
    const Engine::DateTime month = today - Engine::TimeSpan::FromDays(today.Day() - 1);
    const std::int32_t days = (month.AddMonths(1) - month).Days();
    return {PlayerSave().GetAttendanceRewardsProgress().CurrentMonthAttendanceCount(), days};
}

}  // namespace

std::pair<std::int32_t, std::int32_t> Quest::Steps() const {
    if (Kind().Has(QuestKind::TOTAL)) return {count, total};
    // The flag is tested before the save, so that a perfect attendance stays 1 of 1 when a new
    // month starts the count of days again. Linking an account has no steps in the save, so it is
    // 0 of 1 until the flag is set.
    if (isFlagSet || type == QuestTemplateType::LinkAccount) return {isFlagSet, 1};
    return Kind().Has(QuestKind::CAMPAIGN) ? LevelsOfCampaign(campaignId) : DaysOfMonth();
}

float Quest::Progress() const {
    const auto [done, all] = Steps();
    // A total below 1 gives 0 instead of a division by zero.
    return all < 1 ? 0 : std::clamp(static_cast<float>(done) / static_cast<float>(all), 0.0f, 1.0f);
}

// Every bit of the kind must match, so a quest for a faction and a card needs both in the same
// report. Kinds with FACTION or UNIT_TYPE need a report that has a unit, whereas a missing card
// just doesn't match.
bool Quest::IsAbout(const QuestReport& report) const {
    const QuestKind& kind = Kind();
    if (kind.event != report.event) return false;
    const FuseEvolveCardDescriptor* card = report.card ? &report.card->CardDescriptor() : nullptr;
    if (kind.Has(QuestKind::FACTION) && report.unit->faction != faction) return false;
    // A quest without a unit type matches no unit, even one whose reportType is empty too.
    if (kind.Has(QuestKind::UNIT_TYPE) && (unitTypeKey.empty() || report.unit->reportType != unitTypeKey)) return false;
    if (kind.Has(QuestKind::CARD) && (!card || card->base.baseId != cardBaseId)) return false;
    if (kind.Has(QuestKind::CARD_GROUP) && (!card || card->base.group != cardGroup)) return false;
    if (kind.Has(QuestKind::RARITY) && (!card || card->rarity != rarity)) return false;
    if (kind.Has(QuestKind::CHEST) && report.chestId != chestId) return false;
    // A report without a grade is unequal to any grade, so battles outside raids are turned away
    // here.
    if (kind.Has(QuestKind::RAID_GRADE) && report.raidGrade != raidGradeKey) return false;
    if (kind.Has(QuestKind::USES)) {  // counts once in a battle
        const auto isSubject = [&](const Card* used) {
            const FuseEvolveCardBaseDescriptor& base = used->CardDescriptor().base;
            return kind.Has(QuestKind::CARD) ? base.baseId == cardBaseId : base.group == cardGroup;
        };
        // Tests for equality, not for "at least": with usesCount 3, a report with three matching
        // uses counts, but one with two or four doesn't.
        if (std::ranges::count_if(report.usedCards, isSubject) != usesCount) return false;
    }
    return !kind.condition || kind.condition(*this, report);
}

void Quest::Report(const QuestReport& report) {
    if (IsCompleted() || !IsAbout(report)) return;
    isFlagSet = true;
    // Adds no more than is left: at 8 of 10, an amount of 5 adds 2. Quests without a total stay at
    // 0 of 0 and rely on the flag.
    count += std::min(report.amount, total - count);
}

// Sets both fields, so that IsCompleted is true whether the kind counts or not.
void Quest::Complete() {
    isFlagSet = true;
    count = total;
}

void Quest::UpdateFromPlayerSave() {
    if (!Kind().countInSave) return;
    const std::int32_t done = Kind().countInSave(*this, PlayerSave());
    // Replaces the count instead of adding to it, so a second call doesn't count the same deeds
    // twice, but what Report had counted is lost. The flag, in contrast, is never taken back.
    count = std::min(done, total);
    isFlagSet = isFlagSet || done > 0;
}

// --- Texts

namespace {

// The parts of text keys for quests that ask to use cards.
struct UseWords {
    CardGroup group;
    const char *verb, *noun, *done;
};
// The words fill {0}, {1} and {2} of a key, in this order. The first row also stands in for a
// group that has none.
constexpr UseWords USE_WORDS[] = {
    {CardGroup::TOWER, "BUILD", "TOWERS", "BUILT"},
    {CardGroup::SPELL, "CAST", "SPELLS", "CAST"},
    {CardGroup::UNIT, "DEPLOY", "HEROES", "DEPLOYED"},
};

const FuseEvolveCardBaseDescriptor* FindBase(CardBaseId id) { return CardLibrary().GetCardBaseDescriptor(id); }

// Returns the key with the words for the cards of the quest, such as QUEST_TEXT_BUILD_TOWERS_1D_TIMES.
std::string KeyFor(const Quest& quest, std::string_view key) {
    if (quest.Kind().event != QuestEvent::CardUse) return std::string(key);
    const FuseEvolveCardBaseDescriptor* base = FindBase(quest.cardBaseId);
    // A quest for one card takes the group from that card. If the card is unknown, the quest's own
    // cardGroup is used, which is TOWER unless it was set.
    const CardGroup group = quest.Kind().Has(QuestKind::CARD) && base ? base->group : quest.cardGroup;
    const UseWords* words = std::ranges::find(USE_WORDS, group, &UseWords::group);
    if (words == std::end(USE_WORDS)) {
        Brimwick::Logging::LogErrorFormat("Undefined card group {0} for quest text", Engine::Enum::Describe(group));
        words = USE_WORDS;
    }
    // The key is only known at run time, so a wrong placeholder in the table throws here instead
    // of failing the build. Keys without placeholders come out unchanged.
    return fmt::format(fmt::runtime(key), words->verb, words->noun, words->done);
}

// Returns UI_RAID_HARD for Hard.
std::string GradeKey(RaidGradeKey grade) { return "UI_RAID_" + Engine::ToUpper(Engine::Enum::Name(grade)); }

}  // namespace

// The order of the arguments is a contract with the numbers in the title keys: the total first,
// then the subjects in the order of the tests below. For KillFactionCard these are total, faction
// and card, as in 1D, 2S and 3S.
Brimwick::LocTextConfig Quest::Title() const {
    const QuestKind& kind = Kind();
    if (kind.event == QuestEvent::None) return {"QUEST_TEXT_OUTDATED"};
    const auto translate = [](std::string_view key) { return LocalizationManager::Instance().Translate(key); };
    Engine::TextArguments arguments;
    const auto addCard = [&] {
        const FuseEvolveCardBaseDescriptor* base = FindBase(cardBaseId);
        if (kind.Has(QuestKind::CARD)) arguments.emplace_back(translate(base ? base->title : ""));
    };
    // Card uses have the total last: UseCardSingle gives card, uses and total. For a group there
    // is no card argument, because KeyFor has put its words into the key.
    if (kind.event == QuestEvent::CardUse) {
        addCard();
        if (kind.Has(QuestKind::USES)) arguments.emplace_back(usesCount);
        arguments.emplace_back(total);
        return {KeyFor(*this, kind.titleKey), std::move(arguments)};
    }
    if (kind.Has(QuestKind::TOTAL)) arguments.emplace_back(total);
    if (kind.Has(QuestKind::FACTION)) arguments.emplace_back(FactionTypeUtils::GetLocFactionNameLong(faction));
    if (kind.Has(QuestKind::UNIT_TYPE)) {
        const UnitType* unit = UnitType::GetBestiaryUnitType(unitTypeKey);
        arguments.emplace_back(translate(unit ? unit->bestiaryTitlePluralKey : unitTypeKey));
    }
    addCard();
    if (kind.Has(QuestKind::RAID_GRADE)) arguments.emplace_back(translate(GradeKey(raidGradeKey)));
    if (kind.Has(QuestKind::RARITY)) arguments.emplace_back(CardUtils::GetTranslatedRarity(rarity));
    if (kind.Has(QuestKind::CHEST)) {
        const GameConfigs::LibChest* chest = Configuration().ChestsData().GetChestData(chestId);
        // Without data for the chest, the title speaks of chests in general. An unknown unit type
        // or campaign shows its key or id instead.
        arguments.emplace_back(translate(chest ? chest->TitlePluralKey() : "UI_MENU_CHESTS"));
    }
    if (kind.Has(QuestKind::CAMPAIGN)) {
        const auto* campaign = Configuration().CampaignsData().GetCampaignWithCampaignId(campaignId);
        arguments.emplace_back(translate(campaign ? campaign->campaignTitle : campaignId));
    }
    return {std::string(kind.titleKey), std::move(arguments)};
}

Brimwick::LocTextConfig Quest::ProgressText() const {
    if (Kind().event == QuestEvent::None) return {};
    const auto [done, all] = Steps();
    return {KeyFor(*this, Kind().progressKey), {std::min(done, all), all}};
}

// Faction, unit type, rarity and chest are left out, so OpenChest and OpenChestType with a total
// of 5 both give "OpenTotalChests 5".
std::string Quest::LogName() const {
    const QuestKind& kind = Kind();
    std::string name(kind.logName);
    if (kind.Has(QuestKind::TOTAL)) name += fmt::format(" {}", total);
    if (kind.Has(QuestKind::RAID_GRADE)) name += " " + Engine::Enum::Describe(raidGradeKey);
    if (kind.Has(QuestKind::CAMPAIGN)) name += " " + campaignId;
    if (kind.event != QuestEvent::CardUse) return name;
    return name + " " +
           (kind.Has(QuestKind::CARD) ? Engine::Enum::Describe(cardBaseId) : Engine::Enum::Describe(cardGroup));
}

}  // namespace Qarn
