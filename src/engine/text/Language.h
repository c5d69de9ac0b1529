#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/text/TextArgument.h"

namespace Engine {

class Font;

// The player's language, as labels use it: its font, and a function that translates keys.
class Language {
public:
    // Returns the text for a key, with its placeholders replaced.
    using Translator = std::function<std::string(const std::string& key, const TextArguments& arguments)>;

    // Changes the language of all labels at once. Labels with their own font keep that. `sizeFactor` scales the font
    // sizes that templates set.
    static void Set(std::shared_ptr<const Font> font, float sizeFactor, Translator translate);
    // For code that shows translated texts without label keys. The game raises it after Set, when everything else is up
    // to date.
    static Event<>& Changed();

    // Default: the font "latin".
    static const std::shared_ptr<const Font>& GetFont();
    static float SizeFactor();
    // Default: returns the key.
    static std::string Translate(const std::string& key, const TextArguments& arguments = {});

    struct State;
};

}  // namespace Engine
