#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/templates/Template.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// What an action of the menu for developers needs to know. The answers are in the order of the questions.
struct CheatQuestion {
    struct Text {
        std::string header, placeholder;
    };
    struct Choice {
        std::string title;
        std::vector<std::string> options;
    };
    std::optional<Text> text = {};
    std::vector<Choice> choices = {};
};
struct CheatAnswer {
    std::string text;
    std::vector<int> choices;  // the index of the chosen option of each
};

class CheatInputPopup final : public CustomClosablePopup {
public:
    using Accept = std::function<void(const CheatAnswer&)>;

    // Accept is called when the popup has begun to close, so that it can ask the next question.
    void Init(const CheatQuestion& question, Accept accept);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Template dropdownFieldPrefab_;
};

void OpenCheatInputPopup(const CheatQuestion& question, CheatInputPopup::Accept accept);

// Read an answer that has to be a number. They log an error and return no value for other texts.
std::optional<std::int32_t> TryParseInputAsPositiveInt(std::string_view text);
std::optional<std::int32_t> TryParseInputAsNonnegativeInt(std::string_view text);

}  // namespace Qarn
