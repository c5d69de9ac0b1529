#pragma once

#include <memory>
#include <string>
#include <utility>

#include "data/json/Json.h"
#include "engine/async/Promise.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Assets.h"
#include "engine/templates/Template.h"
#include "framework/Singleton.h"
#include "shell/assets/AssetVariant.h"

namespace Qarn {

// Loads assets that can differ between devices: a name may be that of a template with an AssetVariant. What can't be
// loaded rejects the promise.
class EngineAssetServerAssetProvider {
public:
    explicit EngineAssetServerAssetProvider(AssetServerInfo info = {}) : info_(std::move(info)) {}

    // Loads a template, or one whose outermost object has a component T.
    Engine::Promise<Engine::Template> Load(std::string reference) const;
    template <class T>
    Engine::Promise<Engine::TemplateOf<T>> Load(std::string reference) const {
        Engine::TemplateOf<T> asset(co_await Load(std::move(reference)));
        asset.Prototype();  // throws if there is no T
        co_return asset;
    }
    // Loads an asset of a class that Assets knows. These have no variants.
    template <class T>
    Engine::Promise<std::shared_ptr<T>> LoadDataAsset(std::string reference) const {
        co_return Engine::Assets::Require<T>(info_.baseDirectory + reference);
    }
    Engine::Promise<std::string> LoadString(std::string name) const;
    Engine::Promise<Json> LoadJson(std::string name) const;
    // The name may lack the ending .png or .jpg.
    Engine::Promise<Engine::Sprite> LoadSprite(std::string name) const;

private:
    // Returns the name, or that of the variant for which it stands.
    std::string Choose(const std::string& name) const;

    const AssetServerInfo info_;
};

// Where code that runs early waits for the provider.
class AssetServer final : public Brimwick::Singleton<AssetServer> {
public:
    using Provider = std::shared_ptr<const EngineAssetServerAssetProvider>;

    static const Engine::Promise<Provider>& WhenProvider() { return Instance().provider_; }
    // To be called once, when the game starts.
    static void SetAssetProvider(Provider provider) { Instance().provider_.Resolve(std::move(provider)); }

private:
    Engine::Promise<Provider> provider_;
};

}  // namespace Qarn
