#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Qarn {

struct ClanQuestsSetupQuest;

// Component of screens/ClanQuests/Subject: pictures of what a task is about, and of the cards that it must be done
// with. It can be reused for another task.
class ClanQuestsBoxModule final : public Engine::Component {
public:
    void DrawQuestBoxModule(const ClanQuestsSetupQuest& quest);

private:
    void DrawTask(const ClanQuestsSetupQuest& quest) const;
    // Returns whether the task asks for certain cards.
    bool DrawCondition(const ClanQuestsSetupQuest& quest) const;
    void DrawUnit(const std::string& key) const;
    void Show(const char* part, const std::string& sprite) const;
};

}  // namespace Qarn
