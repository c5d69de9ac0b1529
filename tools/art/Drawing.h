#pragma once

#include <pugixml.hpp>
#include <string>
#include <utility>
#include <vector>

#include "engine/draw/Picture.h"

namespace Art {

// A drawing rendered to pixels. The y axis points up.
struct Drawing {
    struct Border {
        int left = 0, bottom = 0, right = 0, top = 0;
    };

    std::string name;
    int width = 0, height = 0;
    Engine::Picture picture;            // without the transparent border
    int trimX = 0, trimY = 0;           // position of the picture in the whole drawing
    double pivotX = 0.5, pivotY = 0.5;  // from 0 to 1
    Border border;                      // what a sliced image doesn't stretch
};

// Returns the pivot from the root of an SVG, relative to the size: (0, 0) is the lower left corner, (1, 1) the upper
// right one.
std::pair<double, double> PivotOf(pugi::xml_node svg);

// Returns a length in pixels, rounded up.
int PixelsOf(double units, double pixelsPerUnit);

// Renders standard SVG, scaled to this size.
Engine::Picture Render(const pugi::xml_document& svg, int width, int height);

// Draws a picture onto a page, which must be opaque.
void Paint(Engine::Picture& page, const Engine::Picture& picture, int left, int bottom);

// Places pictures below each other.
Engine::Picture Stacked(const std::vector<Engine::Picture>& rows, Engine::Color32 background);

// Renders standard SVG. The attributes of its root have the pivot and the border.
Drawing Draw(std::string name, const pugi::xml_document& svg, double pixelsPerUnit);

}  // namespace Art
