#pragma once

#include <concepts>
#include <memory>
#include <stdexcept>
#include <string>
#include <typeinfo>
#include <utility>

#include "engine/App.h"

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
class Service {
public:
    Service() = default;
    Service(const Service&) = delete;
    virtual ~Service() = default;

    // Makes the one that the app uses from now on. One that was installed before lives on until the app ends, because
    // its answers may be under way.
    template <std::derived_from<Interface> Implementation, class... Arguments>
    static Implementation& Install(Arguments&&... arguments) {
        auto installed = std::make_unique<Implementation>(std::forward<Arguments>(arguments)...);
        Implementation& service = *installed;
        instance_ = &service;
        App::AtEnd([owned = std::move(installed)] { instance_ = nullptr; });
        return service;
    }

    static Interface& Instance() {
        if (!instance_) throw std::logic_error(std::string("no service was installed: ") + typeid(Interface).name());
        return *instance_;
    }

private:
    static inline Interface* instance_ = nullptr;
};

}  // namespace Engine
