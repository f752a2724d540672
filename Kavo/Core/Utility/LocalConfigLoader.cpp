/*
 * Swaps the path's extension for json before reading, so "Rooms/one.prefab" reads Rooms/one.json.
 */
#include "Kavo/Core/Utility/LocalConfigLoader.h"

namespace Kavo::Core {

Task<std::string> LocalConfigLoader::ReadAsync(std::string path, CancellationToken token) {
    return Assets::ReadShippedText(std::filesystem::path(path).replace_extension("json").string(), std::move(token));
}

}  // namespace Kavo::Core
