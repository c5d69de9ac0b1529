#pragma once

#include <string_view>

namespace Qarn {

// The names of the game's music.
class MusicUtils {
public:
    static constexpr std::string_view MAP_MUSIC = "map";
    static constexpr std::string_view BATTLE_PREPARE_MUSIC = "prepare";
    static constexpr std::string_view BATTLE_VICTORY_MUSIC = "victory";
    static constexpr std::string_view BATTLE_DEFEAT_MUSIC = "defeat";
    static constexpr std::string_view BATTLE_OVER_MUSIC = "over";
    static constexpr int STOP_MUSIC_ID = 0;  // the music id of levels without music

    // Returns the music for a level's music id, or that of id 1 if there is no such id.
    static std::string_view GetMusicByMusicId(int id);
};

}  // namespace Qarn
