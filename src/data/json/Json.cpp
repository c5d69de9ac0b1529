/*
 * Holds a tree of JSON values in memory and lets callers build, read, search, clone and edit it. A
 * value is one variant, and arrays and objects sit behind a unique_ptr to a Container, so a tree
 * owns its items and a move passes on only the pointer. An object keeps keys and values in two
 * parallel vectors, where one index means one member, so edits must change both. Append, Add and
 * Set bring in items through the static Append, which limits the depth; Clone and Sort fill new
 * containers themselves and carry the known depth over.
 */
#include "data/json/Json.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "engine/base/Numbers.h"

namespace Qarn {

namespace {

const char* Describe(Json::Kind kind) {
    // Indexed by the number of the Kind, so the names must stay in the order of that enumeration.
    static constexpr const char* Names[] = {"nothing", "null",     "true or false", "a number",
                                            "a text",  "an array", "an object"};
    return Names[static_cast<int>(kind)];
}

// Failed lookups return a reference to this object. It has no container either, so json["a"]["b"]
// gives Nothing when "a" is missing.
const Json Nothing;

// Capacity of new arrays and objects. Most never grow beyond it, and so never move their items.
constexpr std::size_t InitialCapacity = 8;

}  // namespace

Json::Json() = default;
Json::Json(std::nullptr_t) : value_(nullptr) {}
Json::Json(float value) : value_(value) {}
Json::Json(std::string text) : value_(std::move(text)) {}
Json::Json(Kind container) : value_(std::make_unique<Container>(Container{container, 1, {}, {}})) {}

Json::Json(Kind kind, std::int64_t value) {
    if (kind == Kind::Boolean) {
        value_ = value != 0;
    } else {
        value_ = value;
    }
}

Json::~Json() = default;

// A moved variant keeps its type. Without the reset, a moved array would hold a null unique_ptr,
// and GetKind would read past the end of its table.
Json::Json(Json&& other) noexcept : value_(std::move(other.value_)) { other.value_.emplace<std::monostate>(); }

Json& Json::operator=(Json&& other) noexcept {
    // The old content passes to `other` and is destroyed by the reset in the next line.
    value_.swap(other.value_);
    other.value_.emplace<std::monostate>();
    return *this;
}

Json Json::Clone() const {
    Json copy;
    std::visit(
        [&]<class T>(const T& value) {
            // Only the unique_ptr of a container isn't copyable and needs the deep copy below.
            if constexpr (std::copyable<T>) {
                copy.value_ = value;
            } else {
                copy = Json(value->kind);
                Container& container = *copy.FindContainer();
                // The items are pushed directly and not through Append, so the depth has to be
                // copied.
                container.depth = value->depth;
                container.keys = value->keys;
                for (const Json& item : value->values) container.values.push_back(item.Clone());
            }
        },
        value_);
    return copy;
}

void Json::ThrowWrongKind(Kind expected) const {
    throw JsonError(fmt::format("{} in place of {}", Describe(GetKind()), Describe(expected)));
}

std::int32_t Json::AsInt() const {
    // A number is held as an integer or a float. Without an integer, Get returns the float, or
    // throws for the other kinds.
    const auto integer = Integer();
    return integer ? static_cast<std::int32_t>(*integer) : Engine::ToInt(Get<float>(Kind::Number));
}

std::int64_t Json::AsInt64() const {
    const auto integer = Integer();
    return integer ? *integer : Engine::ToInt64(Get<float>(Kind::Number));
}

float Json::AsFloat() const {
    const auto integer = Integer();
    return integer ? static_cast<float>(*integer) : Get<float>(Kind::Number);
}

std::optional<std::int64_t> Json::Integer() const {
    const auto* integer = std::get_if<std::int64_t>(&value_);
    return integer ? std::optional(*integer) : std::nullopt;
}

const Json& Json::operator[](std::string_view key) const {
    const Container* container = FindContainer();
    if (!container) return Nothing;
    // Finds the first of equal keys, and its position is also that of the value. An array has no
    // keys, so it gives Nothing.
    const auto found = std::find(container->keys.begin(), container->keys.end(), key);
    return found == container->keys.end() ? Nothing : container->values[found - container->keys.begin()];
}

const Json& Json::operator[](std::size_t index) const {
    const Container* container = FindContainer();
    return container && index < container->values.size() ? container->values[index] : Nothing;
}

const std::vector<Json>& Json::Values() const {
    static const std::vector<Json> none;
    if (!Exists()) return none;
    const Container* container = FindContainer();
    // Without a container this is a null, number, text or the like, for which GetContainer throws.
    return container ? container->values : GetContainer(Kind::Array).values;
}

const std::vector<std::string>& Json::Keys() const {
    static const std::vector<std::string> none;
    return Exists() ? GetContainer(Kind::Object).keys : none;
}

void Json::Append(Json value) { Append(GetContainer(Kind::Array), std::move(value)); }

void Json::Add(std::string_view key, Json value) {
    // Comes before the check of the value, so that a wrong kind throws even if there is nothing to
    // add.
    Container& container = GetContainer(Kind::Object);
    if (!value.Exists()) return;
    // Appends the value before the key, because this throws if the tree gets too deep, and a key
    // without a value would shift the pairs.
    Append(container, std::move(value));
    if (container.keys.empty()) container.keys.reserve(InitialCapacity);
    container.keys.emplace_back(key);
}

void Json::Set(std::string_view key, Json value) {
    Container& container = GetContainer(Kind::Object);
    const auto old = std::find(container.keys.begin(), container.keys.end(), key) - container.keys.begin();
    // For a new key, `old` equals the number of keys. This must be decided before Add makes the
    // list longer. If the value is Nothing, Add does nothing and Set just removes the old member.
    const bool replaces = std::cmp_less(old, container.keys.size());
    Add(key, std::move(value));  // first, because the key may be the text of the old one
    if (replaces) {
        container.keys.erase(container.keys.begin() + old);
        container.values.erase(container.values.begin() + old);
    }
}

void Json::SortKeys(const Less& less) {
    Container* container = FindContainer();
    if (!container) return;
    if (container->kind == Kind::Object) Sort(*container, less);
    // Arrays keep their order, but objects inside them are sorted too.
    for (Json& value : container->values) value.SortKeys(less);
}

void Json::Sort(Container& object, const Less& less) {
    // Sorts positions instead of keys, so that both vectors can be rearranged alike: the keys "b",
    // "a" give the order 1, 0.
    std::vector<std::size_t> order(object.keys.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(), [&](auto a, auto b) { return less(object.keys[a], object.keys[b]); });

    Container sorted{object.kind, object.depth, {}, {}};
    for (std::size_t index : order) {
        sorted.keys.push_back(std::move(object.keys[index]));
        sorted.values.push_back(std::move(object.values[index]));
    }
    object = std::move(sorted);
}

Json::Container& Json::GetContainer(Kind kind) const {
    // The container can be changed even through a const value, because a unique_ptr doesn't pass
    // on constness. Readers and editors share this method for that reason.
    Container* container = FindContainer();
    if (!container || container->kind != kind) ThrowWrongKind(kind);
    return *container;
}

void Json::Append(Container& container, Json value) {
    if (!value.Exists()) return;
    const Container* inner = value.FindContainer();
    // A plain item gives depth 1, and [[1]] has depth 2, since its inner array has 1. Items can be
    // reached from outside only as const, so their depth can't grow unnoticed later.
    const int depth = inner ? inner->depth + 1 : 1;
    if (depth > MaxDepth) throw JsonError("a tree that is nested too deeply");
    container.depth = std::max(container.depth, depth);
    if (container.values.empty()) container.values.reserve(InitialCapacity);
    container.values.push_back(std::move(value));
}

}  // namespace Qarn
