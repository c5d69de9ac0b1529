#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/text/Markup.h"

namespace Qarn {

// A line of a stat sheet, in the player's language. Empty texts take no space.
struct StatLine {
    std::string icon = {};
    Engine::Markup title = {}, text = {};                // the text is below the title
    Engine::Markup value = {}, next = {};                // the next value is that after an upgrade
    bool isImproved = false;                             // marks the next value as better
    bool isLocked = false;                               // shows the icon in grey
    Engine::Markup tooltipTitle = {}, tooltipText = {};  // shown when the line is tapped
};

// Component of ui/StatRow, which shows a line of a stat sheet.
class StatRow final : public Engine::Component {
public:
    void Draw(StatLine line);

    void OnCreate() override;

private:
    StatLine line_;
};

}  // namespace Qarn
