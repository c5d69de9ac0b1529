/*
 * Builds a figure from its XML files in passes, one for each kind of element, so that later kinds
 * can refer to earlier ones. In each pass extended files come first, and an element with a known
 * name changes what they made. Meanwhile drawings are numbers in named_, and sizes stay apart in
 * styles_, which runs parallel to the figure's parts. At the end lengths are scaled, numbers
 * become indices in the shared drawing list, and ends are computed, in this order, as each step
 * needs the one before. Read moves the figure out, so it works once per reader.
 */
#include "art/figures/FigureReader.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "art/figures/Curve.h"
#include "engine/base/Names.h"
#include "engine/base/Text.h"

namespace Art {

using Engine::Ease;
using Engine::WordsOf;
using namespace std::string_view_literals;

namespace {

// The keywords of poses, with the properties that they change and the values that change nothing.
constexpr struct {
    std::string_view name;
    Channel channel;
    // This is subtracted from the number in the file: "wide 1.5" is stored as 0.5, and "alpha 1"
    // as 0.
    double neutral;
} Movements[] = {{"turn", Turn, 0}, {"x", X, 0},       {"y", Y, 0},       {"depth", Depth, 0}, {"wide", Wide, 1},
                 {"high", High, 1}, {"size", Wide, 1}, {"size", High, 1}, {"alpha", Alpha, 1}, {"hold", Hold, 1}};
constexpr std::string_view Squash = "squash";

// The first character decides, so a pose can't show a drawing whose name begins with a digit.
bool BeginsNumber(std::string_view word) { return word.find_first_of("0123456789.-(") == 0; }

Names NamesOf(const auto& things) {
    // These are views of the names in `things`, so they mustn't be used after a change to it.
    Names names;
    for (const auto& thing : things) names.push_back(thing.name);
    return names;
}

std::size_t IndexOf(std::string_view kind, std::string_view name, const auto& things) {
    const Names names = NamesOf(things);
    RequireKnown(kind, name, names);
    return std::find(names.begin(), names.end(), name) - names.begin();
}

auto& ExistingOrNew(std::string_view name, auto& things) {
    if (name.empty()) throw std::runtime_error("it has no name");
    const auto found = std::ranges::find_if(things, [&](const auto& thing) { return thing.name == name; });
    if (found != things.end()) return *found;
    // This can move the elements, so references from earlier calls for the same list become
    // invalid.
    things.emplace_back().name = name;
    return things.back();
}

void MakeFaster(Animation& animation, double times) {
    animation.length /= times;
    for (auto& [part, track] : animation.tracks) {
        for (auto& keys : track) {
            for (Key& key : keys) key.time /= times;
        }
    }
}

void MakeStronger(Animation& animation, double times) {
    for (auto& [part, track] : animation.tracks) {
        // These are differences from the stance, so they can be multiplied: with a strength of 2,
        // a width of 1.2 is stored as 0.2 and becomes 0.4, which means 1.4. Depth, alpha, hold and
        // drawings keep their values.
        for (const Channel channel : {Turn, X, Y, Wide, High}) {
            for (Key& key : track[channel]) key.value *= times;
        }
    }
}

// Returns the value of a key that leaves the part in its stance.
double RestingValue(const Part& part, std::size_t channel) {
    if (channel == Shown) return part.drawing;
    // Properties before Alpha are added to the stance, so 0 leaves it as it is. The others replace
    // its value, so they have to repeat it.
    return channel >= Alpha ? part.stance[channel] : 0;
}

// Sorts the keys of a track by time. If the animation doesn't loop, it begins in the part's stance.
void Complete(Track& track, const Part& part, bool loops) {
    for (std::size_t channel = 0; channel < ChannelCount; ++channel) {
        auto& keys = track[channel];
        // A stable sort keeps the file's order among keys of the same time, of which StepAt takes
        // the last.
        std::ranges::stable_sort(keys, {}, &Key::time);
        if (keys.empty() || keys.front().time == 0 || loops) continue;
        // Without this key the first value would hold from the start, because curves are constant
        // before their first key.
        keys.insert(keys.begin(), {0, RestingValue(part, channel)});
    }
}

std::optional<Ease> EaseOf(std::string_view name) {
    if (name.empty()) return std::nullopt;
    const auto names = Engine::Enum::Names<Ease>();
    RequireKnown("ease", name, {names.begin(), names.end()});
    return Engine::Enum::Parse<Ease>(name);
}

}  // namespace

Figure FigureReader::Read() {
    figure_.name = files_.Paths().back().stem();
    files_.ForEachRoot([this](pugi::xml_node root) { ReadRoot(root); });
    files_.ForEach("measures", [this](pugi::xml_node element) {
        for (const auto measure : element.attributes()) measures_.Set(measure.name(), measure.value());
    });
    files_.ForEach("part", [this](pugi::xml_node element) { ReadPart(element); });
    // Points come after all parts, so they can hang on parts, but parts can't hang on points.
    files_.ForEach("point", [this](pugi::xml_node element) { ReadPart(element); });
    // This has to come before the stances and animations, which may replace a part's drawing or
    // use it as the resting value.
    SetDrawingsOfTwins();
    files_.ForEach("stance", [this](pugi::xml_node element) { ReadStance(element); });
    files_.ForEach("animation", [this](pugi::xml_node element) { ReadAnimation(element); });
    files_.ForEach("alias", [this](pugi::xml_node element) { ReadAlias(element); });
    files_.ForEach("map", [this](pugi::xml_node element) { ReadMap(element); });
    ApplySizes();
    AddDrawings();
    FindEnds();
    return std::move(figure_);
}

void FigureReader::ReadRoot(pugi::xml_node root) {
    RequireAttributes(root, {"extends", "colors", "size"});
    if (const auto colors = root.attribute("colors")) {
        ExchangeColors(exchangedColors_, colors.value());
    }
    // Sizes multiply along the extended files: 2 and then 0.5 give 1. The measures of these files
    // can't be used here, as Read sets them afterwards.
    if (const auto size = root.attribute("size")) size_ *= measures_.Value(size.value());
}

// What is said last counts.
void FigureReader::ExchangeColors(ColorExchange& colors, std::string_view text) const {
    ColorExchange changed = drawings_.Reader().Colors().ReadExchange(text);
    changed.merge(colors);
    colors = std::move(changed);
}

void FigureReader::ReadPart(pugi::xml_node element) {
    RequireAttributes(element,
                      {"name", "in", "at", "drawing", "twin", "colors", "size", "depth", "lag", "reach", "of", "bend"});
    const std::size_t count = figure_.parts.size();
    Part& part = ExistingOrNew(element.attribute("name").value(), figure_.parts);
    const std::size_t index = &part - figure_.parts.data();
    // Only a new part gets a style and a default drawing, the one with its own name. For a known
    // part, just the attributes that are present change anything.
    if (index == count) {
        part.isPoint = element.name() == "point"sv;
        if (finder_.Find(part.name)) part.drawing = DrawingOf(part.name);
        styles_.emplace_back();
    }
    Style& style = styles_[index];
    if (const auto parent = element.attribute("in")) {
        part.parent = PartOf(parent.value());
        // With parents before their children, ApplySizes can work in one pass, and there can be no
        // circles.
        if (*part.parent >= index) throw std::runtime_error("what it hangs on has to come before it");
    }
    if (const auto point = element.attribute("at")) part.at = PointOf(point.value());
    if (const auto name = element.attribute("twin")) style.twin = PartOf(name.value());
    if (const auto name = element.attribute("drawing")) {
        part.drawing = DrawingOf(name.value());
        // A drawing of its own, also "none", ends the link to a twin that an extended file may
        // have set. Otherwise "none" would bring back the twin's drawing.
        style.twin.reset();
    }
    if (const auto colors = element.attribute("colors")) {
        ExchangeColors(style.coloring.exchanged, colors.value());
    }
    if (const auto value = element.attribute("size")) style.size = measures_.Value(value.value());
    if (const auto value = element.attribute("depth")) part.depth = measures_.Value(value.value());
    if (const auto value = element.attribute("lag")) part.lag = measures_.Value(value.value());
    if (const auto name = element.attribute("of")) part.reachOf = PartOf(name.value());
    if (const auto side = element.attribute("bend")) {
        RequireKnown("bend", side.value(), {"ahead", "behind"});
        part.bendsAhead = side.value() == "ahead"sv;
    }
    if (const auto point = element.attribute("reach")) {
        part.reach.reset();
        // An empty `reach` removes the target that an extended file set.
        if (*point.value()) part.reach = PointOf(point.value());
        if (!part.parent || !figure_.parts[*part.parent].parent) {
            throw std::runtime_error("only what hangs on two other parts can reach for something");
        }
    }
}

void FigureReader::ReadStance(pugi::xml_node element) {
    for (const auto attribute : element.attributes()) {
        Part& part = figure_.parts[PartOf(attribute.name())];
        // A later stance replaces all movements of the earlier one, but the drawing stays unless
        // the new one names another.
        part.stance = {};
        for (const auto& [channel, value] : MovementOf(attribute.value())) {
            if (channel == Shown) {
                part.drawing = static_cast<int>(value);
            } else {
                part.stance[channel] = value;
            }
        }
    }
}

// An animation starts as a copy of the one that it extends or names in `from`. Tracks of parts that it moves itself are
// replaced.
void FigureReader::ReadAnimation(pugi::xml_node element) {
    RequireAttributes(element, {"name", "from", "length", "loop", "tempo", "strength"});
    Animation& animation = ExistingOrNew(element.attribute("name").value(), figure_.animations);
    if (const auto from = element.attribute("from")) {
        const std::string name = animation.name;
        // An empty `from` drops what was inherited and starts with nothing.
        animation =
            *from.value() ? figure_.animations[IndexOf("animation", from.value(), figure_.animations)] : Animation{};
        animation.name = name;
    }
    const auto number = [&](const char* attribute, double defaultValue) {
        const auto found = element.attribute(attribute);
        return found ? measures_.Value(found.value()) : defaultValue;
    };
    // Tempo and strength change only the copied keys, since the element's own poses are read
    // later. A tempo of 2 turns a length of 1.2 into 0.6, which is then the default below. A
    // length that is given doesn't move the copied keys.
    MakeFaster(animation, number("tempo", 1));
    MakeStronger(animation, number("strength", 1));
    animation.length = number("length", animation.length);
    animation.loops = element.attribute("loop").as_bool(animation.loops);
    if (!(animation.length > 0)) throw std::runtime_error("it has no length");

    // New keys are kept apart, so that an echo can still use the inherited ones. They replace a
    // track when all children have been read.
    Tracks moved;
    ForEachChild(element, [&](pugi::xml_node child) {
        RequireKnown("element", child.name(), {"pose", "rest", "echo", "repeat"});
        if (child.name() == "pose"sv) ReadPose(child, animation, moved);
        if (child.name() == "rest"sv) ReadRest(child, animation, moved);
        if (child.name() == "echo"sv) ReadEcho(child, animation, moved);
        if (child.name() == "repeat"sv) ReadRepeat(child, animation, moved);
    });
    for (auto& [part, track] : moved) {
        Complete(track, figure_.parts[part], animation.loops);
        // The whole track is replaced: if a part inherited keys for x and turn, and now only
        // turns, those for x are gone.
        animation.tracks[part] = std::move(track);
    }
}

void FigureReader::ReadPose(pugi::xml_node element, const Animation& animation, Tracks& tracks) {
    const double time = TimeOf(element, animation);
    const std::optional<Ease> ease = EaseOf(element.attribute("ease").value());
    for (const auto attribute : element.attributes()) {
        if (attribute.name() == "time"sv || attribute.name() == "ease"sv) continue;
        // This creates the track even if the value is empty, so an empty value stops the movement
        // that a part inherited.
        Track& track = tracks[PartOf(attribute.name())];
        for (const auto& [channel, value] : MovementOf(attribute.value())) {
            track[channel].push_back({time, value, ease});
        }
    }
}

void FigureReader::ReadRest(pugi::xml_node element, const Animation& animation, Tracks& tracks) const {
    RequireAttributes(element, {"time"});
    const double time = TimeOf(element, animation);
    for (auto& [part, track] : tracks) {
        for (std::size_t channel = 0; channel < ChannelCount; ++channel) {
            // Only properties that have moved so far in this element get a key. Poses that follow
            // can move them again.
            if (!track[channel].empty()) track[channel].push_back({time, RestingValue(figure_.parts[part], channel)});
        }
    }
}

void FigureReader::ReadEcho(pugi::xml_node element, const Animation& animation, Tracks& tracks) const {
    RequireAttributes(element, {"of", "in", "after"});
    const Names from = WordsOf(element.attribute("of").value()), to = WordsOf(element.attribute("in").value());
    if (from.size() != to.size()) throw std::runtime_error("'of' and 'in' have to name as many parts");
    if (!animation.loops) throw std::runtime_error("only what loops can have an echo");
    const double after = measures_.Value(element.attribute("after").value());
    for (std::size_t i = 0; i < from.size(); ++i) {
        const std::size_t part = PartOf(from[i]);
        // Keys of this element are preferred to inherited ones. Pairs are handled in turn, so if
        // `of` is "a b" and `in` is "b c", c follows the new track of b.
        const Tracks& source = tracks.contains(part) ? tracks : animation.tracks;
        if (!source.contains(part)) throw std::runtime_error(fmt::format("'{}' doesn't move yet", from[i]));
        Track track = source.at(part);
        for (auto& keys : track) {
            // Keys beyond the end wrap to the start: with a length of 1, a key at 0.9 gets to 0.15
            // if `after` is 0.25. Complete sorts them later.
            for (Key& key : keys) key.time = std::fmod(key.time + after, animation.length);
        }
        tracks[PartOf(to[i])] = std::move(track);
    }
}

// Repeats the keys that some parts have so far, until the end of the animation.
void FigureReader::ReadRepeat(pugi::xml_node element, const Animation& animation, Tracks& tracks) const {
    RequireAttributes(element, {"of", "every"});
    const double every = measures_.Value(element.attribute("every").value());
    // With 0 or less, the loop below wouldn't end.
    if (!(every > 0)) throw std::runtime_error("'every' has to be more than 0");
    for (const std::string_view name : WordsOf(element.attribute("of").value())) {
        const auto found = tracks.find(PartOf(name));
        if (found == tracks.end()) throw std::runtime_error(fmt::format("'{}' doesn't move yet", name));
        for (auto& keys : found->second) {
            // This goes through a copy, because `keys` grows meanwhile. With a length of 2 and
            // `every` at 0.5, a key at 0.1 is repeated at 0.6, 1.1 and 1.6. A key at 0 isn't
            // repeated at 2, as the end is excluded.
            for (Key key : std::vector(keys)) {
                while ((key.time += every) < animation.length - Epsilon) keys.push_back(key);
            }
        }
    }
}

// An alias doesn't replace an animation of the same name.
void FigureReader::ReadAlias(pugi::xml_node element) {
    RequireAttributes(element, {"names", "of", "backwards"});
    const Names known = NamesOf(figure_.animations), wanted = WordsOf(element.attribute("of").value());
    // `of` lists candidates, of which the first that exists is used.
    const auto found = std::ranges::find_if(wanted, [&](auto name) { return std::ranges::count(known, name) > 0; });
    if (found == wanted.end()) RequireKnown("animation", element.attribute("of").value(), known);
    for (const std::string_view name : WordsOf(element.attribute("names").value())) {
        // Aliases are read after all animations, so a figure can replace an inherited alias by an
        // animation of its own.
        if (std::ranges::count(known, name) > 0) continue;
        Alias& alias = ExistingOrNew(name, figure_.aliases);
        alias.animation = IndexOf("animation", *found, figure_.animations);
        alias.isBackwards = element.attribute("backwards").as_bool();
    }
}

void FigureReader::ReadMap(pugi::xml_node element) {
    CharacterMap& map = ExistingOrNew(element.attribute("name").value(), figure_.maps);
    map.drawings.clear();
    for (const auto attribute : element.attributes()) {
        if (attribute.name() == "name"sv) continue;
        // The attribute's name is the drawing to replace, and its value is the replacement. Both
        // are numbers in named_ until AddDrawings.
        map.drawings.emplace_back(DrawingOf(attribute.name()), DrawingOf(attribute.value()));
    }
}

void FigureReader::SetDrawingsOfTwins() {
    for (std::size_t i = 0; i < styles_.size(); ++i) {
        // A part that has found a drawing by its own name keeps it.
        if (!styles_[i].twin || figure_.parts[i].drawing != NoDrawing) continue;
        const std::size_t twin = *styles_[i].twin;
        figure_.parts[i].drawing = figure_.parts[twin].drawing;
        // The twin's colours and size take the place of the part's own, so both look alike except
        // for the shading.
        styles_[i] = styles_[twin];
        styles_[i].coloring.isShaded = true;
    }
}

// Applies the size of each part to its children and to their positions.
void FigureReader::ApplySizes() {
    std::vector<double> around;  // the size of each part's parent
    for (std::size_t i = 0; i < figure_.parts.size(); ++i) {
        const auto parent = figure_.parts[i].parent;
        // The parent comes earlier, so its size is already complete. In a figure of size 2, a body
        // of 1.5 gets 3, and an arm of 0.5 on it gets 1.5. The arm's position is multiplied by 3,
        // the size of its parent.
        around.push_back(parent ? styles_[*parent].size : size_);
        styles_[i].size *= around[i];
        figure_.parts[i].at *= around[i];
    }
    for (std::size_t i = 0; i < figure_.parts.size(); ++i) {
        Part& part = figure_.parts[i];
        double size = around[i];
        if (part.reach) {
            // A target and its movements are scaled like what it moves with, not like the part's
            // parent.
            size = part.reachOf ? styles_[*part.reachOf].size : size_;
            *part.reach *= size;
        }
        for (const Channel channel : {X, Y}) {
            part.stance[channel] *= size;
            for (Animation& animation : figure_.animations) {
                const auto track = animation.tracks.find(i);
                if (track == animation.tracks.end()) continue;
                for (Key& key : track->second[channel]) key.value *= size;
            }
        }
    }
}

void FigureReader::AddDrawings() {
    std::vector<std::pair<int, const Style*>> shown;  // indices of named drawings, with their styles
    // Turns a number in named_ into an index in the shared list. That depends on the style too:
    // one name in two sizes gives two entries.
    const auto take = [&](int number, const Style& style) {
        if (number == NoDrawing) return NoDrawing;
        const auto& [name, found] = named_[number];
        Coloring coloring = style.coloring;
        coloring.color = found.color;
        // insert keeps existing entries, so the exchanges of the part win over those of the
        // figure.
        coloring.exchanged.insert(exchangedColors_.begin(), exchangedColors_.end());
        return drawings_.Require(name, found.file, coloring, style.size);
    };
    const auto show = [&](int number, const Style& style) {
        shown.emplace_back(number, &style);
        return take(number, style);
    };
    for (std::size_t i = 0; i < figure_.parts.size(); ++i) {
        Part& part = figure_.parts[i];
        // From here on this is an index in the shared list, so AddDrawings mustn't run twice.
        part.drawing = show(part.drawing, styles_[i]);
        for (Animation& animation : figure_.animations) {
            const auto track = animation.tracks.find(i);
            if (track == animation.tracks.end()) continue;
            for (Key& key : track->second[Shown]) key.value = show(static_cast<int>(key.value), styles_[i]);
        }
    }
    for (CharacterMap& map : figure_.maps) {
        std::vector<std::pair<int, int>> drawings;
        for (const auto& [from, to] : map.drawings) {
            for (const auto& [number, style] : shown) {
                if (number != from) continue;
                // The replacement takes the style in which the drawing is shown. If a sword is
                // shown in sizes 1 and 0.8, exchanging it for an axe gives two pairs, and both
                // axes join the list.
                const std::pair exchange(take(from, *style), take(to, *style));
                if (std::ranges::count(drawings, exchange) == 0) drawings.push_back(exchange);
            }
        }
        map.drawings = std::move(drawings);
    }
}

void FigureReader::FindEnds() {
    for (Part& part : figure_.parts) {
        if (part.drawing == NoDrawing) {
            part.lag = 0;
            continue;
        }
        part.end = drawings_.All()[part.drawing].End();
        // With the pivot in the centre, the end coincides with the joint and has no direction. A
        // drawing of 10 by 40 with its pivot at 5, 4 has its end at 0, 32.
        if (part.lag > 0 && std::abs(part.end) < 1) {
            throw std::runtime_error(fmt::format("{}: '{}' can only lag if the pivot of its drawing is at one end",
                                                 files_.Paths().back().string(), part.name));
        }
    }
}

// A text such as "15 x 4 size 1.2" gives 15 for turn, 4 for x, and 0.2 for both wide and high,
// because "size" is in the table twice.
FigureReader::Movement FigureReader::MovementOf(std::string_view text) {
    Movement movement;
    const auto set = [&](Channel channel, double value) { movement.emplace_back(channel, value); };
    const Names words = WordsOf(text);
    for (std::size_t i = 0; i < words.size(); ++i) {
        const std::string_view word = words[i];
        if (BeginsNumber(word)) {
            set(Turn, measures_.Value(word));
            continue;
        }
        // This comes before the keywords, so a drawing that is named like a movement hides it.
        if (word == "none" || finder_.Find(word)) {
            set(Shown, DrawingOf(word));
            continue;
        }
        Names known = NamesOf(Movements), drawings = finder_.AllNames();
        known.push_back(Squash);
        known.insert(known.end(), drawings.begin(), drawings.end());
        RequireKnown("movement or drawing", word, known);

        if (++i == words.size()) throw std::runtime_error(fmt::format("'{}' needs a number", word));
        const double value = measures_.Value(words[i]);
        for (const auto& [name, channel, neutral] : Movements) {
            if (name == word) set(channel, value - neutral);
        }
        // The area stays the same: 0.25 makes the width 1.25 times and the height 0.8 times as
        // large, which is stored as -0.2.
        if (word == Squash) set(Wide, value), set(High, 1 / (1 + value) - 1);
    }
    return movement;
}

double FigureReader::TimeOf(pugi::xml_node pose, const Animation& animation) const {
    const double time = measures_.Value(pose.attribute("time").value());
    // The tolerance lets a computed time reach the end in spite of rounding.
    if (time >= 0 && time <= animation.length + Epsilon) return time;
    throw std::runtime_error(fmt::format("the animation goes from 0 to {:.6g}", animation.length));
}

Point FigureReader::PointOf(std::string_view text) const {
    const Names words = WordsOf(text);
    if (words.size() != 2) throw std::runtime_error(fmt::format("'{}' has to be \"X Y\"", text));
    return {measures_.Value(words[0]), measures_.Value(words[1])};
}

std::size_t FigureReader::PartOf(std::string_view name) const { return IndexOf("part", name, figure_.parts); }

int FigureReader::DrawingOf(std::string_view name) {
    if (name == "none") return NoDrawing;
    // Each name gets one number, which lets AddDrawings match the drawings of maps and parts by
    // number.
    const auto known = std::ranges::find(named_, name, &NamedDrawing::name);
    if (known != named_.end()) return static_cast<int>(known - named_.begin());
    const auto found = finder_.Find(name);
    if (!found) throw std::runtime_error(Engine::UnknownNameMessage("drawing", name, finder_.AllNames()));
    named_.push_back({std::string(name), *found});
    return static_cast<int>(named_.size()) - 1;
}

}  // namespace Art
