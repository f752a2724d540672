#pragma once

#include <string_view>

namespace Engine {

// The character at `position`, which moves past it. Broken bytes give U+FFFD, one each.
inline char32_t NextCharacter(std::string_view text, std::size_t& position) {
    auto first = static_cast<unsigned char>(text[position++]);
    int more = first < 0x80 ? 0 : first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC2 ? 1 : -1;
    if (more < 0 || first > 0xF4 || position + more > text.size()) {
        return 0xFFFD;
    }
    char32_t character = more ? first & (0x3F >> more) : first;
    for (int i = 0; i < more; ++i) {
        auto next = static_cast<unsigned char>(text[position + i]);
        if ((next & 0xC0) != 0x80) {
            return 0xFFFD;
        }
        character = character << 6 | (next & 0x3F);
    }
    position += more;
    return character;
}

}  // namespace Engine
