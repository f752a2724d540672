// The four mistakes that a coroutine refuses, and with MISTAKE undefined the same code made right.
#include "Base/Task.h"

using namespace Base;

#ifdef MISTAKE
class Service {
#else
class Service : public Object {
#endif
public:
    Task<int> Load() { co_return _value; }

private:
    int _value = 0;
};

Task<int> Load(Ref<Service> service) {
    return service->Load();
}

class Reader : public Object {
public:
#ifdef MISTAKE
    Task<std::size_t> Measure(std::string_view text) { co_return text.size(); }
#else
    Task<std::size_t> Measure(std::string text) { co_return text.size(); }
#endif
};

#ifdef MISTAKE
Task<std::size_t> Measure(int times, const std::string& text) {
#else
Task<std::size_t> Measure(int times, std::string text) {
#endif
    co_return text.size() * times;
}

Task<int> Add(int a, int b) {
#ifdef MISTAKE
    return [a](int other) -> Task<int> { co_return a + other; }(b);
#else
    return [](int one, int other) -> Task<int> { co_return one + other; }(a, b);
#endif
}
