/*
 * Loads templates, texts, JSON and sprites by name. Each load first passes its name through
 * Choose, which may replace it with the variant that fits the device, and LoadJson parses what
 * LoadString returns. An exception in one of these coroutines rejects its promise.
 */
#include "shell/assets/AssetServer.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "data/json/JsonText.h"

namespace Qarn {

using Engine::Promise, Engine::Sprite, Engine::Template;

std::string EngineAssetServerAssetProvider::Choose(const std::string& name) const {
    std::string key = info_.baseDirectory + name;
    // A name without a template file stands for itself, so plain texts and sprites skip the search
    // for variants.
    if (!Engine::Assets::FindFile(Template::Files.PathOf(key))) return key;
    const auto* variants = Template::Require(key).Prototype().Get<AssetVariant>();
    if (!variants) return key;
    // The reference is returned as it is, without baseDirectory in front, so it must be a full
    // key.
    if (const EngineAsset* chosen = variants->Choose(info_)) return chosen->reference;
    throw std::runtime_error(fmt::format("AssetServer: No valid choice for {}!", key));
}

Promise<Template> EngineAssetServerAssetProvider::Load(std::string reference) const {
    const auto asset = Template::Require(Choose(reference));
    asset.Prototype();  // reads the file
    co_return asset;
}

Promise<std::string> EngineAssetServerAssetProvider::LoadString(std::string name) const {
    const std::string key = Choose(name);
    auto text = co_await Engine::Assets::LoadText(key);
    if (!text) throw std::runtime_error(fmt::format("there is no text '{}'", key));
    co_return std::move(*text);
}

Promise<Json> EngineAssetServerAssetProvider::LoadJson(std::string name) const {
    co_return ParseJson(co_await LoadString(std::move(name)));
}

Promise<Sprite> EngineAssetServerAssetProvider::LoadSprite(std::string name) const {
    std::string tried;
    for (const char* ending : {"", ".png", ".jpg"}) {
        tried += name + ending + '\n';
        try {
            const std::string key = Choose(name + ending);
            if (const Sprite sprite = Sprite::Find(key)) {
                // The sheet is the part of the key before the first slash: "units/knight.png"
                // loads "units". Without a slash, it is the whole key.
                co_await Sprite::LoadSheet(key.substr(0, key.find('/')));
                co_return sprite;
            }
        } catch (const std::exception&) {  // the next name may lead to one
        }
    }
    throw std::runtime_error("AssetServer: Could not load any of following resources!" + tried);
}

}  // namespace Qarn
