#include "engine/draw/Sprite.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/App.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/files/Assets.h"
#include "engine/templates/Names.h"

namespace Engine {

namespace {

using Sheet = std::vector<Sprite>;

std::vector<std::string_view> WordsOf(std::string_view line) {
    std::vector<std::string_view> words = Split(line, ' ');
    std::erase(words, "");
    return words;
}

// Reads the list that is built with each sheet; tools/art/README.md describes it.
class SheetReader {
public:
    Sheet Read(std::string_view list) {
        for (std::string_view line : Split(list, '\n')) {
            words_ = WordsOf(line);
            next_ = 0;
            if (words_.empty() || words_[0][0] == '#') continue;
            if (words_[0] == "page") {
                ReadPage();
            } else {
                ReadDrawing();
            }
        }
        return std::move(sheet_);
    }

private:
    void ReadPage() {
        next_ = 1;
        const std::string file(Word());
        const Vec2 size = Pair();
        page_ = Texture::OfFile(file, ToInt(size.x), ToInt(size.y));
        pageSize_ = size;
    }

    void ReadDrawing() {
        if (!page_) throw std::invalid_argument("a drawing stands before its page");
        Sprite::Data drawing;
        drawing.name = Word();
        drawing.texture = page_;
        const Vec2 place = Pair();
        const Vec2 placeSize = Pair();
        drawing.uvMin = place / pageSize_;
        drawing.uvMax = (place + placeSize) / pageSize_;
        drawing.size = Pair();
        drawing.trimMin = Pair();
        drawing.trimMax = drawing.trimMin + placeSize;
        drawing.pivot = Pair();
        drawing.pixelsPerUnit = Number();
        for (int i = 0; i < 4; ++i) drawing.border[i] = Number();
        sheet_.emplace_back(std::move(drawing));
    }

    std::string_view Word() {
        if (next_ == words_.size()) throw std::invalid_argument("a line is too short");
        return words_[next_++];
    }
    float Number() { return RequireNumber<float>(Word()); }
    Vec2 Pair() {
        const float x = Number();
        return {x, Number()};
    }

    std::vector<std::string_view> words_;
    std::size_t next_ = 0;
    std::shared_ptr<const Texture> page_;
    Vec2 pageSize_;
    Sheet sheet_;
};

std::map<std::string, Sheet, std::less<>> sheets;

std::vector<std::string_view> NamesIn(const Sheet& sheet) {
    std::vector<std::string_view> names;
    for (const Sprite& sprite : sheet) names.push_back(sprite->name);
    return names;
}

}  // namespace

Sprite::Sprite(std::shared_ptr<const Texture> texture, const Vec2& pivot, float pixelsPerUnit) {
    Data whole;
    whole.size = whole.trimMax = Vec2(texture->Width(), texture->Height());
    whole.texture = std::move(texture);
    whole.pivot = pivot;
    whole.pixelsPerUnit = pixelsPerUnit;
    data_ = std::make_shared<const Data>(std::move(whole));
}

const std::vector<Sprite>& Sprite::InSheet(std::string_view name) {
    if (const auto found = sheets.find(name); found != sheets.end()) return found->second;
    if (sheets.empty()) App::AtEnd([] { sheets.clear(); });
    const std::string file = std::string(name) + ".txt";
    Sheet sheet;
    if (const auto list = Assets::File(file)) {
        try {
            sheet = SheetReader().Read(*list);
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("{}: {}", file, error.what()));
        }
    }
    return sheets.emplace(name, std::move(sheet)).first->second;
}

Sprite Sprite::Find(std::string_view path) {
    const auto [sheetName, name] = Cut(path, '/');
    const Sheet& sheet = InSheet(sheetName);
    const auto found =
        std::lower_bound(sheet.begin(), sheet.end(), name,
                         [](const Sprite& sprite, std::string_view name) { return sprite->name < name; });
    return found != sheet.end() && (*found)->name == name ? *found : Sprite();
}

void ReadText(std::string_view text, Sprite& sprite) {
    sprite = text.empty() ? Sprite() : Sprite::Find(text);
    if (sprite || text.empty()) return;
    const auto [sheet, name] = Cut(text, '/');
    throw std::invalid_argument(NoSuch("drawing", text, NamesIn(Sprite::InSheet(sheet))));
}

}  // namespace Engine
