#pragma once

#include <string_view>
#include <type_traits>

namespace Engine {

namespace Detail {

// A reference or view that may point to a temporary of the caller.
template <class Parameter>
inline constexpr bool MayDangle =
    std::is_rvalue_reference_v<Parameter> || std::is_same_v<std::remove_cvref_t<Parameter>, std::string_view> ||
    (std::is_reference_v<Parameter> && std::is_const_v<std::remove_reference_t<Parameter>>);

template <class Object>
inline constexpr bool IsLambda = std::is_reference_v<Object> && requires { &std::remove_cvref_t<Object>::operator(); };

template <class First>
void RefuseCaptures() {
    static_assert(
        !IsLambda<First> || std::is_empty_v<std::remove_cvref_t<First>>,
        "the captures of a lambda are destroyed before its coroutine resumes: make them parameters, or write a method");
}
template <void (*)()>
struct CheckedLater {};  // instantiates the check only when the lambda's type is complete

}  // namespace Detail

// Checks the parameters of a coroutine at compile time. A coroutine resumes long after its caller has returned, so a
// reference to a temporary would be read after it was freed, mostly without a crash.
template <class... Parameters>
struct CoroutineParameters {};

// The first parameter may be the object of a method, which may be a reference, or a lambda.
template <class First, class... Others>
struct CoroutineParameters<First, Others...> : Detail::CheckedLater<&Detail::RefuseCaptures<First>> {
    static constexpr bool IsTemporaryText = Detail::MayDangle<First> && std::is_convertible_v<First, std::string_view>;
    static_assert(!(IsTemporaryText || ... || Detail::MayDangle<Others>),
                  "what this parameter refers to may be destroyed when the coroutine resumes: take it by value");
};

}  // namespace Engine
