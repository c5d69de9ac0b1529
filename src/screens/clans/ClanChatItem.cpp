/*
 * Fills one item of the chat, either from a message or from a request for materials. TemplateFor
 * chooses a message's template by its type, and Init fills the parts of the same kind, so the two
 * have to agree. A message is drawn once, while a request is drawn again at each change, and its
 * item compares the new state with the one it remembers to see when the player's gift has gone
 * through. The chat calls UpdateTimeText each second to keep the age right.
 */
#include "screens/clans/ClanChatItem.h"

#include <fmt/format.h>

#include <exception>
#include <ranges>
#include <string>
#include <utility>
#include <vector>

#include "cards/Card.h"
#include "cards/FindMaterial.h"
#include "cards/MaterialDescriptor.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "clans/ClanGifts.h"
#include "clans/ClanManager.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "localization/FormatUtils.h"
#include "localization/LocalizationManager.h"
#include "network/DefaultApiServer.h"
#include "save/PlayerSaveData.h"
#include "screens/clans/ClanPanel.h"
#include "shell/Game.h"
#include "shell/utils/TweenHelper.h"
#include "ui/cards/CardView.h"
#include "ui/cards/details/CardDetailPopup.h"
#include "ui/kit/UIUtils.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Label;

ENGINE_COMPONENT(ClanChatItem);

// TemplateFor and Init both ask here whether a message is news. A type that isn't listed gives
// null, and unless it is a text or a card, the chat then leaves it out.
const char* GetSpecialMessageKey(const ClanMessage& message) {
    // Without a sender, a promotion or demotion gets a text of its own, as there is no name to put
    // in.
    const bool isBySystem = message.senderUserId.empty();
    switch (message.type) {
        case ClanMessageTypeText::ClanCreated:
            return "APP_UI_CLAN_SPECIALMESSAGE_CLAN_CREATED";
        case ClanMessageTypeText::MemberJoined:
            return "APP_UI_CLAN_SPECIALMESSAGE_MEMBER_JOINED";
        case ClanMessageTypeText::MemberApproved:
            return "APP_UI_CLAN_SPECIALMESSAGE_MEMBER_APPROVED";
        case ClanMessageTypeText::MemberLeft:
            return "APP_UI_CLAN_SPECIALMESSAGE_MEMBER_LEFT";
        case ClanMessageTypeText::MemberKicked:
            return "APP_UI_CLAN_SPECIALMESSAGE_MEMBER_KICKED";
        case ClanMessageTypeText::NewApplicant:
            return "APP_UI_CLAN_SPECIALMESSAGE_NEW_APPLICANT";
        case ClanMessageTypeText::MemberRejected:
            return "APP_UI_CLAN_SPECIALMESSAGE_MEMBER_REJECTED";
        case ClanMessageTypeText::MemberPromoted:
            return isBySystem ? "APP_UI_CLAN_SPECIALMESSAGE_MEMBER_PROMOTED_SYSTEM"
                              : "APP_UI_CLAN_SPECIALMESSAGE_MEMBER_PROMOTED";
        case ClanMessageTypeText::MemberDemoted:
            return isBySystem ? "APP_UI_CLAN_SPECIALMESSAGE_MEMBER_DEMOTED_SYSTEM"
                              : "APP_UI_CLAN_SPECIALMESSAGE_MEMBER_DEMOTED";
        default:
            return nullptr;
    }
}

const char* ClanChatItem::TemplateFor(const ClanMessage& message) {
    if (message.type == ClanMessageTypeText::Text) return "screens/Clans/Message";
    if (message.type == ClanMessageTypeText::CardAdvertisement) return "screens/Clans/Brag";
    return GetSpecialMessageKey(message) ? "screens/Clans/News" : nullptr;
}

void ClanChatItem::Init(const ClanMessage& message) {
    nanostamp_ = message.nanostamp;
    const LocalizationManager& texts = LocalizationManager::Instance();
    if (const char* key = GetSpecialMessageKey(message)) {
        const bool isBad = message.type == ClanMessageTypeText::MemberLeft ||
                           message.type == ClanMessageTypeText::MemberKicked ||
                           message.type == ClanMessageTypeText::MemberRejected;
        Object().Require<Engine::Image>().SetColor(*Engine::ParseColor(isBad ? "#FFD3C8" : "#D8F5A8"));
        // Each key gets the same four values in this order: the sender's rank and name, then the
        // member's rank and name. A new text has to keep to these places.
        Part<Label>("Text").SetKey({key}, {texts.Translate(ToLocalizationKey(message.senderRank)), message.senderName,
                                           texts.Translate(ToLocalizationKey(message.memberRank)), message.memberName});
        // News end here, before the parts for a sender's name and a text or card.
        return UpdateTimeText();
    }
    Part<Label>("Name").SetText(message.senderName);
    Part<Label>("Name").SetColor(*Engine::ParseColor(IsAdmin(message.senderRank) ? "#D65F24" : "#2A69BE"));
    if (message.type == ClanMessageTypeText::Text) {
        Part<Label>("Text").SetText(message.text);
    } else {
        const FuseEvolveCardIdent ident{message.bragCardBase, message.bragCardRarity};
        const auto card = Card::GetCard(CardLibrary(), ident, Card::MINIMUM_RANK, Card::MINIMUM_LEVEL, 0);
        Part("Card").SetActive(card != nullptr);  // a newer game may have more cards
        if (card) {
            auto& face = Part<CardView>("Card/Face");
            face.Init(*card, CardView::ViewOption::Reward);
            face.Clicked.Add(this, [](CardView& view) { OpenCardDetailPopup(view.GetCard()); });
            Part<Label>("Text").SetKey({card->CardDescriptor().base.title});
        }
    }
    UpdateTimeText();
}

void ClanChatItem::Init(const ClanResourceRequest& request) {
    // A stamp of 0 means that the item is new. What doesn't change is set once, and so is the
    // click handler: added at each update, it would raise Selected several times for one tap.
    if (nanostamp_ == 0) {
        nanostamp_ = request.nanostamp;
        Part<Label>("Name").SetText(request.senderName);
        // A material that this game doesn't know leaves the picture and title as they are in the
        // template.
        if (const MaterialDescriptor* material = FindMaterial(request.materialKey)) {
            Part<ResourceItemView>("Material")
                .Init({.type = RewardItemType::MATERIAL, .id = material->materialId},
                      {.interactionType = ResourceItemInteractionType::DETAILED_POPUP});
            Part<Label>("Title").SetKey({material->title});
        }
        Part<Engine::Button>("Give").Clicked.Add(this, [this] { Selected(); });
    }
    Part<Label>("Progress/Number").SetText(fmt::format("{} / {}", request.count, request.max));
    // With 3 of 10 given, the bar is filled to 0.3. A maximum of 0 gives an empty bar instead of a
    // division by zero.
    Part<Engine::Image>("Progress/Fill")
        .SetFillAmount(request.max > 0 ? static_cast<float>(request.count) / static_cast<float>(request.max) : 0);
    DrawDonation(request);
    UpdateTimeText();
}

void ClanChatItem::DrawDonation(const ClanResourceRequest& request) {
    const ClanManager& clans = Clans();
    const bool isMine = clans.ClanPlayer() && clans.ClanPlayer()->userId == request.senderUserId;
    if (isMine) ShowGivers(request);
    const bool hasGiven = PlayerSave().GetClanSaveData().GiftsHas(request.identifier);
    const ClanDonation donation = GetDonateCount(request, FindMaterial(request.materialKey));
    const bool canGive = !isMine && !hasGiven && donation.count > 0;
    Part("Thanks").SetActive(hasGiven);
    // While the gift flies off, its parts belong to the tween. Drawing them now would disturb it,
    // and they are hidden when it ends.
    if (gift_.IsAlive()) return;
    // The gift is animated when the last drawing offered it and this one finds it given. A new
    // item starts with isOffered_ false, so a gift from before just shows the thanks. Once given,
    // canGive is false, so the next update doesn't start it again.
    if (std::exchange(isOffered_, canGive) && hasGiven) return Donate();
    Part("Give").SetActive(canGive);
    Part("Gain").SetActive(canGive);
    // The button waits while the manager is still sending the gift for this request.
    UIUtils::SetWaiting(Part<Engine::Button>("Give"), clans.IsGiving(request));
    Part<Label>("Give/Content/Text").SetKey({"UI_CLANLAYER_GIVE"}, {donation.count});
    Part<Label>("Tokens/Number").SetText(FormatUtils::FormatNumber(donation.tokens));
    Part<Label>("Gold/Number").SetText(FormatUtils::FormatNumber(donation.gold));
}

void ClanChatItem::ShowGivers(const ClanResourceRequest& request) {
    // Asks the server when the amount has changed: going from 0 to 3 asks, another update with 3
    // doesn't, and 5 asks again. A request without gifts asks nothing, as the field starts at 0.
    if (std::exchange(listedGifts_, request.count) == request.count) return;
    GameManager::Instance()
        ->ApiServer()
        ->ClanPollResourceDonationsForRequest(request.identifier)
        .Then(this,
              [this](std::vector<ClanResourceDonation> gifts) {
                  std::erase_if(gifts, [](const auto& gift) { return gift.playerName.empty(); });  // deleted accounts
                  auto& givers = Part<Label>("Givers");
                  std::string names;  // the last ones, as far as there is room
                  for (const auto& gift : gifts | std::views::reverse) {
                      const std::string more =
                          fmt::format("{}{}{}: {}", names, names.empty() ? "" : "\n", gift.playerName, gift.count);
                      // The label itself measures each attempt. If a fourth name no longer fits,
                      // the loop ends and the three before it are set again below. The first name
                      // is kept even if it is too high.
                      givers.SetText(more);
                      const float room = givers.Object().GetRectTransform().Size().y;
                      if (!names.empty() && givers.GetTextLayout().Size().y > room) break;
                      names = more;
                  }
                  givers.SetText(names);
              })
        .Catch([](std::exception_ptr) {});  // the next gift asks again
}

void ClanChatItem::Donate() {
    constexpr float Duration = 1 / 3.0f, Height = 90;
    auto& gain = Part<Engine::CanvasGroup>("Gain");
    // Both parts fade from the same moment, while the gain also rises by 90 in a third of a
    // second. Keeping the tween in gift_ is what holds DrawDonation back meanwhile.
    gift_ = TweenHelper::ScaleFadeOut(Part<Engine::CanvasGroup>("Give"))
                .Insert(0, TweenHelper::ScaleFadeOut(gain, 0, Duration))
                .Insert(0, MoveLocalBy(gain.Object(), {0, Height, 0}, Duration))
                .OnComplete({this, [this] {
                                 for (const char* part : {"Give", "Gain"}) Part(part).SetActive(false);
                             }});
}

void ClanChatItem::UpdateTimeText() {
    const Engine::SceneObject* age = Object().FindPart("Age");
    // Not each template has to show an age.
    if (!age) return;
    const std::int64_t minutes = (Now().UnixSeconds() - nanostamp_ / 1'000'000'000) / 60;
    // The label is set when the minute changes, not at each call: 59 seconds are minute 0, and 60
    // are minute 1. The field starts at -1, so that minute 0 is drawn, too.
    if (minutes == std::exchange(shownMinutes_, minutes)) return;
    age->Require<Label>().SetMarkup(TimeSince(nanostamp_, true).text);
}

}  // namespace Qarn
