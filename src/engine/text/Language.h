#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/text/TextArgument.h"

namespace Engine {

class Font;

// The player's language, as labels see it.
class Language {
public:
    using TextOf = std::function<std::string(const std::string& key, const TextArguments& arguments)>;

    // All labels show it at once, but for those with a font of their own, which only change their texts. The factor
    // makes letters larger or smaller than templates say.
    static void Set(std::shared_ptr<const Font> font, float sizeFactor, TextOf textOf);
    // For whoever shows more than labels with keys. The game raises it when everything else knows the new language.
    static Event<>& Changed();

    // Latin letters, until the game says more.
    static const std::shared_ptr<const Font>& GetFont();
    static float SizeFactor();
    // Each key stands for itself until then.
    static std::string Translate(const std::string& key, const TextArguments& arguments = {});

    struct State;
};

}  // namespace Engine
