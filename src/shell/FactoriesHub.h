#pragma once

#include <cstdint>
#include <string>

#include "framework/FactoryPart.h"

namespace Qarn {

class BattleAction;
class ISpell;
class PingMessage;
class SpecialOfferContent;
enum class PingMessageType : std::int32_t;
enum class SpecialOfferContentType : std::int32_t;

// The factories that create objects from data: the key is a keyword in the row files of battles and spells, or the
// "Type" in a JSON object. Each subsystem registers its classes with a FactoryPart in its own folder.
class FactoriesHub {
    template <class KeyType, class ClassType>
    using Factory = Brimwick::Factory<KeyType, ClassType>;

public:
    static const Factory<std::string, BattleAction>& BattleActionsFactory() { return All(); }
    static const Factory<std::string, ISpell>& SpellFactory() { return All(); }

    static const Factory<SpecialOfferContentType, SpecialOfferContent>& SpecialOfferContentFactory() { return All(); }
    static const Factory<PingMessageType, PingMessage>& PingMessageFactory() { return All(); }

private:
    // Converts to the shared factory of any type.
    struct All {
        template <class KeyType, class ClassType>
        operator const Factory<KeyType, ClassType>&() const {
            return Brimwick::FactoryPart<KeyType, ClassType>::All();
        }
    };
};

}  // namespace Qarn
