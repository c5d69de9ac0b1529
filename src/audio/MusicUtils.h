#pragma once

#include <string_view>

namespace Qarn {

class MusicUtils {
public:
    static constexpr std::string_view MAP_MUSIC = "map";
    static constexpr std::string_view BATTLE_PREPARE_MUSIC = "prepare";
    static constexpr std::string_view BATTLE_VICTORY_MUSIC = "victory";
    static constexpr std::string_view BATTLE_DEFEAT_MUSIC = "defeat";
    static constexpr std::string_view BATTLE_OVER_MUSIC = "over";
    static constexpr int STOP_MUSIC_ID = 0;  // of a level that is played in silence

    // The piece for a level's music id; the first one for an id that nobody knows.
    static std::string_view GetMusicByMusicId(int id);
};

}  // namespace Qarn
