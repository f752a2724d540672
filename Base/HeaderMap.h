#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Base {

// The headers of a request or reply: names as written, in order, several values each; looked up ignoring case.
class HeaderMap {
public:
    using Entry = std::pair<std::string, std::string>;

    HeaderMap() = default;
    HeaderMap(std::initializer_list<Entry> entries) : _entries(entries) {}

    void Add(std::string name, std::string value) { _entries.emplace_back(std::move(name), std::move(value)); }
    // Replaces all values of that name, at the place of the first.
    void Set(std::string name, std::string value);
    void Remove(std::string_view name);

    bool Has(std::string_view name) const { return Find(name) != nullptr; }
    // The first value.
    std::optional<std::string> Get(std::string_view name) const;
    std::vector<std::string> GetAll(std::string_view name) const;

    bool IsEmpty() const { return _entries.empty(); }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }
    bool operator==(const HeaderMap&) const = default;

private:
    const Entry* Find(std::string_view name) const;

    std::vector<Entry> _entries;
};

}  // namespace Base
