// Only the sanitized build looks at this: leaks of the desktop's own libraries, which we can't mend.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libdbus\nleak:libasound\nleak:libpulse\n";
}
