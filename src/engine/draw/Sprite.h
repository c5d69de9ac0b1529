#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Vectors.h"
#include "engine/draw/gpu/Texture.h"

namespace Engine {

// A drawing, usually a piece of a sheet, which is kept while any of its drawings is in use. Copies stand for the same
// drawing.
class Sprite {
public:
    struct Data {
        std::string name = {};  // within its sheet
        std::shared_ptr<const Texture> texture = {};
        Vec2 uvMin{0, 0}, uvMax{1, 1};      // where it lies in the texture
        Vec2 size{0, 0};                    // in pixels, with the empty edge that the atlas leaves out
        Vec2 trimMin{0, 0}, trimMax{0, 0};  // the part of that which the atlas has, in pixels from the lower left
        Vec2 pivot{0.5f, 0.5f};             // from 0 to 1
        float pixelsPerUnit = 1;
        Vec4 border{0, 0, 0, 0};  // left, bottom, right, top: what a sliced image doesn't stretch
    };

    Sprite() = default;
    explicit Sprite(Data data) : data_(std::make_shared<const Data>(std::move(data))) {}
    // A whole texture.
    explicit Sprite(std::shared_ptr<const Texture> texture, const Vec2& pivot = {0.5f, 0.5f}, float pixelsPerUnit = 1);

    // "ui/coin": the sheet, then the drawing. None if there is no such drawing.
    static Sprite Find(std::string_view path);
    // A sheet's drawings in the order of their names.
    static std::vector<Sprite> InSheet(std::string_view sheet);
    // Reads the sheet's pictures now, so that the first drawing needn't wait for it.
    static Promise<> LoadSheet(std::string sheet);

    explicit operator bool() const { return data_ != nullptr; }
    const Data* operator->() const { return data_.get(); }
    const Data& operator*() const { return *data_; }
    friend bool operator==(const Sprite&, const Sprite&) = default;

private:
    explicit Sprite(std::shared_ptr<const Data> data) : data_(std::move(data)) {}

    std::shared_ptr<const Data> data_;
};

// "ui/coin"; an empty text is no drawing.
void ReadText(std::string_view text, Sprite& sprite);

}  // namespace Engine
