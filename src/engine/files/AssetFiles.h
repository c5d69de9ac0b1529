#pragma once

#include <string>
#include <string_view>

namespace Engine {

// Says where the assets of one class are: the "clip" "popup/Open" is the file clips/popup/Open.xml.
struct AssetFiles {
    std::string PathOf(std::string_view key) const { return std::string(folder).append(key).append(extension); }

    std::string_view kind;
    std::string_view folder;
    std::string_view extension;
};

}  // namespace Engine
