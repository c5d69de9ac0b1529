#pragma once

#include <functional>
#include <vector>

#include "cards/CardBaseId.h"
#include "cards/FuseEvolveCardIdent.h"
#include "engine/base/TimeSpan.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

namespace GameConfigs {
struct LibAssault;
struct LibInvasion;
}  // namespace GameConfigs

// Base class of popups that announce an event: they count down to its beginning, and show which cards can be won, and
// which it allows.
class UpcomingEventPopup : public CustomClosablePopup {
public:
    void Open() override;

protected:
    // An event that allows every card has no pool.
    void Announce(const std::string& titleKey, std::function<Engine::TimeSpan()> timeLeft,
                  const std::vector<FuseEvolveCardIdent>& rewards, const std::vector<CardBaseId>* cardPool);

private:
    void Redraw();

    std::function<Engine::TimeSpan()> timeLeft_;
};

class UpcomingInvasionPopup final : public UpcomingEventPopup {
public:
    void Init(const GameConfigs::LibInvasion& invasion);
};

class UpcomingAssaultPopup final : public UpcomingEventPopup {
public:
    void Init(const GameConfigs::LibAssault& assault);
};

void OpenUpcomingInvasionPopup(const GameConfigs::LibInvasion& invasion);
void OpenUpcomingAssaultPopup(const GameConfigs::LibAssault& assault);

}  // namespace Qarn
