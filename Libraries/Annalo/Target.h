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

// Where lines go. Called on the thread that logs, on several at once: a target guards its own state. What it throws is
// dropped, and the other targets still get the line.
class Target {
public:
    explicit Target(Ref<const IFormatter> formatter = nullptr) : _formatter(std::move(formatter)) {}
    virtual ~Target() = default;
    Target(const Target&) = delete;
    Target& operator=(const Target&) = delete;

    // The target's own formatter goes before the one given. Override it if you need more than the text.
    virtual void Write(const Entry& entry, const IFormatter& formatter) { Write(Format(entry, formatter)); }
    // One formatted line, with its ending.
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
