#pragma once

#include <string>

#include "clans/ClanEmblemInfo.h"
#include "engine/scene/Component.h"

namespace Qarn {

// Component of ui/clans/Emblem, which draws the emblem of a clan.
class ClanEmblem final : public Engine::Component {
public:
    static constexpr std::int32_t MAX_FIGURE_INDEX = 20, MAX_COLOR_INDEX = 25;

    const ClanEmblemInfo& Info() const { return info_; }
    void SetInfo(const ClanEmblemInfo& info);
    // Keeps the last emblem if the text isn't one.
    void InitFromString(const std::string& text);

    void RandomizeIcons();
    void RandomizeColors();

    void OnCreate() override { SetInfo(info_); }
    void Fields(Engine::FieldReader& f) override;

private:
    void Draw(const char* layer, const std::string& sprite, std::int32_t color) const;

    std::string sheet_ = "emblems";
    ClanEmblemInfo info_;
};

}  // namespace Qarn
