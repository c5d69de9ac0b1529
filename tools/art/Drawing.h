#pragma once

#include <pugixml.hpp>
#include <string>
#include <utility>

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

// Where the root of an SVG says that its pivot is, as shares of its width and height from the lower left.
std::pair<double, double> PivotOf(pugi::xml_node svg);

// As many whole pixels as so many units need.
int PixelsOf(double units, double pixelsPerUnit);

// Plain SVG, stretched to this size.
Engine::Picture Render(const pugi::xml_document& svg, int width, int height);

// Puts one picture over another, which has to be opaque.
void Paint(Engine::Picture& page, const Engine::Picture& picture, int left, int bottom);

// From plain SVG, whose root says where pivot and border are.
Drawing Draw(std::string name, const pugi::xml_document& svg, double pixelsPerUnit);

}  // namespace Art
