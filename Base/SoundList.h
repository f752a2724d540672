#pragma once

#include "Base/Json.h"

namespace Base {

// A list in JSON whose odd items cost only themselves: those that can't be read are left out.
template <class T>
struct SoundList : std::vector<T> {
    using std::vector<T>::vector;
    SoundList(std::vector<T> items) : std::vector<T>(std::move(items)) {}

    // What was left out, as it came. It isn't written.
    std::vector<JsonValue> Odd;
};

}  // namespace Base

template <class T>
struct Base::Json::Codec<Base::SoundList<T>> {
    static JsonValue Write(const SoundList<T>& list) { return ToValue(static_cast<const std::vector<T>&>(list)); }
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
