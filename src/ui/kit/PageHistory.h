#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "shell/GameManager.h"

namespace Qarn::UI {

// The pages of a screen that lead to each other, such as those of an account or a clan. Each is an object of the
// screen, named after its member of the enumeration. One is shown at a time, and the way back leads through those
// before it.
template <Engine::NamedEnum Page>
class PageHistory {
public:
    explicit PageHistory(Engine::Component& screen) : screen_(screen) {}

    // Raised when a page is shown, also if it was shown before.
    Engine::Event<Page> Shown;

    Page Current() const { return pages_.back(); }

    void Open(Page page) {
        pages_.push_back(page);
        Show();
    }
    // For the back button. Leaves the screen if the player is at the first page.
    void Back() {
        if (pages_.size() == 1) return GameManager::Instance()->Back();
        pages_.pop_back();
        Show();
    }
    // Shows the first page, and forgets the others.
    void Restart(Page page) {
        pages_ = {page};
        Show();
    }

private:
    void Show() {
        for (const Page page : Engine::Enum::Values<Page>()) {
            screen_.Part(Engine::Enum::Name(page)).SetActive(page == Current());
        }
        Shown(Current());
    }

    Engine::Component& screen_;
    std::vector<Page> pages_;
};

}  // namespace Qarn::UI
