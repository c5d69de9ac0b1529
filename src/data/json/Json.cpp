#include "data/json/Json.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "engine/base/Numbers.h"

namespace Qarn {

namespace {

const char* Describe(Json::Kind kind) {
    static constexpr const char* Names[] = {"nothing", "null",     "true or false", "a number",
                                            "a text",  "an array", "an object"};
    return Names[static_cast<int>(kind)];
}

const Json Nothing;

// Most arrays and objects that grow item by item have no more, and needn't move their items then.
constexpr std::size_t UsualSize = 8;

}  // namespace

Json::Json() = default;
Json::Json(std::nullptr_t) : value_(nullptr) {}
Json::Json(float value) : value_(value) {}
Json::Json(std::string text) : value_(std::move(text)) {}
Json::Json(Kind branch) : value_(std::make_unique<Branch>(Branch{branch, 1, {}, {}})) {}

Json::Json(Kind kind, std::int64_t value) {
    if (kind == Kind::Boolean) {
        value_ = value != 0;
    } else {
        value_ = value;
    }
}

Json::~Json() = default;

Json::Json(Json&& other) noexcept : value_(std::move(other.value_)) { other.value_.emplace<std::monostate>(); }

Json& Json::operator=(Json&& other) noexcept {
    value_.swap(other.value_);
    other.value_.emplace<std::monostate>();
    return *this;
}

Json Json::Clone() const {
    Json copy;
    std::visit(
        [&]<class T>(const T& value) {
            if constexpr (std::copyable<T>) {
                copy.value_ = value;
            } else {
                copy = Json(value->kind);
                Branch& branch = *copy.FindBranch();
                branch.depth = value->depth;
                branch.keys = value->keys;
                for (const Json& item : value->values) branch.values.push_back(item.Clone());
            }
        },
        value_);
    return copy;
}

void Json::Refuse(Kind expected) const {
    throw JsonError(fmt::format("{} in place of {}", Describe(GetKind()), Describe(expected)));
}

std::int32_t Json::AsInt() const {
    const auto whole = Integer();
    return whole ? static_cast<std::int32_t>(*whole) : Engine::ToInt(Get<float>(Kind::Number));
}

std::int64_t Json::AsInt64() const {
    const auto whole = Integer();
    return whole ? *whole : Engine::ToInt64(Get<float>(Kind::Number));
}

float Json::AsFloat() const {
    const auto whole = Integer();
    return whole ? static_cast<float>(*whole) : Get<float>(Kind::Number);
}

std::optional<std::int64_t> Json::Integer() const {
    const auto* whole = std::get_if<std::int64_t>(&value_);
    return whole ? std::optional(*whole) : std::nullopt;
}

const Json& Json::operator[](std::string_view key) const {
    const Branch* branch = FindBranch();
    if (!branch) return Nothing;
    const auto found = std::find(branch->keys.begin(), branch->keys.end(), key);
    return found == branch->keys.end() ? Nothing : branch->values[found - branch->keys.begin()];
}

const Json& Json::operator[](std::size_t index) const {
    const Branch* branch = FindBranch();
    return branch && index < branch->values.size() ? branch->values[index] : Nothing;
}

const std::vector<Json>& Json::Values() const {
    static const std::vector<Json> none;
    if (!Exists()) return none;
    const Branch* branch = FindBranch();
    return branch ? branch->values : GetBranch(Kind::Array).values;
}

const std::vector<std::string>& Json::Keys() const {
    static const std::vector<std::string> none;
    return Exists() ? GetBranch(Kind::Object).keys : none;
}

void Json::Append(Json value) { Append(GetBranch(Kind::Array), std::move(value)); }

void Json::Add(std::string_view key, Json value) {
    Branch& branch = GetBranch(Kind::Object);
    if (!value.Exists()) return;
    Append(branch, std::move(value));
    if (branch.keys.empty()) branch.keys.reserve(UsualSize);
    branch.keys.emplace_back(key);
}

void Json::Set(std::string_view key, Json value) {
    Branch& branch = GetBranch(Kind::Object);
    const auto old = std::find(branch.keys.begin(), branch.keys.end(), key) - branch.keys.begin();
    const bool replaces = std::cmp_less(old, branch.keys.size());
    Add(key, std::move(value));  // first, because the key may be the text of the old one
    if (replaces) {
        branch.keys.erase(branch.keys.begin() + old);
        branch.values.erase(branch.values.begin() + old);
    }
}

void Json::SortKeys(const Before& before) {
    Branch* branch = FindBranch();
    if (!branch) return;
    if (branch->kind == Kind::Object) Sort(*branch, before);
    for (Json& value : branch->values) value.SortKeys(before);
}

void Json::Sort(Branch& object, const Before& before) {
    std::vector<std::size_t> order(object.keys.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(),
                     [&](auto a, auto b) { return before(object.keys[a], object.keys[b]); });

    Branch sorted{object.kind, object.depth, {}, {}};
    for (std::size_t index : order) {
        sorted.keys.push_back(std::move(object.keys[index]));
        sorted.values.push_back(std::move(object.values[index]));
    }
    object = std::move(sorted);
}

Json::Branch& Json::GetBranch(Kind kind) const {
    Branch* branch = FindBranch();
    if (!branch || branch->kind != kind) Refuse(kind);
    return *branch;
}

void Json::Append(Branch& branch, Json value) {
    if (!value.Exists()) return;
    const Branch* inner = value.FindBranch();
    const int depth = inner ? inner->depth + 1 : 1;
    if (depth > MaxDepth) throw JsonError("a tree that is nested too deeply");
    branch.depth = std::max(branch.depth, depth);
    if (branch.values.empty()) branch.values.reserve(UsualSize);
    branch.values.push_back(std::move(value));
}

}  // namespace Qarn
