#pragma once

#include <string>
#include <string_view>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/async/Promise.h"

namespace Qarn {

// Parses row files: texts of the content folder, whose "use" rows are rows like any other, or texts of the
// ResourcesCache, whose "use" rows stand for the rows of another text there.
//
// The asynchronous ones parse on a worker thread, which has the row parser to itself until the promise settles. They
// give whether the text could be read; if not, the log names it and the reason in every build.
class ZothgridFileLoader {
public:
    // Throws, or rejects the promise, if there is no such asset.
    static void ParseFromResources(std::string_view path, IZothgridRowParser& rowParser);
    static Engine::Promise<bool> ParseFromResourcesAsync(std::string path, IZothgridRowParser& rowParser);

    // Throws if the text, or one that it includes, isn't there. With `flushCacheEntry`, it is removed afterwards; what
    // it includes stays.
    static void ParseFromResourcesCache(std::string_view cacheKey, IZothgridRowParser& rowParser,
                                        bool flushCacheEntry = false);
    static Engine::Promise<bool> ParseFromResourcesCacheAsync(std::string cacheKey, IZothgridRowParser& rowParser,
                                                              bool flushCacheEntry = false);
};

}  // namespace Qarn
