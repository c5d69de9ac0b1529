#pragma once

#include <string_view>
#include <type_traits>

namespace Engine {

namespace Detail {

// A reference to what may be a temporary of the caller.
template <class Parameter>
inline constexpr bool MayDangle = std::is_rvalue_reference_v<Parameter> ||
                                  std::is_same_v<std::remove_cvref_t<Parameter>, std::string_view> ||
                                  (std::is_reference_v<Parameter> &&
                                   std::is_const_v<std::remove_reference_t<Parameter>>);

template <class Object>
inline constexpr bool IsLambda = std::is_reference_v<Object>&& requires {
    &std::remove_cvref_t<Object>::operator();
};

template <class First>
void RefuseCaptures() {
    static_assert(
        !IsLambda<First> || std::is_empty_v<std::remove_cvref_t<First>>,
        "the captures of a lambda are gone when its coroutine goes on: make them parameters, or write a method");
}
template <void (*)()>
struct CheckedLater {};  // when the lambda is whole

}  // namespace Detail

// A coroutine goes on when its caller has long returned, so what it was given has to last. These slips read what was
// freed, most often without a crash; here they don't compile.
template <class... Parameters>
struct CoroutineParameters {};

// The first one may be the object of a method, which looks after itself, or a lambda.
template <class First, class... Others>
struct CoroutineParameters<First, Others...> : Detail::CheckedLater<&Detail::RefuseCaptures<First>> {
    static constexpr bool IsBorrowedText = Detail::MayDangle<First> && std::is_convertible_v<First, std::string_view>;
    static_assert(!(IsBorrowedText || ... || Detail::MayDangle<Others>),
                  "what this parameter refers to may be gone when the coroutine goes on: take it by value");
};

}  // namespace Engine
