#pragma once

namespace Kavo::Core {

// The engine's console, where the developer panels listen. The mark keeps its lines from being forwarded back.
class EngineConsoleTarget : public Annalo::Target {
public:
    static constexpr std::string_view Marker = "[KAVO]";

    void Write(const Annalo::Entry& entry, const Annalo::IFormatter& formatter) override;
    // Throws: the console wants the level too.
    void Write(std::string_view content) override;
};

}  // namespace Kavo::Core
