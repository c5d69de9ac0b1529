#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

namespace Qarn {

// Interface of screens, popups and tooltips that the back key closes. The class must also derive from WeakTarget, as
// components do.
class IEscProcessor {
public:
    virtual void HandleEscKey() = 0;

protected:
    virtual ~IEscProcessor() = default;
};

// Reasons to block the back key, as bit flags.
ENGINE_ENUM(EscBlockId, std::int32_t, None = 0, GameStateTransition = 1, PopupClose = 2, Tutorial = 4, ChestOpening = 8,
            WaitingForNetwork = 16, GeneratingMinimap = 32)

// Handles the back key: passes it to the topmost screen, popup or tooltip.
class EscManager {
public:
    void ProcessEsc();

    // Puts a processor on top. It is removed when it is destroyed.
    void PushProcessor(IEscProcessor& processor);
    // Removes a processor, also if it isn't the topmost one.
    void PopProcessor(IEscProcessor& processor);

    void SetEscBlock(EscBlockId blockId) { blockIdsMask_ |= static_cast<std::int32_t>(blockId); }
    void ResetEscBlock(EscBlockId blockId) { blockIdsMask_ &= ~static_cast<std::int32_t>(blockId); }

    void Reset();

private:
    using Processor = Engine::Delegate<void()>;

    std::int32_t blockIdsMask_ = 0;
    std::vector<Processor> processors_;
};

}  // namespace Qarn
