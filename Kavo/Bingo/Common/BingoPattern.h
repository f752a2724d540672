#pragma once

namespace Kavo::Bingo {

// A set of cells that wins a bingo when all of them are daubed. Patterns with the same cells are equal, whatever their
// priorities.
class BingoPattern {
public:
    // `indexes` may have any order.
    BingoPattern(std::vector<int> indexes, int priority);

    // Among the patterns that one daub completes, lower ones come first.
    int Priority() const { return _priority; }
    // Ascending.
    const std::vector<int>& Indexes() const { return _indexes; }
    std::size_t Hash() const { return _hash; }

    friend bool operator==(const BingoPattern& a, const BingoPattern& b) {
        return a._hash == b._hash && a._indexes == b._indexes;
    }

private:
    std::vector<int> _indexes;
    int _priority;
    std::size_t _hash = 0;
};

}  // namespace Kavo::Bingo

template <>
struct std::hash<Kavo::Bingo::BingoPattern> {
    std::size_t operator()(const Kavo::Bingo::BingoPattern& pattern) const { return pattern.Hash(); }
};
