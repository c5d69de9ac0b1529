#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Engine {
class Sprite;
}

namespace Qarn {
class MenuSection;
}

namespace Qarn::UI {

// Component of ui/controls/Tab and IconTab: a tab with a badge that counts what there is to do on its page.
class TabButton final : public Engine::Component {
public:
    // Shows the tab's page, as a tap does.
    void SetActive(bool isActive);
    void Open() { SetActive(true); }
    void SetIcon(const Engine::Sprite& sprite);  // only IconTab has one
    void SetTitle(const std::string& titleKey);

    void SetRedBadge(int count);
    // Shows the tab if its page is available, with the number of the page.
    void DrawSection();
    MenuSection* Section() const;  // null if its page isn't one
    int BadgeCount() const { return badgeCount_; }

    void Fields(Engine::FieldReader& f) override;

private:
    int badgeCount_ = 0;
};

}  // namespace Qarn::UI
