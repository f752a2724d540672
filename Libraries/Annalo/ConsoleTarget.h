#pragma once

#include "Libraries/Annalo/Target.h"

namespace Annalo {

// Standard output, as the formatter gives it. Each line is out before the next, so that a crash loses none.
class ConsoleTarget : public Target {
public:
    using Target::Target;
    using Target::Write;
    void Write(std::string_view content) override;
};

}  // namespace Annalo
