#pragma once

#include <memory>
#include <optional>

#include "engine/base/Ref.h"
#include "levels/SpriteObjectsData.h"
#include "levels/minimap/MiniMapController.h"
#include "network/NetworkRequestType.h"
#include "screens/clanquests/ClanQuestsPanel.h"

namespace Qarn {

class ClanQuestsArenaMapItem;

// Panel with the arenas in which the player can fight now, and with the tasks that the clan still has to do.
class ClanQuestsArenaMenuView final : public ClanQuestsPanel {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Draw();
    void DrawQuestsBoard();
    void DrawArenaMaps();
    // Tells when there are new arenas, and shows them as soon as they open.
    void RedrawAllArenaCompleteText();
    void HandleSelectArena(ClanQuestsArenaMapItem& item);
    void HandleBoardUpdated();

    void HandlePlayButtonClick(bool isAutoPlay);
    void HandleRequestSucceeded(NetworkRequestType type);
    // Says what the player lacks, if it is anything.
    bool CanPlay(bool isAutoPlay) const;
    void PlayLevel(bool isAutoPlay);

    std::optional<SpriteObjectsData> spriteObjects_;
    std::optional<MiniMapController> miniMaps_;
    Engine::Ref<ClanQuestsArenaMapItem> selectedArena_;
    bool isWaitingForPing_ = false, isAutoPlay_ = false;
};

}  // namespace Qarn
