#pragma once

#include <string>

#include "clans/ClanRecords.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "localization/GameLanguage.h"

namespace Qarn {

// Component of screens/Clans/Details, which shows and changes the settings of a clan.
class ClanInfoDetails final : public Engine::Component {
public:
    Engine::Event<> Dirty;  // the player has changed something

    // Begins a new clan with an emblem by chance.
    void Init();
    void Init(const Clan& clan);
    // Whether the player may change them.
    void SetAdmin(bool isAdmin) const;
    // The highest level that can be required.
    void SetMaxAvatarLevel(std::int64_t level);
    void SetAvatarLevel(std::int64_t level);

    ClanCreateInfo Info() const;

    void OnCreate() override;

private:
    void MoveClanJoinPolicy(ClanJoinPolicy policy);
    void ShowPolicy() const;
    void ShowLevel() const;
    void CbChangeLanguage(GameLanguage language);
    void OpenLanguages();
    void OpenEmblem();

    ClanJoinPolicy joinPolicy_ = ClanJoinPolicy::Open;
    std::int64_t maxAvatarLevel_ = 1, currentAvatarLevel_ = 1;
    GameLanguage language_ = GameLanguage::English;
};

}  // namespace Qarn
