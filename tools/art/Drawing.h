#pragma once

#include <pugixml.hpp>
#include <string>

#include "engine/draw/Picture.h"

namespace Art {

// A drawing in pixels, with y up.
struct Drawing {
    struct Border {
        int left = 0, bottom = 0, right = 0, top = 0;
    };

    std::string name;
    int width = 0, height = 0;
    Engine::Picture picture;            // the part of it that isn't empty
    int trimX = 0, trimY = 0;           // where that part begins
    double pivotX = 0.5, pivotY = 0.5;  // from 0 to 1
    Border border;                      // what a sliced image doesn't stretch
};

// Plain SVG, stretched to this size.
Engine::Picture Render(const pugi::xml_document& svg, int width, int height);

// From plain SVG, whose root says where pivot and border are.
Drawing Draw(std::string name, const pugi::xml_document& svg, double pixelsPerUnit);

}  // namespace Art
