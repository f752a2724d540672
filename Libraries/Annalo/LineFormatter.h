#pragma once

#include "Libraries/Annalo/LogCategoryRegistrar.h"
#include "Libraries/Annalo/Target.h"

namespace Annalo {

class ICategoryFormatter {
public:
    virtual ~ICategoryFormatter() = default;
    virtual std::string GetString(std::int64_t mask) const = 0;
};

// "-Net-UI-": the registered categories inside the mask; "-" for none.
class DefaultCategoryFormatter : public ICategoryFormatter {
public:
    explicit DefaultCategoryFormatter(Ref<const LogCategoryRegistrar> registrar) : _registrar(std::move(registrar)) {}
    std::string GetString(std::int64_t mask) const override;

private:
    Ref<const LogCategoryRegistrar> _registrar;
};

enum class LineEnding : std::int32_t { None, CR, LF, CRLF };

// One line an entry, read by people and by the tools of support:
//
//     14:03:27:045|INFO | 1|ErrorHandler|-|Purchase failed --> TimeoutException : No answer
//
// Local time, level, thread, tag, category (only with a category formatter), message.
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
