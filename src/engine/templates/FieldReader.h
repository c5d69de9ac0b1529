#pragma once

#include <string_view>

#include "engine/base/Event.h"

namespace Engine {

// Hands the attributes of a component in a template or scene to its fields:
//
//   void LoadingOverlay::Fields(FieldReader& f) {
//       f("overlayRoot", overlayRoot)("animDuration", animDuration);
//       f.Operation("Close", &LoadingOverlay::Close);
//   }
//
// A field that data doesn't name keeps its value. A small struct that fields hold has a Fields of its own.
class FieldReader {
public:
    template <class T>
    FieldReader& operator()(std::string_view name, T& field);

    // Lets clicks and animation events call a method by name.
    template <class Owner>
    FieldReader& Operation(std::string_view name, void (Owner::*method)());
};

}  // namespace Engine
