#pragma once

#include <concepts>
#include <memory>
#include <utility>

#include "engine/App.h"
#include "engine/AppState.h"

namespace Engine {

// Base of what the game asks of its platform: the store, ads, remote configuration and others. A service is a small
// interface. Its answers are promises, its errors exceptions, and what it tells on its own is an Event:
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

    // Makes the one that the app uses from now on. One that was installed before lives on until the app ends, because
    // its answers may be under way.
    template <std::derived_from<Interface> Implementation, class... Arguments>
    static Implementation& Install(Arguments&&... arguments) {
        const auto installed = std::make_shared<Implementation>(std::forward<Arguments>(arguments)...);
        App::Own(installed);
        return *installed;
    }
};

}  // namespace Engine
