/*
 * Converts a project to a compact byte string and back. Format lists the fields of each type once
 * and inherits from Writer or Reader, whose Value functions for numbers and text do the actual
 * work, so both directions follow the same order. The file has no field names or offsets: a field
 * that one side handles differently shifts all that follow. The Reader consumes its view from the
 * front and throws when the data runs out or makes no sense.
 */
#include "engine/animation/ScmlBinary.h"

#include <bit>
#include <cmath>
#include <cstdint>
#include <limits>
#include <stdexcept>

namespace Engine {

namespace {

// Its last character is the version. Change it together with the fields below.
constexpr std::string_view Signature = "\x89SCML1";

// Writer and Reader share this conversion, so the Writer can test whether a number survives the
// rounding exactly.
constexpr float FromThousandths(std::int32_t value) { return static_cast<float>(value / 1000.0); }

class Writer {
public:
    std::string file{Signature};

    // Writes seven bits in each byte, the lowest first. All bytes but the last have the highest bit.
    void Unsigned(std::uint32_t value) {
        // 300 becomes the bytes 172 and 2: its low seven bits, 44, plus the marker 128, then 300
        // >> 7. The cast drops the bits above the eighth.
        for (; value >= 128; value >>= 7) file += static_cast<char>(value | 128);
        file += static_cast<char>(value);
    }
    // 0, -1, 1 and -2 become 0, 1, 2 and 3, so that small numbers are short.
    void Value(int value) {
        // The shift by 31 gives all ones for negative numbers, which flips the doubled value: -2
        // becomes 3.
        Unsigned((static_cast<std::uint32_t>(value) << 1) ^ static_cast<std::uint32_t>(value >> 31));
    }
    // Most numbers are rounded to thousandths, and written as whole numbers. The others follow a marker as four bytes.
    void Value(float value) {
        const double thousandths = std::round(value * 1000.0);
        // The limit keeps the cast within int and the result away from the marker. 0.25 is written
        // as 250, but a third isn't equal to 0.333 and takes the long form, as do NaN and
        // infinity, which fail this test.
        if (std::abs(thousandths) < 1e9 && FromThousandths(static_cast<int>(thousandths)) == value) {
            return Value(static_cast<int>(thousandths));
        }
        Value(std::numeric_limits<int>::min());
        const auto bits = std::bit_cast<std::uint32_t>(value);
        for (int shift = 0; shift < 32; shift += 8) file += static_cast<char>(bits >> shift);
    }
    void Value(const std::string& text) {
        Unsigned(static_cast<std::uint32_t>(text.size()));
        file += text;
    }
    void Length(const auto& list) { Unsigned(static_cast<std::uint32_t>(list.size())); }
};

class Reader {
public:
    explicit Reader(std::string_view fields) : rest(fields) {}

    std::string_view rest;

    std::uint32_t Unsigned() {
        std::uint32_t value = 0;
        // Five bytes hold 35 bits, enough for any 32-bit number. If the fifth still announces
        // another, the data is damaged.
        for (int shift = 0; shift < 35; shift += 7) {
            const std::uint32_t byte = Byte();
            value |= (byte & 127) << shift;
            if (byte < 128) return value;
        }
        throw std::invalid_argument("a number is too long");
    }
    void Value(int& value) {
        const std::uint32_t number = Unsigned();
        // Reverses the Writer's mapping: 3 is odd, so 3 >> 1 = 1 is flipped to -2.
        value = static_cast<int>((number >> 1) ^ (0 - (number & 1)));
    }
    void Value(float& value) {
        int thousandths;
        Value(thousandths);
        value = FromThousandths(thousandths);
        // The smallest int is the marker for the long form, and the four raw bytes follow it,
        // lowest first.
        if (thousandths != std::numeric_limits<int>::min()) return;
        std::uint32_t bits = 0;
        for (int shift = 0; shift < 32; shift += 8) bits |= Byte() << shift;
        value = std::bit_cast<float>(bits);
        // Raw bytes can hold NaN or infinity, which would spread through the calculations of a
        // pose.
        if (!std::isfinite(value)) throw std::invalid_argument("a number isn't finite");
    }
    void Value(std::string& text) {
        const std::size_t length = Count();
        // Count has already compared the length with the rest, so both calls stay within the view.
        text = rest.substr(0, length);
        rest.remove_prefix(length);
    }
    void Length(auto& list) { list.resize(Count()); }

private:
    std::uint32_t Byte() {
        if (rest.empty()) throw std::invalid_argument("the file is too short");
        const auto byte = static_cast<std::uint8_t>(rest[0]);
        rest.remove_prefix(1);
        return byte;
    }
    // Each item of a list has at least one byte. So a damaged file can't ask for much more memory than its size.
    std::size_t Count() {
        const std::size_t count = Unsigned();
        if (count > rest.size()) throw std::invalid_argument("the file is too short");
        return count;
    }
};

// Lists the fields in the order of the file, for both directions: File is a Writer or a Reader.
template <class File>
class Format : public File {
public:
    using File::File;
    using File::Value;

    void Value(ScmlProject& project) { Values(project.files, project.entities); }

private:
    // The fold over the comma runs from left to right, so the order of the arguments is the order
    // in the file.
    void Values(auto&... values) { (Value(values), ...); }

    void Value(ScmlFile& file) { Values(file.folder, file.id, file.name, file.isSound, file.size, file.pivot); }
    void Value(ScmlEntity& entity) { Values(entity.name, entity.objects, entity.characterMaps, entity.animations); }
    void Value(ScmlObjectInfo& object) { Values(object.name, object.type, object.size, object.pivot); }
    void Value(ScmlCharacterMap& map) { Values(map.name, map.files); }
    void Value(ScmlAnimation& animation) {
        Values(animation.name, animation.length, animation.loops, animation.mainline, animation.references,
               animation.timelines, animation.keys, animation.cues, animation.tags);
    }
    void Value(ScmlMainlineKey& key) {
        Values(key.time, key.curve, key.firstBone, key.boneCount, key.firstObject, key.objectCount);
    }
    void Value(ScmlReference& reference) { Values(reference.timeline, reference.key, reference.parent); }
    void Value(ScmlTimeline& timeline) {
        Values(timeline.name, timeline.type, timeline.objectInfo, timeline.pivot, timeline.firstKey, timeline.keyCount);
    }
    void Value(ScmlKey& key) {
        Values(key.time, key.curve, key.spin, key.transform, key.pivot, key.file, key.entity);
        // When reading, key.entity has just been filled by the line above, so both directions take
        // the same branch. Without an entity the last two fields keep their defaults.
        if (key.entity >= 0) Values(key.animation, key.progress);
    }
    void Value(ScmlCurve& curve) {
        Value(curve.kind);
        // Instant and linear curves use no controls. The comparison depends on the order of the
        // kinds, and so does the number stored for each kind.
        if (curve.kind <= ScmlCurve::Kind::linear) return;
        for (float& control : curve.controls) Value(control);
    }
    void Value(ScmlTransform& transform) {
        Values(transform.position, transform.angle, transform.scale, transform.alpha);
    }
    void Value(ScmlCue& cue) { Values(cue.time, cue.name, cue.file, cue.volume, cue.panning); }

    void Value(Vec2& value) { Values(value.x, value.y); }
    void Value(bool& value) {
        int number = value;
        Value(number);
        value = number != 0;
    }
    template <NamedEnum E>
    void Value(E& value) {
        int number = static_cast<int>(value);
        Value(number);
        // Kinds are stored by their number, which has to run from 0 without gaps for this check to
        // hold.
        if (number < 0 || number >= std::ssize(Enum::Values<E>())) throw std::invalid_argument("a kind is unknown");
        value = static_cast<E>(number);
    }
    template <class A, class B>
    void Value(std::pair<A, B>& pair) {
        Values(pair.first, pair.second);
    }
    void Value(std::optional<Vec2>& value) {
        bool exists = value.has_value();
        Value(exists);
        if (!exists) return;
        // Only needed when reading, where the value is still empty although the file says that it
        // exists.
        if (!value) value.emplace();
        Value(*value);
    }
    template <class T>
    void Value(std::vector<T>& list) {
        // The Writer stores the size here and the Reader resizes the list to the stored size, so
        // the loop below serves both.
        this->Length(list);
        for (T& item : list) Value(item);
    }
};

}  // namespace

// Leaves out the version, so that a file of another version is still recognised as binary and gets
// the error of ReadBinaryScml, instead of being parsed as XML.
bool IsBinaryScml(std::string_view file) { return file.starts_with(Signature.substr(0, Signature.size() - 1)); }

ScmlProject ReadBinaryScml(std::string_view file) {
    if (!file.starts_with(Signature))
        throw std::invalid_argument("the file is of another version: build the art again");
    Format<Reader> reader(file.substr(Signature.size()));
    ScmlProject project;
    reader.Value(project);
    // Bytes left over mean that the fields were read differently from how they were written.
    if (!reader.rest.empty()) throw std::invalid_argument("the file is too long");
    return project;
}

// Takes a copy because Format's functions take references they could change, as reading needs.
std::string ToBinaryScml(ScmlProject project) {
    Format<Writer> writer;
    writer.Value(project);
    return std::move(writer.file);
}

}  // namespace Engine
