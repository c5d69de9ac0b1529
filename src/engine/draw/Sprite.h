#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Vectors.h"
#include "engine/draw/gpu/Texture.h"

namespace Engine {

// A picture to draw, usually a part of a sprite sheet. The sheet stays loaded while any of its sprites is in use.
// Copies refer to the same data.
class Sprite {
public:
    struct Data {
        std::string name = {};  // in its sheet
        std::shared_ptr<const Texture> texture = {};
        Vec2 uvMin{0, 0}, uvMax{1, 1};      // area in the texture
        Vec2 size{0, 0};                    // in pixels, including transparent borders
        Vec2 trimMin{0, 0}, trimMax{0, 0};  // area without transparent borders, in pixels from the lower left
        Vec2 pivot{0.5f, 0.5f};             // 0 to 1, from the lower left
        float pixelsPerUnit = 1;
        Vec4 border{0, 0, 0, 0};  // for 9-slicing, in pixels: left, bottom, right, top
    };

    Sprite() = default;
    explicit Sprite(Data data) : data_(std::make_shared<const Data>(std::move(data))) {}
    // A sprite that shows a whole texture.
    explicit Sprite(std::shared_ptr<const Texture> texture, const Vec2& pivot = {0.5f, 0.5f}, float pixelsPerUnit = 1);

    // Finds the sprite "coin" of the sheet "ui" by its path "ui/coin". Empty if there is none.
    static Sprite Find(std::string_view path);
    // All sprites of a sheet, sorted by name.
    static std::vector<Sprite> InSheet(std::string_view sheet);
    // Loads the sheet's textures now, so that nothing has to wait for them when it is first drawn.
    static Promise<> LoadSheet(std::string sheet);

    explicit operator bool() const { return data_ != nullptr; }
    const Data* operator->() const { return data_.get(); }
    const Data& operator*() const { return *data_; }
    friend bool operator==(const Sprite&, const Sprite&) = default;

private:
    explicit Sprite(std::shared_ptr<const Data> data) : data_(std::move(data)) {}

    std::shared_ptr<const Data> data_;
};

// Reads "ui/coin". An empty text gives an empty sprite.
void ReadText(std::string_view text, Sprite& sprite);

}  // namespace Engine
