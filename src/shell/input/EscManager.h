#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

namespace Qarn {

// A screen, popup or tooltip that the back key can leave. Its class is a component or another WeakTarget one.
class IEscProcessor {
public:
    virtual void HandleEscKey() = 0;

protected:
    virtual ~IEscProcessor() = default;
};

// Who keeps the back key from working. Each has a bit of its own.
ENGINE_ENUM(EscBlockId, std::int32_t, None = 0, GameStateTransition = 1, PopupClose = 2, Tutorial = 4, ChestOpening = 8,
            WaitingForNetwork = 16, GeneratingMinimap = 32)

// Hands the back key to whatever the player sees on top.
class EscManager {
public:
    void ProcessEsc();

    // It leaves by itself when it is destroyed.
    void PushProcessor(IEscProcessor& processor);
    // From wherever it stands: popups needn't close in order.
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
