/*
 * Asks a developer for a text, for choices from dropdowns or for both, and hands the answers to a
 * callback. Init builds the fields from the question, and the button reads them when it is
 * clicked. The functions at the end turn such a text into a number with a lower limit.
 */
#include "ui/cheats/CheatInputPopup.h"

#include <utility>

#include "engine/base/Numbers.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/TextInput.h"
#include "framework/Logging.h"
#include "ui/PopupManager.h"

namespace Qarn {

using Engine::Dropdown, Engine::Label, Engine::TextInput;

ENGINE_COMPONENT(CheatInputPopup);

void CheatInputPopup::Init(const CheatQuestion& question, Accept accept) {
    Part<Label>("Title").SetText("Developers");
    Part("Input").SetActive(question.text.has_value());
    if (question.text) {
        Part<Label>("Input/Header").SetText(question.text->header);
        Part<Label>("Input/Field/Hint").SetText(question.text->placeholder);
    }
    // Filled in the order of the question, so that answer.choices[i] belongs to
    // question.choices[i].
    std::vector<Engine::Ref<Dropdown>> dropdowns;
    for (const auto& [title, options] : question.choices) {
        Engine::SceneObject& field = Instantiate(dropdownFieldPrefab_, &Part("Choices"));
        field.SetName(title);
        field.Part<Label>("Header").SetText(title);
        dropdowns.emplace_back(field.GetInChildren<Dropdown>(Engine::Search::All))->SetOptions(options);
    }
    // The handler runs after Init has returned, so it holds its own list of dropdowns and its own
    // callback.
    Part<Engine::Button>("Accept").Clicked.Add(this, [this, dropdowns, accept = std::move(accept)] {
        // The fields are read before Close, so that the answer doesn't depend on a popup that is
        // going away. The text is read even if the question asked for none.
        CheatAnswer answer{.text = Part<TextInput>("Input/Field").Text(), .choices = {}};
        for (const auto& dropdown : dropdowns) answer.choices.push_back(dropdown->Chosen());
        Close();
        accept(answer);
    });
}

void CheatInputPopup::Fields(Engine::FieldReader& f) { f("dropdownFieldPrefab", dropdownFieldPrefab_); }

void OpenCheatInputPopup(const CheatQuestion& question, CheatInputPopup::Accept accept) {
    UI::OpenPopup<CheatInputPopup>(question, std::move(accept));
}

// `least` is itself allowed. With 1, "7" gives 7, while "0" logs `message` and "abc" logs the
// failure to parse; both of these give no value.
static std::optional<std::int32_t> TryParseInputAsInt(std::string_view text, std::int32_t least, const char* message) {
    const auto number = Engine::ParseNumber<std::int32_t>(text);
    if (!number) {
        Brimwick::Logging::LogErrorFormat("Failed to parse string \"{0}\" to integer number", text);
    } else if (*number < least) {
        Brimwick::Logging::LogError(message);
    } else {
        return number;
    }
    return std::nullopt;
}

std::optional<std::int32_t> TryParseInputAsPositiveInt(std::string_view text) {
    return TryParseInputAsInt(text, 1, "Input value is not positive integer number");
}

std::optional<std::int32_t> TryParseInputAsNonnegativeInt(std::string_view text) {
    // Unlike the function above, this one accepts 0; -1 is the first number that it refuses.
    return TryParseInputAsInt(text, 0, "Input value is not non-negative integer number");
}

}  // namespace Qarn
