#pragma once

#include <vector>

#include "framework/Factory.h"

namespace Brimwick {

// A part of a factory that the whole game shares: with it each folder registers its own classes. It is a global
// constant in a source file:
//
//   const FactoryPart<std::string, BattleAction> part([](Factory<std::string, BattleAction>& actions) {
//       actions.RegisterType<ActionNop>("nop");
//       actions.RegisterType<ActionMove>("move");
//   });
template <class KeyType, class ClassType>
class FactoryPart {
public:
    using FactoryType = Factory<KeyType, ClassType>;

    explicit FactoryPart(void (*registerTypes)(FactoryType&)) { Parts().push_back(registerTypes); }

    // The factory with all parts. It is built by the first call, which any thread may make, but no global constructor.
    static const FactoryType& All() {
        static const FactoryType all = [] {
            FactoryType factory;
            for (const auto registerTypes : Parts()) registerTypes(factory);
            return factory;
        }();
        return all;
    }

private:
    static std::vector<void (*)(FactoryType&)>& Parts() {
        static std::vector<void (*)(FactoryType&)> parts;
        return parts;
    }
};

}  // namespace Brimwick
