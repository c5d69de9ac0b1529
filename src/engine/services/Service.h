#pragma once

#include <concepts>
#include <memory>
#include <utility>

#include "engine/App.h"
#include "engine/AppState.h"

namespace Engine {

// Base class of platform services: the store, ads, remote configuration and others. A service is a small interface.
// Results are promises, errors are exceptions, and notifications are Events:
//
//   class Ads : public Service<Ads> {
//   public:
//       virtual Promise<> Load(AdKind kind) = 0;
//       virtual void Play(AdKind kind) = 0;
//       Event<AdResult> Finished;
//   };
//
//   Ads::Install<AdsStandIn>();  // once, when the app starts
//   Ads::Instance().Play(AdKind::Energy);
template <class Interface>
class Service : public AppState<Interface> {
public:
    virtual ~Service() = default;

    // Creates the service that the app uses from now on. A previous one exists until the app ends, because its promises
    // may not have settled yet.
    template <std::derived_from<Interface> Implementation, class... Arguments>
    static Implementation& Install(Arguments&&... arguments) {
        const auto installed = std::make_shared<Implementation>(std::forward<Arguments>(arguments)...);
        App::Own(installed);
        return *installed;
    }
};

}  // namespace Engine
