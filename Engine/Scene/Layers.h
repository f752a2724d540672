#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <string_view>

namespace Engine {

// The named layers of scene objects, which cameras and raycasters pick by their bits. An object is on layer 0 until it
// is put on another.
struct Layers {
    static constexpr std::array<std::string_view, 8> Names{
        "Default", "UI", "WorldUI", "3DUI", "A2B3D", "UIShadows", "SpotlightUi", "SpotlightWorldSpace"};
    static constexpr std::uint32_t All = ~0u;

    // -1 for an unknown name.
    static constexpr int Index(std::string_view name) {
        auto place = std::ranges::find(Names, name);
        return place == Names.end() ? -1 : static_cast<int>(place - Names.begin());
    }
    // None for an unknown layer.
    static constexpr std::uint32_t Bit(int index) { return index >= 0 && index < 32 ? 1u << index : 0; }
    static constexpr std::uint32_t Bit(std::string_view name) { return Bit(Index(name)); }
};

}  // namespace Engine
