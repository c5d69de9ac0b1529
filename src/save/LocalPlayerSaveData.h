#pragma once

#include <cstdint>

namespace Qarn {

// What the game remembers for the player only until it is closed.
struct LocalPlayerSaveData {
    static constexpr std::int32_t DEFAULT_TWINKLE_MAP_NODE_TAG = -1;

    // The node of the world map whose battle the player started last, and the stars that it had before. When the map is
    // shown again, it begins there, and the new stars fly in.
    std::int32_t twinkleMapNodeTag = DEFAULT_TWINKLE_MAP_NODE_TAG;
    std::int32_t twinkleMapNodeStarsEarned = 0;
    void SetTwinkleMapNodeInfo(std::int32_t tag, std::int32_t stars) {
        twinkleMapNodeTag = tag;
        twinkleMapNodeStarsEarned = stars;
    }
    bool TwinkleMapNodeExists() const { return twinkleMapNodeTag != DEFAULT_TWINKLE_MAP_NODE_TAG; }
    void ResetTwinkleMapNodeInfo() { SetTwinkleMapNodeInfo(DEFAULT_TWINKLE_MAP_NODE_TAG, 0); }

    // Set by a won battle: the game may now show a special offer.
    bool shouldPromptSpecialOffer = false;

    bool hasSeenAccountScreen = false;
};

}  // namespace Qarn
