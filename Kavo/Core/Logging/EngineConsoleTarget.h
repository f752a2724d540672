#pragma once

namespace Kavo::Core {

// Writes the log to the engine's console, where the developer panels listen. The marker keeps EngineDebugLogForwarder
// from bringing these lines back into the log.
class EngineConsoleTarget : public Annalo::Target {
public:
    static constexpr std::string_view Marker = "[KAVO]";

    void Write(const Annalo::Entry& entry, const Annalo::IFormatter& formatter) override;
    // Always throws, because the console needs the level, too.
    void Write(std::string_view content) override;
};

}  // namespace Kavo::Core
