/*
 * Answers the game's questions about its device from the operating system, SDL, environment
 * variables and stored preferences, and turns what a phone would do into records in memory and
 * console lines. Device() hands out what `device` holds, and SetDevice() swaps it. Some calls
 * build on others: sharing also copies, and notifying first cancels the same id.
 */
#include "Engine/Host/DesktopDevice.h"

#include <SDL.h>
#include <spawn.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <thread>

#include "Base/Files.h"
#include "Base/Guid.h"
#include "Engine/Console.h"
#include "Engine/Preferences.h"
#include "Engine/UI/Screen.h"

extern char** environ;

namespace Engine {

namespace {

// Made when the program starts, so that tests which count the living objects don't see a new one.
const Ref<IDevice> desktop = Make<DesktopDevice>();
// Has to stand after `desktop`, because the variables of one file are initialised in the order
// they are written.
Ref<IDevice> device = desktop;

struct NamedLanguage {
    const char* Code;
    const char* Name;
};

// The languages that servers and analytics know a device by.
constexpr NamedLanguage Languages[] = {
    {"af", "Afrikaans"},  {"ar", "Arabic"},     {"eu", "Basque"},     {"be", "Belarusian"},    {"bg", "Bulgarian"},
    {"ca", "Catalan"},    {"zh", "Chinese"},    {"cs", "Czech"},      {"da", "Danish"},        {"nl", "Dutch"},
    {"en", "English"},    {"et", "Estonian"},   {"fo", "Faroese"},    {"fi", "Finnish"},       {"fr", "French"},
    {"de", "German"},     {"el", "Greek"},      {"he", "Hebrew"},     {"hi", "Hindi"},         {"hu", "Hungarian"},
    {"is", "Icelandic"},  {"id", "Indonesian"}, {"it", "Italian"},    {"ja", "Japanese"},      {"ko", "Korean"},
    {"lv", "Latvian"},    {"lt", "Lithuanian"}, {"nb", "Norwegian"},  {"no", "Norwegian"},     {"pl", "Polish"},
    {"pt", "Portuguese"}, {"ro", "Romanian"},   {"ru", "Russian"},    {"sr", "SerboCroatian"}, {"hr", "SerboCroatian"},
    {"sk", "Slovak"},     {"sl", "Slovenian"},  {"es", "Spanish"},    {"sv", "Swedish"},       {"th", "Thai"},
    {"tr", "Turkish"},    {"uk", "Ukrainian"},  {"vi", "Vietnamese"},
};

std::string Environment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

utsname SystemNames() {
    // Zeroed, so that the fields are empty strings if uname fails.
    utsname names{};
    uname(&names);
    return names;
}

}  // namespace

IDevice& Device() {
    return *device;
}

Ref<IDevice> SetDevice(Ref<IDevice> next) {
    // Null turns into the desktop here, so `device` doesn't become null.
    return std::exchange(device, next ? std::move(next) : desktop);
}

std::string DesktopDevice::Model() const {
    return SystemNames().machine;
}

std::string DesktopDevice::Name() const {
    return SystemNames().nodename;
}

std::string DesktopDevice::OperatingSystem() const {
    auto names = SystemNames();
    return std::string(names.sysname) + " " + names.release;
}

int DesktopDevice::ProcessorCount() const {
    // Gives 0 if the count can't be found out, which is also the interface's value for an unknown
    // fact.
    return static_cast<int>(std::thread::hardware_concurrency());
}

int DesktopDevice::SystemMemoryMb() const {
    return SDL_GetSystemRAM();
}

std::string DesktopDevice::UniqueId() const {
    constexpr auto Key = "Device.UniqueId";
    auto& preferences = Preferences::Current();
    // The first call makes the id and saves it at once, so that later starts read the same one.
    if (!preferences.Has(Key)) {
        preferences.Set(Key, Guid::New().Digits());
        preferences.Save();
    }
    return preferences.Text(Key);
}

std::string DesktopDevice::Language() const {
    if (!Speaks.empty()) {
        return Speaks;
    }
    // The first variable that names a known language wins. "de_AT.UTF-8" starts with "de_" and
    // gives German; "C.UTF-8" matches nothing, so the next variable is tried. The underscore keeps
    // "fil_PH" from passing as "fi", Finnish.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        auto locale = Environment(variable);
        for (const auto& language : Languages) {
            if (locale.starts_with(std::string(language.Code) + "_") || locale == language.Code) {
                return language.Name;
            }
        }
    }
    return "English";
}

Vector2 DesktopDevice::ScreenSize() const {
    return Screen::Current().Size();
}

Rect DesktopDevice::SafeArea() const {
    auto size = ScreenSize();
    return Safe.value_or(Rect{0, 0, size.X, size.Y});
}

std::string DesktopDevice::Version() const {
    return KAVO_VERSION;
}

std::filesystem::path DesktopDevice::DataFolder() const {
    // The first that isn't empty wins: Folder, KAVO_DATA as it stands, XDG_DATA_HOME, then the
    // home folder. XDG_DATA_HOME=/data gives /data/kavo.
    auto folder = Folder;
    if (folder.empty()) {
        folder = Environment("KAVO_DATA");
    }
    if (folder.empty()) {
        auto data = Environment("XDG_DATA_HOME");
        folder = data.empty() ? Environment("HOME") + "/.local/share/kavo" : data + "/kavo";
    }
    Files::CreateFolder(folder);
    return folder;
}

bool DesktopDevice::OpenUrl(const std::string& url) {
    // Remembered before the check, so refused addresses are listed too.
    OpenedUrls.push_back(url);
    // Only what a browser shows; the opener would start programs for other addresses.
    if (!OpensUrls || (!url.starts_with("https://") && !url.starts_with("http://") && !url.starts_with("mailto:"))) {
        Console::Info("Not opened: " + url);
        // True if opening is switched off, as if it had worked; false if the address was refused
        // while opening is on.
        return !OpensUrls;
    }
    std::string program = "xdg-open";
    // The spawn call takes writable strings, hence the copies. The address passes through no
    // shell, so an "&" in it needs no quoting.
    std::string argument = url;
    char* arguments[] = {program.data(), argument.data(), nullptr};
    pid_t process = 0;
    if (posix_spawnp(&process, program.c_str(), nullptr, nullptr, arguments, environ) != 0) {
        Console::Warning("There is no browser to open " + url);
        return false;
    }
    return true;
}

void DesktopDevice::Copy(const std::string& text) {
    Copied = text;
    // SDL's clipboard needs its video part. Without it, the text is kept in `Copied` alone.
    if (SDL_WasInit(SDL_INIT_VIDEO)) {
        SDL_SetClipboardText(text.c_str());
    }
}

void DesktopDevice::Share(const std::string& text) {
    Shared.push_back(text);
    Copy(text);
    Console::Info("Shared: " + text);
}

void DesktopDevice::Notify(Notification notification) {
    CancelNotification(notification.Id);
    // Has to come before the move below, which takes the title away.
    Console::Info("A notification is due at " + Text::Iso(notification.Due) + ": " + notification.Title);
    Notifications.push_back(std::move(notification));
}

void DesktopDevice::CancelNotification(int id) {
    std::erase_if(Notifications, [&](const auto& candidate) { return candidate.Id == id; });
}

bool DesktopDevice::AskForReview() {
    ReviewsAsked++;
    return false;
}

}  // namespace Engine
