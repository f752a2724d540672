#pragma once

#include <string>

#include "Base/Object.h"
#include "Libraries/Annalo/Entry.h"

namespace Annalo {

// Turns an entry into text. Called on any thread.
class IFormatter {
public:
    virtual ~IFormatter() = default;
    virtual std::string Format(const Entry& entry) const = 0;
};

class NullFormatter : public IFormatter {
public:
    std::string Format(const Entry&) const override { return {}; }
};

// Where log lines go. It is called on the thread that logs, so several may call at once, and it has to guard its own
// state. If it throws, the other targets still get the line.
class Target {
public:
    explicit Target(Ref<const IFormatter> formatter = nullptr) : _formatter(std::move(formatter)) {}
    virtual ~Target() = default;
    Target(const Target&) = delete;
    Target& operator=(const Target&) = delete;

    // Formats the entry, with the target's own formatter if it has one. Override this if you need more than the text.
    virtual void Write(const Entry& entry, const IFormatter& formatter) { Write(Format(entry, formatter)); }
    // Writes one formatted line, which includes its line break.
    virtual void Write(std::string_view content) = 0;
    virtual void Flush() {}

protected:
    std::string Format(const Entry& entry, const IFormatter& formatter) const {
        return (_formatter ? *_formatter : formatter).Format(entry);
    }

private:
    Ref<const IFormatter> _formatter;
};

}  // namespace Annalo
