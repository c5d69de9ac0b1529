#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Vectors.h"
#include "engine/draw/Texture.h"

namespace Engine {

// A drawing, usually a piece of an atlas. Copies stand for the same drawing.
class Sprite {
public:
    struct Data {
        std::string name;
        std::shared_ptr<const Texture> texture;
        Vec2 uvMin, uvMax;       // where it lies in the texture
        Vec2 size;               // in pixels, with the empty edge that the atlas leaves out
        Vec2 trimMin, trimMax;   // the part of that which the atlas has, in pixels from the lower left
        Vec2 pivot{0.5f, 0.5f};  // from 0 to 1
        float pixelsPerUnit = 1;
        Vec4 border{0, 0, 0, 0};  // left, bottom, right, top: what a sliced image doesn't stretch
    };

    Sprite() = default;
    explicit Sprite(std::shared_ptr<const Data> data) : data_(std::move(data)) {}

    // "ui/coin": the sheet, then the drawing. None if there is no such drawing.
    static Sprite Find(std::string_view path);
    // A sheet's drawings in the order of their names.
    static std::vector<Sprite> InSheet(std::string_view sheet);

    explicit operator bool() const { return data_ != nullptr; }
    const Data* operator->() const { return data_.get(); }
    friend bool operator==(const Sprite&, const Sprite&) = default;

private:
    std::shared_ptr<const Data> data_;
};

}  // namespace Engine
