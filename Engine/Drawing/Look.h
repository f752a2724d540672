#pragma once

#include "Engine/Math.h"

#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace Engine {

// Named floats and colours of one graphic, in place of a shader's. A value: copying never touches the original.
// Drawn are _Color and _BaseColor (multiply), _TintColor and _FillColor (blend by their alpha), _TopColor with
// _BottomColor (multiply, by height) and _Saturation (0 to 1); of a picture of _Columns by _Rows cells only the one
// counted by _Frame. Others are kept and ignored.
class Look {
public:
    using Value = std::variant<float, Colour>;

    bool Has(std::string_view name) const { return Find(name); }
    // Returns `missing` also when the value is of the other kind.
    float Get(std::string_view name, float missing = 0) const;
    Colour Get(std::string_view name, Colour missing) const;
    void Set(std::string_view name, Value value);
    void Remove(std::string_view name);
    bool Empty() const { return _values.empty(); }

    bool operator==(const Look&) const = default;

private:
    const Value* Find(std::string_view name) const;

    std::vector<std::pair<std::string, Value>> _values;
};

}  // namespace Engine
