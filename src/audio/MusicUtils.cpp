/*
 * Maps a level's music id to a name through a fixed table.
 */
#include "audio/MusicUtils.h"

#include "engine/base/OrderedMap.h"

namespace Qarn {

namespace {

const Engine::OrderedMap<int, std::string_view> battleLevelMusicDictionary = {
    {1, "battle01"},     {2, "battle02"},     {3, "battle03"},     {4, "battle04"},
    {101, "cutscene01"}, {102, "cutscene02"}, {103, "cutscene03"}, {201, "boss01"},
};

}  // namespace

std::string_view MusicUtils::GetMusicByMusicId(int id) {
    const std::string_view* name = battleLevelMusicDictionary.Find(id);
    // Entry 1 must stay in the table. STOP_MUSIC_ID isn't listed, so it gives "battle01" too.
    return name ? *name : battleLevelMusicDictionary.At(1);
}

}  // namespace Qarn
