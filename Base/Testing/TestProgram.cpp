#include <gmock/gmock.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>

// This function only exists in sanitized builds.
extern "C" __attribute__((weak)) void __sanitizer_set_death_callback(void (*callback)());

namespace Base {

namespace {

constexpr unsigned LongestTest = 600;  // seconds; many runs may share the machine

char running[300];

// Many tests share a process. If something ends it, this tells which test was running.
void NameTheRunning() {
    if (running[0] != '\0') {
        (void)!write(STDOUT_FILENO, running, std::strlen(running));
        running[0] = '\0';
    }
}

void NameAndEnd(int signal) {
    NameTheRunning();
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}

class Running : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo& test) override {
        std::snprintf(running, sizeof(running), "\n[  FAILED  ] %s.%s ended the whole process, or hung.\n",
                      test.test_suite_name(), test.name());
        alarm(LongestTest);
    }
    void OnTestEnd(const testing::TestInfo&) override {
        alarm(0);
        running[0] = '\0';
    }
};

}  // namespace

}  // namespace Base

int main(int count, char** values) {
    testing::InitGoogleMock(&count, values);
    testing::UnitTest::GetInstance()->listeners().Append(new Base::Running());
    std::signal(SIGABRT, &Base::NameAndEnd);
    std::signal(SIGALRM, &Base::NameAndEnd);
    if (__sanitizer_set_death_callback) {
        __sanitizer_set_death_callback(&Base::NameTheRunning);
    }
    return RUN_ALL_TESTS();
}
