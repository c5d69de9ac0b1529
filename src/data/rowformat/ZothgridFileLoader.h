#pragma once

#include <string>
#include <string_view>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/async/Promise.h"

namespace Qarn {

// Functions that parse row files, from the content folder or from the ResourcesCache. Only texts in the cache can
// include others: there a row "use KEY" stands for the rows of another text.
//
// The asynchronous functions parse on a worker thread. Don't use the row parser until the promise has settled. The
// promise gives false if the text has errors, which are logged in every build.
class ZothgridFileLoader {
public:
    // Throws, or rejects the promise, if there is no such file.
    static void ParseFromResources(std::string_view path, IZothgridRowParser& rowParser);
    static Engine::Promise<bool> ParseFromResourcesAsync(std::string path, IZothgridRowParser& rowParser);

    // Throws if the text or one that it includes isn't in the cache. With `flushCacheEntry` the text is removed
    // afterwards, but not those that it includes.
    static void ParseFromResourcesCache(std::string_view cacheKey, IZothgridRowParser& rowParser,
                                        bool flushCacheEntry = false);
    static Engine::Promise<bool> ParseFromResourcesCacheAsync(std::string cacheKey, IZothgridRowParser& rowParser,
                                                              bool flushCacheEntry = false);
};

}  // namespace Qarn
