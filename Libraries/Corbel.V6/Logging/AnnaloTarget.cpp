/*
 * Passes the entries on to one static logger of the app, after translating the level and joining
 * scope, tag and message into one line.
 */
#include "Libraries/Corbel.V6/Logging/AnnaloTarget.h"

#include "Libraries/Annalo/ClassLogger.h"

namespace Corbel::V6 {

static const Annalo::ClassLogger Log("Corbel");

static Annalo::LogLevel ToAnnalo(LogLevel level) {
    switch (level) {
        case LogLevel::Trace:
            return Annalo::LogLevel::Trace;
        case LogLevel::Debug:
            return Annalo::LogLevel::Debug;
        case LogLevel::Info:
            return Annalo::LogLevel::Info;
        case LogLevel::Warning:
            return Annalo::LogLevel::Warn;
        // Takes Error, and would also take None or an unknown value.
        default:
            return Annalo::LogLevel::Error;
    }
}

void AnnaloTarget::Handle(const LogEntry& entry) {
    auto level = ToAnnalo(entry.Level);
    // Asked before the text is built, so an excluded entry costs no string.
    if (!Log->IsEnabled(level)) {
        return;
    }
    std::string text(entry.Scope);
    // Without a scope the dot goes too, and the line starts with the tag.
    text += entry.Scope.empty() ? "" : ".";
    text += entry.Tag;
    text += "|";
    text += entry.Message;
    Log->Log(level, text, entry.Exception);
}

}  // namespace Corbel::V6
