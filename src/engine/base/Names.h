#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Helps to read names that people wrote, and to help them.
namespace Engine {

// What stands before and after the first separator: "Window" and "Yes" of "Window/Yes". Without one, all is before it.
std::pair<std::string_view, std::string_view> Cut(std::string_view text, char separator);

// The folder and the name at the last slash: "unit/grunt" and "head" of "unit/grunt/head". A name alone has no folder.
std::pair<std::string_view, std::string_view> SplitPath(std::string_view path);
// The name without its extension: "blast" of "snd/fire/blast.ogg".
std::string_view FileStem(std::string_view path);

// "animDuration, overlayRoot": what could be meant by a wrong name, the likeliest first.
std::string Nearest(std::string_view wrong, const std::vector<std::string_view>& names, std::size_t most = 5);

// "there is no template 'ui/Gren'; nearest: ui/Green, ui/Red"
std::string UnknownNameMessage(std::string_view kind, std::string_view wrong,
                               const std::vector<std::string_view>& names);

}  // namespace Engine
