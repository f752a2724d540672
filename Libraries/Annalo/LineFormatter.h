#pragma once

#include "Libraries/Annalo/LogCategoryRegistrar.h"
#include "Libraries/Annalo/Target.h"

namespace Annalo {

class ICategoryFormatter {
public:
    virtual ~ICategoryFormatter() = default;
    virtual std::string GetString(std::int64_t mask) const = 0;
};

// Names the registered categories whose bits are set, as "-Net-UI-"; "-" if there are none.
class DefaultCategoryFormatter : public ICategoryFormatter {
public:
    explicit DefaultCategoryFormatter(Ref<const LogCategoryRegistrar> registrar) : _registrar(std::move(registrar)) {}
    std::string GetString(std::int64_t mask) const override;

private:
    Ref<const LogCategoryRegistrar> _registrar;
};

enum class LineEnding : std::int32_t { None, CR, LF, CRLF };

// Formats an entry as one line for people and for the tools of support:
//
//     14:03:27:045|INFO | 1|ErrorHandler|-|Purchase failed --> TimeoutException : No answer
//
// That is local time, level, thread, tag, category (only with a category formatter) and message.
class LineFormatter : public IFormatter {
public:
    LineFormatter(Ref<const ICategoryFormatter> categoryFormatter, LineEnding lineEnding)
        : _categoryFormatter(std::move(categoryFormatter)), _lineEnding(lineEnding) {}
    std::string Format(const Entry& entry) const override;

private:
    Ref<const ICategoryFormatter> _categoryFormatter;
    LineEnding _lineEnding;
};

}  // namespace Annalo
