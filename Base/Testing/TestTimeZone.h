#pragma once

namespace Base {

// The machine's time zone for as long as this lives; then the old one is back. Zones are written like "XXX-5:30", which
// is 5:30 hours ahead of UTC.
class TestTimeZone {
public:
    explicit TestTimeZone(const char* zone);
    ~TestTimeZone();
    TestTimeZone(const TestTimeZone&) = delete;
    TestTimeZone& operator=(const TestTimeZone&) = delete;

private:
    std::optional<std::string> _old;
};

}  // namespace Base
