#pragma once

#include "Base/Json.h"

// How JSON from outside is read whose odd parts cost only themselves.
namespace Base {

// A list whose items stand for themselves: those that can't be read are left out. Where items are ranked or counted, a
// missing one would change what the others are worth. There, take a CountedList, or a plain list of items whose
// unimportant members are SoundValues.
template <class T>
struct SoundList : std::vector<T> {
    using std::vector<T>::vector;
    SoundList(std::vector<T> items) : std::vector<T>(std::move(items)) {}

    // What was left out, as it came. It is written behind the items, so that a stored list loses nothing.
    std::vector<JsonValue> Odd;
};

// A text or a struct that is empty if it can't be read. As a member it needs Json::MayBeMissing or Json::OmitDefault.
template <class T>
struct SoundValue : T {
    using T::T;
    SoundValue() = default;
    SoundValue(T value) : T(std::move(value)) {}
};

// A list whose items count: one that can't be read keeps its place, as an empty item. So does a null, for which a plain
// list of SoundValues would be refused.
template <class T>
struct CountedList : std::vector<T> {
    using std::vector<T>::vector;
};

}  // namespace Base

template <class T>
struct Base::Json::Codec<Base::SoundList<T>> {
    static JsonValue Write(const SoundList<T>& list) {
        auto json = ToValue(static_cast<const std::vector<T>&>(list));
        json.as_array().insert(json.as_array().end(), list.Odd.begin(), list.Odd.end());
        return json;
    }
    static SoundList<T> Read(const JsonValue& json) {
        SoundList<T> list;
        for (auto& item : FromValue<std::vector<JsonValue>>(json)) {
            try {
                list.push_back(FromValue<T>(item));
            } catch (const JsonError&) {
                list.Odd.push_back(std::move(item));
            }
        }
        return list;
    }
};

template <class T>
struct Base::Json::Codec<Base::SoundValue<T>> {
    static JsonValue Write(const SoundValue<T>& value) { return ToValue(static_cast<const T&>(value)); }
    static SoundValue<T> Read(const JsonValue& json) {
        try {
            return FromValue<T>(json);
        } catch (const JsonError&) {
            return {};
        }
    }
};

template <class T>
struct Base::Json::Codec<Base::CountedList<T>> {
    static JsonValue Write(const CountedList<T>& list) { return ToValue(static_cast<const std::vector<T>&>(list)); }
    static CountedList<T> Read(const JsonValue& json) {
        CountedList<T> list;
        for (const auto& item : FromValue<std::vector<JsonValue>>(json)) {
            list.push_back(Codec<SoundValue<T>>::Read(item));
        }
        return list;
    }
};
