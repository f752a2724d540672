#pragma once

#include "Engine/Assets/Assets.h"

namespace Kavo::Core::LocalConfigLoader {

Task<std::string> ReadAsync(std::string path, CancellationToken token);

// Loads a JSON file that the game brings along in Assets/Streaming/, by its path there; its extension doesn't matter.
// The path may come from data: only what is in that folder is found. An empty file gives T{}.
template <class T>
Task<T> LoadConfigAsync(std::string path, CancellationToken token = {}) {
    const auto text = co_await ReadAsync(std::move(path), std::move(token));
    co_return Json::ReadOptional<T>(text).value_or(T{});
}

}  // namespace Kavo::Core::LocalConfigLoader
