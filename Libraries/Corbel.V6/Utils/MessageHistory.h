#pragma once

#include <algorithm>
#include <deque>
#include <string>

namespace Corbel::V6 {

// Keeps the ids of the last messages, to recognise repeated ones.
class MessageHistory {
public:
    explicit MessageHistory(std::size_t capacity = 100) : _capacity(capacity) {}

    void Add(std::string id) {
        if (_ids.size() >= _capacity) {
            _ids.pop_front();
        }
        _ids.push_back(std::move(id));
    }
    bool Contains(const std::string& id) const { return std::ranges::find(_ids, id) != _ids.end(); }

private:
    std::size_t _capacity;
    std::deque<std::string> _ids;
};

}  // namespace Corbel::V6
