#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "cards/CurrencyType.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/templates/TextKey.h"
#include "engine/tween/Tween.h"
#include "framework/events/Slot.h"

namespace Qarn {

// What a screen needs at its upper edge.
struct TopPanelConfig {
    Engine::TextKey title{};  // stands beside the back button
    bool hasBackButton = true;
    bool hasSettingsButton = false, hasAttendanceRewardsButton = false, hasInboxButton = false;
    bool hasResourceBars = true;  // energy, gold and gems
    bool hasPlayerBars = false;   // the avatar's experience and the VIP level; they stand where the back button would
};

// The bar at the upper edge of the lobby's screens. PanelsManager lends it to them. What a screen changes here ends
// when it returns the panel.
class TopPanel final : public Engine::Component {
public:
    static constexpr float SLIDE_DURATION = 0.125f;

    void Show(const TopPanelConfig& config, bool animate = true);
    void Hide(bool animate = true);

    // Replaces what the back button and the back key do. Without an action, they go back to the previous screen; the
    // key only does so while the button is shown.
    void OverrideBackButtonAction(Engine::Delegate<void()> action) { backButtonAction_ = std::move(action); }
    void ExecuteBackButtonAction();
    // Tells the player that something new waits where the back button leads.
    void DrawBackButtonAttentionGrabber(bool isShown);

    void SetBackButtonVisibility(bool isVisible);
    // Replaces the title by a name that a player has chosen.
    void SetTitleText(std::string title);
    // Shows a picture beside the title.
    void ShowTitleIcon(const std::string& sprite);
    // Shows the bars of what the player spends on this screen or page.
    void ShowBars(const std::vector<CurrencyType>& currencies = {CurrencyType::Energy, CurrencyType::Gold,
                                                                 CurrencyType::Gems});

    // Frozen bars keep what they show. Thawed ones count to what the player has.
    void FreezeResourceBars();
    void ThawResourceBars() { SetFrozen(false); }
    // Does nothing if they are frozen again until then.
    void ThawResourceBarsAfter(float seconds);

    // Where rewards fly to. These return null if the screen doesn't have the bar.
    Engine::SceneObject* BarOf(CurrencyType currency) const;
    Engine::SceneObject* ExperienceBar() const;

    void OnCreate() override;

private:
    void Slide(float y, bool animate);
    void ShowVip();
    void DrawBadges();
    void SetFrozen(bool isFrozen);

    Brimwick::Events::Slot evtSlot_;
    Engine::Delegate<void()> backButtonAction_;
    Engine::Tween inOutTween_, thaw_;
};

}  // namespace Qarn
