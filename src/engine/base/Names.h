#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Helpers for names and paths in content files, and for messages about unknown names.
namespace Engine {

// The text before and after the first separator: "Window" and "Yes" of "Window/Yes". Without a separator the second
// part is empty.
std::pair<std::string_view, std::string_view> SplitOnce(std::string_view text, char separator);

// Splits at the last slash: "unit/grunt" and "head" of "unit/grunt/head". Without a slash the folder is empty.
std::pair<std::string_view, std::string_view> SplitPath(std::string_view path);
// The file's name without folder and extension: "blast" of "snd/fire/blast.ogg".
std::string_view FileStem(std::string_view path);

// The names most similar to a misspelt one, for messages: "animDuration, overlayRoot".
std::string Nearest(std::string_view wrong, const std::vector<std::string_view>& names, std::size_t limit = 5);

// "there is no template 'ui/Gren'; nearest: ui/Green, ui/Red"
std::string UnknownNameMessage(std::string_view kind, std::string_view wrong,
                               const std::vector<std::string_view>& names);

}  // namespace Engine
