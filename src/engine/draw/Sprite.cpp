/*
 * Turns sprite sheets, read from text files, into sprites. SheetReader goes through the lines and
 * creates a Data for each drawing, with the texture of the last page line before it; Sheet holds
 * the result as an asset. Find and InSheet hand out sprites that point into the sheet and share
 * its ownership, so they keep it in memory without copying drawings. ReadText builds on Find and
 * reports unknown names.
 */
#include "engine/draw/Sprite.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/base/Names.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/files/Assets.h"

namespace Engine {

namespace {

// Reads the text file that is built with each sheet; tools/art/README.md describes it.
class SheetReader {
public:
    explicit SheetReader(std::string folder) : folder_(std::move(folder)) {}

    // A reader can be used once, since its drawings are moved out. The words are views into
    // `list`, which has to stay valid during the call.
    std::vector<Sprite::Data> Read(std::string_view list) {
        for (std::string_view line : Split(list, '\n')) {
            words_ = WordsOf(line);
            next_ = 0;
            if (words_.empty() || words_[0][0] == '#') continue;
            // Because of this, a drawing can't be called "page".
            if (words_[0] == "page") {
                ReadPage();
            } else {
                ReadDrawing();
            }
        }
        return std::move(drawings_);
    }

private:
    void ReadPage() {
        next_ = 1;
        const std::string file = folder_ + std::string(Word());
        const Vec2 size = Pair();
        page_ = Texture::FromFile(file, ToInt(size.x), ToInt(size.y));
        pageSize_ = size;
    }

    // A line has 16 words in this order: name, position, packed size, full size, lower left corner
    // of the trimmed area, pivot, pixels per unit and four borders. Further words are ignored.
    void ReadDrawing() {
        if (!page_) throw std::invalid_argument("there is a drawing before the first page");
        Sprite::Data drawing;
        drawing.name = Word();
        drawing.texture = page_;
        const Vec2 position = Pair();
        const Vec2 packedSize = Pair();
        // In a page of 1024 x 512, a drawing at (256, 0) with a packed size of 128 x 64 goes from
        // (0.25, 0) to (0.375, 0.125).
        drawing.uvMin = position / pageSize_;
        drawing.uvMax = (position + packedSize) / pageSize_;
        drawing.size = Pair();
        drawing.trimMin = Pair();
        drawing.trimMax = drawing.trimMin + packedSize;
        drawing.pivot = Pair();
        drawing.pixelsPerUnit = Number();
        for (int i = 0; i < 4; ++i) drawing.border[i] = Number();
        drawings_.push_back(std::move(drawing));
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

    std::string folder_;  // of the file; contains the pages, too
    std::vector<std::string_view> words_;
    std::size_t next_ = 0;
    std::shared_ptr<const Texture> page_;
    Vec2 pageSize_;
    std::vector<Sprite::Data> drawings_;
};

struct Sheet {
    std::vector<Sprite::Data> drawings;  // sorted by name

    // A missing sheet gives an empty one.
    static std::shared_ptr<Sheet> ReadAsset(const std::string& name) {
        const std::string file = name + ".txt";
        const auto list = Assets::Read(file);
        // "art/ui" gives "art/". Without a slash, npos + 1 wraps to 0 and the folder is empty.
        const std::string folder = name.substr(0, name.rfind('/') + 1);
        try {
            return std::make_shared<Sheet>(Sheet{list ? SheetReader(folder).Read(*list) : std::vector<Sprite::Data>()});
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("{}: {}", file, error.what()));
        }
    }
};

}  // namespace

Sprite::Sprite(std::shared_ptr<const Texture> texture, const Vec2& pivot, float pixelsPerUnit) {
    Data whole;
    // Has to precede the next line, which moves the texture away.
    whole.size = whole.trimMax = Vec2(texture->Width(), texture->Height());
    whole.texture = std::move(texture);
    whole.pivot = pivot;
    whole.pixelsPerUnit = pixelsPerUnit;
    data_ = std::make_shared<const Data>(std::move(whole));
}

std::vector<Sprite> Sprite::InSheet(std::string_view name) {
    const auto sheet = Assets::Find<Sheet>(name);
    std::vector<Sprite> sprites;
    for (const Data& drawing : sheet->drawings) sprites.push_back(Sprite(std::shared_ptr<const Data>(sheet, &drawing)));
    return sprites;
}

Promise<> Sprite::LoadSheet(std::string name) {
    const auto sheet = Assets::Find<Sheet>(name);
    std::vector<Promise<>> pages;
    const Texture* last = nullptr;
    for (const Data& drawing : sheet->drawings) {
        // Drawings are sorted by name, not by page, so this skips just the repeats in a row: pages
        // A, A, B, A give three loads.
        if (drawing.texture.get() != last) pages.push_back(Texture::Load(drawing.texture));
        last = drawing.texture.get();
    }
    for (const Promise<>& page : pages) co_await page;
}

Sprite Sprite::Find(std::string_view path) {
    const auto [sheetName, name] = SplitPath(path);
    const auto sheet = Assets::Find<Sheet>(sheetName);
    const auto& drawings = sheet->drawings;
    // The binary search relies on the order of the lines in the file, because the reader doesn't
    // sort them. It stops at the first name that isn't smaller, which may be a different one.
    const auto found = std::lower_bound(drawings.begin(), drawings.end(), name,
                                        [](const Data& drawing, std::string_view name) { return drawing.name < name; });
    if (found == drawings.end() || found->name != name) return {};
    Texture::Preload(found->texture);  // it will probably be drawn soon
    return Sprite(std::shared_ptr<const Data>(sheet, &*found));
}

void ReadText(std::string_view text, Sprite& sprite) {
    // An unknown path leaves `sprite` empty before the exception is thrown.
    sprite = text.empty() ? Sprite() : Sprite::Find(text);
    if (sprite || text.empty()) return;
    const auto [folder, name] = SplitPath(text);
    // A path without a folder may be just the name of a sheet, so the sprites of that sheet are
    // suggested.
    const std::string sheet(folder.empty() ? name : folder);
    std::vector<std::string> paths;
    for (const Sprite& known : Sprite::InSheet(sheet)) paths.push_back(sheet + '/' + known->name);
    throw std::invalid_argument(UnknownNameMessage("sprite", text, {paths.begin(), paths.end()}));
}

}  // namespace Engine
