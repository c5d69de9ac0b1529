/*
 * Fetches a text and hands it to the parser together with the caller's row parser. Texts from the
 * cache go through ParseWithIncludes, which calls itself for "use" rows, so that included rows
 * reach the same row parser at that place. A chain of OpenText entries on the stack records which
 * texts are open and stops endless recursion.
 */
#include "data/rowformat/ZothgridFileLoader.h"

#include <stdexcept>

#include "data/rowformat/ResourcesCache.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "engine/files/Assets.h"
#include "framework/Logging.h"
#include "framework/tasks/Multithreading.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// A text that is being parsed, and the one that includes it.
struct OpenText {
    std::string_view key;
    const OpenText* includedBy = nullptr;
};

// Looks only at the chain of open texts, so two texts may both include a third. If "a" includes
// "b", a row "use a" in "b" is found in two steps.
bool IsOpen(std::string_view key, const OpenText* text) {
    for (; text; text = text->includedBy) {
        if (text->key == key) return true;
    }
    return false;
}

void ParseWithIncludes(const OpenText& open, const ResourcesCache::TextAsset& text, IZothgridRowParser& rowParser) {
    // For an included text this is thrown inside the Parse of the including one, which puts its
    // own location in front.
    if (!text) throw std::runtime_error("there is no cached text \"" + std::string(open.key) + '"');
    ZothgridFileParser::Parse(*text, rowParser, open.key, [&](std::string_view key, IZothgridRowParser& parser) {
        if (IsOpen(key, &open)) return Logging::LogErrorFormat("\"{0}\" includes itself", key);
        ParseWithIncludes({key, &open}, ResourcesCache::GetTextAsset(key), parser);
    });
}

}  // namespace

void ZothgridFileLoader::ParseFromResources(std::string_view path, IZothgridRowParser& rowParser) {
    ZothgridFileParser::Parse(Engine::Assets::RequireText(path), rowParser, path);
}

Engine::Promise<bool> ZothgridFileLoader::ParseFromResourcesAsync(std::string path, IZothgridRowParser& rowParser) {
    return Brimwick::Multithreading::LoadTextAssetAndExec(
        path, [path, &rowParser](const std::string& text) { ZothgridFileParser::Parse(text, rowParser, path); });
}

void ZothgridFileLoader::ParseFromResourcesCache(std::string_view cacheKey, IZothgridRowParser& rowParser,
                                                 bool flushCacheEntry) {
    ParseWithIncludes({cacheKey}, ResourcesCache::GetTextAsset(cacheKey), rowParser);
    // Not reached if the parse throws, so the text then stays cached.
    if (flushCacheEntry) ResourcesCache::RemoveTextAsset(cacheKey);
}

Engine::Promise<bool> ZothgridFileLoader::ParseFromResourcesCacheAsync(std::string cacheKey,
                                                                       IZothgridRowParser& rowParser,
                                                                       bool flushCacheEntry) {
    // The first text is fetched on the calling thread, and the captured pointer keeps it alive for
    // the worker. A null pointer is captured too, and makes ParseWithIncludes throw on the worker.
    const auto parsed =
        Brimwick::Multithreading::Exec(cacheKey, [cacheKey, text = ResourcesCache::GetTextAsset(cacheKey), &rowParser] {
            ParseWithIncludes({cacheKey}, text, rowParser);
        });
    if (!flushCacheEntry) return parsed;
    return parsed.Finally([cacheKey] { ResourcesCache::RemoveTextAsset(cacheKey); });
}

}  // namespace Qarn
