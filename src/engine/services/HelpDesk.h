#pragma once

#include "engine/services/Service.h"

namespace Engine {

// Answers questions of players.
class HelpDesk : public Service<HelpDesk> {
public:
    // Shows frequent questions with their answers.
    virtual void ShowFaq() = 0;
};

}  // namespace Engine
