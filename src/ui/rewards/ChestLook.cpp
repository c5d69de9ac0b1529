/*
 * Finds the look of a chest in a fixed table, whose first row serves the kinds that have none. The
 * figure uses the same lookup, so it falls back together with box and halo.
 */
#include "ui/rewards/ChestLook.h"

#include <fmt/format.h>

#include "engine/animation/FigureRenderer.h"
#include "engine/files/Assets.h"

namespace Qarn {

const ChestLook& LookOfChest(ChestId id) {
    // Static, so the returned reference stays valid. The daily row must stay first, as it is the
    // fallback.
    static constexpr ChestLook Looks[] = {
        {ChestId::DAILY, "green", {1, 0.89f, 0.76f, 1}},
        {ChestId::TIMED_4_HOUR, "slate", {0.87f, 0.89f, 0.92f, 1}},
        {ChestId::VIDEO, "slate", {0.87f, 0.89f, 0.92f, 1}},
        {ChestId::STAR, "blue", {0.53f, 0.82f, 1, 1}},
        {ChestId::GOLD, "gold", {1, 0.91f, 0.6f, 1}},
        {ChestId::VIP_PICK, "purple", {0.81f, 0.64f, 1, 1}},
        {ChestId::CLAN_TOKEN_1, "green", {0.56f, 0.93f, 0.8f, 1}},
        {ChestId::MAP_PIECE_2_STAR, "slate", {0.97f, 0.9f, 0.71f, 1}},
    };
    for (const ChestLook& look : Looks) {
        if (look.id == id) return look;
    }
    return Looks[0];
}

void ShowChest(Engine::FigureGraphic& figure, ChestId id) {
    // Takes the id from the row found, not the argument, so only chests in the table need a
    // skeleton. The name of the id is part of the asset's path.
    const ChestId shown = LookOfChest(id).id;
    figure.SetData(Engine::Assets::Require<Engine::SkeletonData>(
        fmt::format("stage/chest.scml/chest_{}_SkeletonData", Engine::Enum::Name(shown))));
    figure.Play("idle");
}

}  // namespace Qarn
