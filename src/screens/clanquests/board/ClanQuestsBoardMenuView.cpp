/*
 * Works out the clan's situation and shows the board, a wait or a question that fits it. Events of
 * the managers lead to Redraw, which compares the situation with drawn_ and calls Draw only if
 * they differ; resetting drawn_ therefore forces a new drawing. While popup_ is set, Redraw does
 * nothing, and the popup's closing continues the flow. Joining goes from the fight button over the
 * server to the arenas, while stage and season changes start from Draw or from the continue
 * button.
 */
#include "screens/clanquests/board/ClanQuestsBoardMenuView.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "audio/AudioManager.h"
#include "clans/ClanManager.h"
#include "clans/ClanQuestsRewards.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "localization/LocalizationManager.h"
#include "network/AccountManager.h"
#include "notifications/BadgeUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/clanquests/ClanQuestsSeasonEndPopup.h"
#include "screens/clanquests/ClanQuestsWaitingPeriodPopup.h"
#include "screens/clanquests/LeagueLabel.h"
#include "screens/clanquests/board/ClanQuestsBoardView.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "ui/Backdrop.h"
#include "ui/kit/EachSecond.h"
#include "ui/kit/RedBadge.h"
#include "ui/kit/UIUtils.h"
#include "ui/messages/NetworkErrorPopup.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/rewards/PromotionPopup.h"

namespace Qarn {

using Engine::Button, Engine::Label;
using Board = ClanQuestsSituation::Board;

ENGINE_COMPONENT(ClanQuestsBoardMenuView);

void ClanQuestsBoardMenuView::OnCreate() {
    Part<Button>("Leagues").Clicked.Add(this, [this] { SwitchView(View::LEAGUE); });
    Part<Button>("Shop").Clicked.Add(this, [this] { SwitchView(View::SHOP); });
    Part<Button>("Rules").Clicked.Add(this, &ClanQuestsBoardMenuView::HandleInfoButtonClick);
    Part<Button>("Fight").Clicked.Add(this, &ClanQuestsBoardMenuView::HandlePlayButtonClick);
    Part<Button>("Continue").Clicked.Add(this, &ClanQuestsBoardMenuView::HandleContinueButtonClick);
    Part<Button>("ClaimAll").Clicked.Add(this, [this] { Part<ClanQuestsBoardView>("Board").ClaimAll(); });
    Part<ClanQuestsBoardView>("Board").Claimed.Add(this, [this] {
        // A claim needn't change anything that Look compares, so without the reset Redraw could
        // stop early and leave the old buttons.
        drawn_.reset();
        Redraw();
    });
    UI::EachSecond(*this, [this] { DrawTimes(); });
    if (!GameManager::Instance() || !GameManager::Instance()->ClanManager()) return;  // where all templates are shown
    Quests().ClanQuestsForceUpdateBoard.Add(this, &ClanQuestsBoardMenuView::Redraw);
    Quests().ActiveHeaderChanged.Add(this, &ClanQuestsBoardMenuView::Redraw);
    Clans().ClanSummaryUpdated.Add(this, &ClanQuestsBoardMenuView::Redraw);
}

void ClanQuestsBoardMenuView::OnEnable() {
    if (!HasGame()) return;
    drawn_.reset();
    // Each visit may ask the server once more when a time runs out.
    hasAskedForNextBoard_ = false;
    Redraw();
}

// Otherwise the server error could pop up after the player has left the screen.
void ClanQuestsBoardMenuView::OnDisable() { timeout_.Kill(); }

void ClanQuestsBoardMenuView::Redraw() {
    // Drawing isn't only for show: it writes to the save and can claim a reward. So it has to wait
    // until the screen is visible, no popup is pending and the save may be changed.
    if (!Object().IsActive() || popup_ || !AccountManager::CanChangePlayerSave()) return;
    const ClanQuestsSituation now = ClanQuestsSituation::Now();
    // Before the season is known, the shop has no page to which a former member could go back.
    if (Clans().ClanPlayer() && !now.isMember && now.isKnown) return Leave();
    const Look look{now.BoardState(), now.quests, now.active};
    // An empty drawn_ equals no look. The times aren't compared, because DrawTimes draws them each
    // second.
    if (drawn_ == look) return;
    // Stored before drawing, because Draw can call Redraw again. In an unchanged situation that
    // inner call then ends here instead of going round in circles.
    drawn_ = look;
    Draw(now);
}

void ClanQuestsBoardMenuView::Draw(const ClanQuestsSituation& now) {
    constexpr float Timeout = 45;  // seconds: on a slow network, the board comes with the second or third answer
    // Any new drawing ends the wait for the board; only the missing state below starts it again.
    timeout_.Kill();
    // Set to null before closing, because the popup's close handler leaves the screen if it still
    // finds serverError_ set.
    if (const auto popup = std::exchange(serverError_, nullptr)) popup->Close();  // the answer has come after all
    const Board state = now.BoardState();
    if (now.isKnown) PlayerSave().GetClanSaveData().GetClanQuestSaveData().badgeAddress = now.active;
    const bool hasBoard = state == Board::Active || state == Board::Full || state == Board::Completed;
    for (const char* part : {"Board", "Menu"}) Part(part).SetActive(hasBoard);
    Part("Waiting").SetActive(state == Board::Missing);
    // hasBoard is tested first, since the quests are dereferenced. After a promotion the board
    // isn't drawn below, but when the popup has closed.
    const bool isPromoted = hasBoard && TryClaimLeagueReward(*now.quests);
    DrawButtons(now);
    switch (state) {
        case Board::NoQuests:
            return TellAndLeave("UI_CLANLAYER_QUESTS_INFO", "UI_CLANLAYER_QUESTS_LABEL_INVALID");
        case Board::Missing:
            timeout_ = Engine::Tween::Call(Timeout, this, &ClanQuestsBoardMenuView::ShowServerError);
            return;
        case Board::NextStage:
            Quests().TransitionToNewStage();
            // The transition changes the situation, so it is worked out again rather than going on
            // with the old one.
            return Redraw();  // to wait for the next board
        case Board::NextSeason:
            return AskForSeason();
        default:
            if (!isPromoted) DrawBoard(now);
    }
}

void ClanQuestsBoardMenuView::DrawBoard(const ClanQuestsSituation& now) {
    ShowLeague(Part<Label>("League"), now.quests->address);
    Part<ClanQuestsBoardView>("Board").Init(now.quests);
    DrawTimes();
}

void ClanQuestsBoardMenuView::DrawButtons(const ClanQuestsSituation& now) {
    const Board state = now.BoardState();
    // On a completed board, exactly one of the two buttons shows: rewards are claimed first, and
    // only then can the player continue.
    const bool canClaim = state == Board::Completed && ClanQuestsRewards::HasRewardsToClaim(*now.quests);
    for (const char* part : {"Fight", "Rules"}) Part(part).SetActive(state == Board::Active);
    Part("Full").SetActive(state == Board::Full);
    Part("ClaimAll").SetActive(canClaim);
    Part("Continue").SetActive(state == Board::Completed && !canClaim);
    Part<UI::RedBadge>("Shop/Badge").Draw(BadgeUtils::GetClanQuestShopBadgeCount());
}

void ClanQuestsBoardMenuView::DrawTimes() {
    const ClanQuestsHeader* header = HasGame() ? Quests().ActiveHeader() : nullptr;
    // Uses the state that was drawn last, so the times match the board on the screen even if the
    // situation has just changed.
    const bool isActive = header && drawn_ && drawn_->state == Board::Active;
    const bool waitsForNext = isActive && header->completed && header->stageSchedule;
    Part("Next").SetActive(waitsForNext);
    Part("Season").SetActive(isActive);
    if (!isActive) return;
    const auto draw = [this](const char* pill, const char* key, std::int64_t time) {
        // Once the time is over, the result is held at 0 instead of going below. The test for 0
        // further down relies on this.
        const std::int64_t seconds = std::max<std::int64_t>(ClanQuestsManager::GetClanDateFromTime(time), 0);
        Part(pill).Part<Label>("Number").SetKey({key}, {FormatUtils::FormatSeconds(seconds)});
        return seconds;
    };
    std::int64_t left = draw("Season", "UI_CLANLAYER_QUESTS_SEASON_ENDS_IN_%@", header->seasonSchedule.end);
    if (waitsForNext) {
        // What ends first counts: with 500 seconds of the season and 120 until the next board,
        // left is 120.
        left = std::min(left, draw("Next", "UI_CLANLAYER_QUESTS_NEXT_BOARD_IN_%@", header->stageSchedule->earliestEnd));
    }
    // Later, the usual questions to the server do.
    if (left == 0 && !std::exchange(hasAskedForNextBoard_, true)) Clans().ForceUpdateOfClanInfo();
}

bool ClanQuestsBoardMenuView::TryClaimLeagueReward(const ClanQuests& quests) {
    // Held until the method returns, so it covers both the claim and the opening of the popup.
    const GlobalNotifier::Hold hold;
    const auto promotion = ClanQuestsRewards::ClaimLeagueReward(quests);
    if (!promotion) return false;
    Part("Board").SetActive(false);  // until the player has seen the popup
    // WaitFor resets drawn_ when the popup closes, so this Redraw really draws the board that was
    // hidden here.
    WaitFor(OpenPromotionPopup(promotion->rewards, promotion->league), {this, &ClanQuestsBoardMenuView::Redraw});
    return true;
}

// --- The player's way

void ClanQuestsBoardMenuView::HandlePlayButtonClick() {
    // Worked out anew, because the board may have changed since the button was drawn. While a
    // request is under way, further clicks do nothing.
    const ClanQuestsSituation now = ClanQuestsSituation::Now();
    if (now.BoardState() != Board::Active || isJoining_ || popup_) return;
    const auto members = std::ranges::count(Clans().ClanPlayers(), ClanPlayerState::Member, &ClanPlayer::state);
    // Only full members count. With room for 30, a clan of 30 may go on, but one of 31 has to
    // shrink first.
    if (Clans().Clan() && Clans().Clan()->playerMaxCount < members) {
        UI::OpenTextMessagePopup(UI::TextMessageConfig{
            {"UI_CLANLAYER_OOPS"}, {"UI_CLANLAYER_CLAN_FULL_REDUCE", {Clans().Clan()->playerMaxCount}}});
        return;
    }
    // Who already takes part needs no request to the server.
    if (now.quests->GetSelf()) return OpenArenas();
    SetJoining(true);
    // An answer that comes after another login isn't about this player.
    const Engine::Ref<ClanManager::LoginSpan> login(&Clans().Login());
    // The button is freed whatever the outcome; if isJoining_ stayed set, the retry after an error
    // would end at once. The stage is captured now, because another one may be active when the
    // answer comes.
    Quests()
        .ParticipateInClanQuests()
        .Finally(this, [this] { SetJoining(false); })
        .Then(this,
              [this, login, stage = now.quests->address.stage](ClanResult result) {
                  if (login) HandleJoined(result, stage);
              })
        .Catch(this, [this](std::exception_ptr) {
            if (!Object().IsActive()) return;
            NetworkErrorPopup& popup = OpenNetworkErrorPopup();
            popup.ClickedButton.Add(&popup, [this, &popup] {
                popup.Close();
                // The retry goes through the whole handler, so all checks are made again.
                HandlePlayButtonClick();
            });
        });
}

void ClanQuestsBoardMenuView::SetJoining(bool isJoining) {
    isJoining_ = isJoining;
    UIUtils::SetWaiting(Part<Button>("Fight"), isJoining);
}

// Their large picture is loaded first, so that they open without a jerk.
void ClanQuestsBoardMenuView::OpenArenas() {
    const Engine::SceneObject& arenas = Object().GetInParents<ClanQuestsGameStateController>()->Part("ARENA");
    // The arena panel isn't open yet, so the search has to include inactive objects.
    const auto picture = arenas.GetInChildren<Backdrop>(Engine::Search::All)->Picture();
    if (!picture->NeedsLoading()) return SwitchView(View::ARENA);
    Engine::Texture::Load(picture).Then(this, [this] {
        // Loading takes time, and the player may have left the screen meanwhile.
        if (Object().IsActive()) SwitchView(View::ARENA);
    });
}

void ClanQuestsBoardMenuView::HandleJoined(ClanResult result, std::int64_t stage) {
    if (result == ClanResult::Success) {
        // Joining is recorded even if the screen has been closed; only the opening of the arenas
        // depends on it.
        ClanQuestsManager::JoinStage(stage);
        Clans().ForceUpdateOfClanInfo();
        if (Object().IsActive()) OpenArenas();
        return;
    }
    Clans().ForceUpdateOfClanInfo();
    // With an invalid address, the board here is out of date. The update requested above is the
    // whole answer, so no popup follows.
    if (!Object().IsActive() || result == ClanResult::FailureQuestsInvalidAddress) return;
    if (result == ClanResult::FailureQuestsWaitingPeriod) {
        OpenClanQuestsWaitingPeriodPopup(Clans().ClanPlayer()->canJoinQuestsNanostamp);
    } else if (result == ClanResult::FailureQuestsFull) {
        Audio().PlaySfx(SFX::BUTTON3);
        UI::OpenTextMessagePopup(
            UI::TextMessageConfig{{"UI_CLANLAYER_QUESTS_FULL_TITLE"}, {"UI_CLANLAYER_QUESTS_FULL_TEXT"}});
    } else {
        // Closing this message leaves the screen, unlike the two above, after which the player
        // stays on the board.
        ShowServerError();
    }
}

void ClanQuestsBoardMenuView::HandleContinueButtonClick() {
    if (popup_) return;
    // A new season goes before the next stage of the old one.
    ClanQuestsSituation::Now().HasNewSeason() ? AskForSeason() : AskForStage();
}

void ClanQuestsBoardMenuView::AskForStage() {
    UI::YesNoPopupConfig config;
    config.titleConfig = {"UI_CLANLAYER_QUESTS_NEXT_STAGE_TITLE"};
    config.messageConfig = {"UI_CLANLAYER_QUESTS_NEXT_STAGE_TEXT"};
    config.onYesAction = [](UI::YesNoPopup& popup) {
        popup.SetCloseFinished([] { Quests().TransitionToNewStage(); });
        popup.Close();
    };
    config.onNoAction = [](UI::YesNoPopup& popup) { popup.Close(); };
    // This question doesn't set popup_, so the board behind it is still redrawn when news comes.
    UI::OpenYesNoPopup(config);
}

// Credits become gold. Who has some, and still a board of the last season, is asked first.
void ClanQuestsBoardMenuView::AskForSeason() {
    const ClanQuestsSituation now = ClanQuestsSituation::Now();
    const bool asks = now.isSavedSupported && PlayerSave().GetCurrency(CurrencyType::ClanQuestsCredits) > 0;
    // Without credits and without a board, the season starts unasked. With credits, or when the
    // continue button led here from a board that still stands, the question is put.
    if (now.BoardState() == Board::NextSeason && !asks) {
        Quests().TransitionToNewSeasonYes(now.active);
        return Redraw();
    }
    // Redraw rests until the answer, so popup_ must be cleared before it is called. After a no,
    // the player stays if there is still a board to look at; otherwise there is nothing to show
    // and the screen closes.
    popup_ = &AskForNewSeason({this, [this](bool isYes) {
                                   popup_ = nullptr;
                                   const bool hasBoard = ClanQuestsSituation::Now().BoardState() != Board::NextSeason;
                                   isYes || hasBoard ? Redraw() : Leave();
                               }});
}

void ClanQuestsBoardMenuView::HandleInfoButtonClick() {
    constexpr int HoursForBoard = 36;
    // Each name is the end of a text key: "2_%d" gives UI_CLANLAYER_QUESTS_INFO_TEXT_2_%d, which
    // is filled with 36. The last line tells how much gold one credit brings.
    const std::pair<const char*, Engine::TextArguments> lines[] = {
        {"1", {}}, {"2_%d", {HoursForBoard}},
        {"3", {}}, {"4", {}},
        {"5", {}}, {"6", {}},
        {"7", {}}, {"8_%d", {ClanQuestsManager::ConvertClanQuestsCreditToGold(1)}}};
    const auto& popup = UI::OpenClanQuestsInfoPopup(
        {LocalizationManager::Instance().Translate("UI_CLANLAYER_QUESTS_INFO"), Engine::Markup()});
    // Goes one row further for each line without testing for the end, so "Rules" needs at least as
    // many children as there are lines.
    auto row = popup.Part("Rules").Children().begin();
    for (const auto& [name, arguments] : lines) {
        (*row++)->Part<Label>("Text").SetKey({fmt::format("UI_CLANLAYER_QUESTS_INFO_TEXT_{}", name)}, arguments);
    }
}

// --- Popups

void ClanQuestsBoardMenuView::WaitFor(CustomClosablePopup& popup, Engine::Delegate<void()> next) {
    popup_ = &popup;
    // The popup can outlast this component, hence the reference that is tested first. Both fields
    // are cleared before next runs, because next may be Redraw, which would otherwise return
    // without drawing.
    popup.SetCloseFinished([self = Engine::Ref(this), next = std::move(next)] {
        if (!self) return;
        self->popup_ = nullptr;
        self->drawn_.reset();
        next();
    });
}

void ClanQuestsBoardMenuView::TellAndLeave(const char* title, const char* text) {
    WaitFor(UI::OpenTextMessagePopup(UI::TextMessageConfig{{title}, {text}}), {this, &ClanQuestsBoardMenuView::Leave});
}

void ClanQuestsBoardMenuView::ShowServerError() {
    // popup_ stays as it is, so Redraw goes on working behind the message and can still bring the
    // board.
    serverError_ = &UI::OpenTextMessagePopup(
        UI::TextMessageConfig{{"UI_CLANLAYER_UNEXPECTED_RESULT_TITLE"}, {"UI_CLANLAYER_UNEXPECTED_RESULT_TEXT"}});
    serverError_->SetCloseFinished({this, [this] {
                                        // Still set means that the player closed the message, not
                                        // Draw, so no board has come.
                                        if (serverError_) Leave();
                                    }});
}

void ClanQuestsBoardMenuView::Leave() {
    // An answer of the server can lead here several times, but the player only goes back by one screen.
    if (!Object().IsActive() || !GameManager::Instance()->IsIn(GameStateId::ClanQuests)) return;
    Clans().ForceUpdateOfClanInfo();
    Object().GetInParents<ClanQuestsGameStateController>()->ClosePanel();
}

}  // namespace Qarn
