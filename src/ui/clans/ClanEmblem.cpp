/*
 * Draws an emblem from three layers, a shield and two parts of a symbol, each with a colour of its
 * own. Setting, parsing and randomizing all go through SetInfo, which stores the indices and draws
 * the layers again. Indices that are too high wrap round, so they still give a picture.
 */
#include "ui/clans/ClanEmblem.h"

#include <fmt/format.h>

#include "engine/base/Chance.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "ui/kit/ClanEmblemImage.h"

namespace Qarn {

ENGINE_COMPONENT(ClanEmblem);

namespace {

// By how much a colour multiplies red, green and blue of the drawing. The colours after these are brighter variants of
// all but the first.
constexpr Engine::Vec3 Palette[] = {
    {0.5f, 0.5f, 0.5f}, {1, 1, 1},         {0.65f, 0.65f, 1}, {0.25f, 0.55f, 1}, {0.33f, 1, 0.94f},
    {0.19f, 1, 0.5f},   {0.88f, 1, 0.31f}, {1, 0.85f, 0.19f}, {1, 0.5f, 0.08f},  {1, 0.63f, 0.45f},
    {1, 0.24f, 0.24f},  {1, 0.26f, 0.66f}, {0.64f, 0.3f, 1},
};

Engine::Mat4 MatrixOf(std::int32_t color) {
    constexpr std::int32_t Count = std::size(Palette);
    constexpr float Brighter = 1.75f;
    const std::int32_t index = color % ClanEmblem::MAX_COLOR_INDEX;
    // The palette has 13 colours. Indices 0 to 12 take them as they are; 13 to 24 take colours 1
    // to 12 at 1.75 times the brightness, as 13 - 13 + 1 = 1 and 24 - 13 + 1 = 12. That makes 25,
    // which is MAX_COLOR_INDEX, so a longer palette needs a higher limit.
    const Engine::Vec3 factors = index < Count ? Palette[index] : Palette[index - Count + 1] * Brighter;
    Engine::Mat4 matrix(1);
    // Only the first three diagonal elements change: the channels don't mix, and alpha keeps its
    // factor of 1.
    for (int i = 0; i < 3; ++i) matrix[i][i] = factors[i];
    return matrix;
}

}  // namespace

void ClanEmblem::SetInfo(const ClanEmblemInfo& info) {
    info_ = info;
    // The names of the sprites count from 1: index 0 gives 1, 19 gives 20, and 20 wraps to 1.
    const auto figure = [](std::int32_t index) { return index % MAX_FIGURE_INDEX + 1; };
    Draw("Shield", fmt::format("{}/shield_{}", sheet_, figure(info.shield)), info.colorShield);
    Draw("SymbolA", fmt::format("{}/symbol_{}_a", sheet_, figure(info.emblem)), info.colorEmblemA);
    // Both parts of the symbol use the same figure and differ only in colour.
    Draw("SymbolB", fmt::format("{}/symbol_{}_b", sheet_, figure(info.emblem)), info.colorEmblemB);
}

void ClanEmblem::Draw(const char* layer, const std::string& sprite, std::int32_t color) const {
    auto& image = Part<ClanEmblemImage>(layer);
    image.SetSprite(Engine::Sprite::Find(sprite));
    image.SetColorMatrix(MatrixOf(color));
}

void ClanEmblem::InitFromString(const std::string& text) {
    ClanEmblemInfo info;
    // Parses into a local, so that a failure can't leave info_ half changed.
    if (ClanEmblemInfo::TryCreateFromZgrBackend(text, info)) SetInfo(info);
}

void ClanEmblem::RandomizeIcons() {
    // Starting from a copy keeps the colours; RandomizeColors keeps the figures in the same way.
    ClanEmblemInfo info = info_;
    info.shield = Engine::Chance::Range(0, MAX_FIGURE_INDEX);
    info.emblem = Engine::Chance::Range(0, MAX_FIGURE_INDEX);
    SetInfo(info);
}

void ClanEmblem::RandomizeColors() {
    ClanEmblemInfo info = info_;
    info.colorShield = Engine::Chance::Range(0, MAX_COLOR_INDEX);
    info.colorEmblemA = Engine::Chance::Range(0, MAX_COLOR_INDEX);
    info.colorEmblemB = Engine::Chance::Range(0, MAX_COLOR_INDEX);
    SetInfo(info);
}

void ClanEmblem::Fields(Engine::FieldReader& f) { f("sheet", sheet_); }

}  // namespace Qarn
