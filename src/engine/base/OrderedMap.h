#pragma once

#include <bit>
#include <cstddef>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>

#include "engine/base/Enum.h"

namespace Engine {

// Finds the items of an OrderedMap or OrderedSet by the hash of their keys. All maps share this class, because a hash
// table for each of them takes long to compile.
class HashIndex {
public:
    using IsItem = bool (*)(void* item, const void* key);

    void Add(std::size_t hash, void* item);
    void Remove(std::size_t hash, const void* item);
    // Returns null if there is none.
    void* Find(std::size_t hash, IsItem isItem, const void* key) const;
    void Swap(HashIndex& other) noexcept { items_.swap(other.items_); }

private:
    std::unordered_multimap<std::size_t, void*> items_;
};

// Base of OrderedMap and OrderedSet: items in the order in which they were added, found by key. An item's address stays
// valid until it is removed.
template <class Key, class Item>
class OrderedItems {
public:
    // Text keys can be looked up without creating a std::string.
    using KeyView = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, const Key&>;
    using value_type = Item;
    using const_iterator = typename std::list<Item>::const_iterator;

    OrderedItems() = default;
    OrderedItems(const OrderedItems& other) : items_(other.items_) {
        for (auto item = items_.begin(); item != items_.end(); ++item) AddToIndex(item);
    }
    OrderedItems(OrderedItems&& other) noexcept { Swap(other); }
    OrderedItems& operator=(OrderedItems other) noexcept {
        Swap(other);
        return *this;
    }

    std::size_t Size() const { return items_.size(); }
    bool IsEmpty() const { return items_.empty(); }
    bool Contains(KeyView key) const { return FindItem(key); }

    // False if there is no such key.
    bool Remove(KeyView key) {
        const std::size_t hash = Hash(key);
        void* found = index_.Find(hash, &IsItem, &key);
        if (!found) return false;
        index_.Remove(hash, found);
        items_.erase(std::bit_cast<Iterator>(found));
        return true;
    }
    void Clear() {
        OrderedItems old;  // freed last, because destructors of the values may use this map
        Swap(old);
    }

    const_iterator begin() const { return items_.begin(); }
    const_iterator end() const { return items_.end(); }

    // True for equal items in the same order.
    friend bool operator==(const OrderedItems& a, const OrderedItems& b) { return a.items_ == b.items_; }

protected:
    Item* FindItem(KeyView key) const {
        void* found = index_.Find(Hash(key), &IsItem, &key);
        return found ? &*std::bit_cast<Iterator>(found) : nullptr;
    }

    template <class... Arguments>
    Item& Append(Arguments&&... arguments) {
        Item& item = items_.emplace_back(std::forward<Arguments>(arguments)...);
        AddToIndex(std::prev(items_.end()));
        return item;
    }

    std::list<Item> items_;

private:
    using Iterator = typename std::list<Item>::iterator;

    static KeyView KeyOf(Iterator item) {
        if constexpr (std::is_same_v<Key, Item>) {
            return *item;
        } else {
            return item->first;
        }
    }
    static std::size_t Hash(KeyView key) { return std::hash<std::remove_cvref_t<KeyView>>()(key); }
    static bool IsItem(void* item, const void* key) {
        return KeyOf(std::bit_cast<Iterator>(item)) == *static_cast<const std::remove_reference_t<KeyView>*>(key);
    }
    void AddToIndex(Iterator item) { index_.Add(Hash(KeyOf(item)), std::bit_cast<void*>(item)); }

    void Swap(OrderedItems& other) noexcept {
        items_.swap(other.items_);
        index_.Swap(other.index_);
    }

    HashIndex index_;  // has iterators as pointers
};

// A hash map that iterates in the order in which its keys were added: for (auto& [key, value] : map).
template <class Key, class Value>
class OrderedMap : public OrderedItems<Key, std::pair<const Key, Value>> {
    using Items = OrderedItems<Key, std::pair<const Key, Value>>;

public:
    using typename Items::KeyView;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<const Key, Value>> items) {
        for (const auto& [key, value] : items) Add(key, value);
    }

    // The value, or null if there is no such key.
    Value* Find(KeyView key) {
        auto* item = this->FindItem(key);
        return item ? &item->second : nullptr;
    }
    const Value* Find(KeyView key) const { return const_cast<OrderedMap*>(this)->Find(key); }

    // Throws if there is no such key.
    Value& At(KeyView key) {
        if (Value* value = Find(key)) return *value;
        throw std::out_of_range("there is no entry for " + Describe(key));
    }
    const Value& At(KeyView key) const { return const_cast<OrderedMap*>(this)->At(key); }

    // Throws if the key is there already.
    Value& Add(KeyView key, Value value) {
        if (this->Contains(key)) throw std::invalid_argument("there already is an entry for " + Describe(key));
        return this->Append(Key(key), std::move(value)).second;
    }
    // Adds or replaces a value. A replaced one keeps its position in the order.
    Value& Set(KeyView key, Value value) {
        if (Value* old = Find(key)) return *old = std::move(value);
        return this->Append(Key(key), std::move(value)).second;
    }
    // The value, which is default-constructed first if there is no such key.
    Value& GetOrAdd(KeyView key) {
        if (Value* value = Find(key)) return *value;
        return this->Append(Key(key), Value()).second;
    }

    using Items::begin;
    using Items::end;
    auto begin() { return this->items_.begin(); }
    auto end() { return this->items_.end(); }

private:
    static std::string Describe(const auto& key) {
        if constexpr (std::is_convertible_v<KeyView, std::string_view>) {
            return '"' + std::string(key) + '"';
        } else if constexpr (NamedEnum<Key>) {
            return Enum::Describe(key);
        } else if constexpr (std::is_arithmetic_v<Key>) {
            return std::to_string(key);
        } else {
            return "this key";
        }
    }
};

// A hash set that iterates in the order in which its keys were added.
template <class Key>
class OrderedSet : public OrderedItems<Key, Key> {
    using Items = OrderedItems<Key, Key>;

public:
    using typename Items::KeyView;

    OrderedSet() = default;
    OrderedSet(std::initializer_list<Key> keys) {
        for (const Key& key : keys) Add(key);
    }

    // False if the key was there already.
    bool Add(KeyView key) {
        if (this->Contains(key)) return false;
        this->Append(key);
        return true;
    }
};

}  // namespace Engine
