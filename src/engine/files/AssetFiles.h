#pragma once

#include <string>
#include <string_view>

namespace Engine {

// Describes where the assets of a class are: the "clip" "popup/Open" is the file clips/popup/Open.xml.
struct AssetFiles {
    std::string PathOf(std::string_view key) const { return std::string(folder).append(key).append(extension); }

    std::string_view kind;
    std::string_view folder;
    std::string_view extension;
};

}  // namespace Engine
