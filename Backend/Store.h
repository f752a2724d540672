#pragma once

#include "Base/Files.h"

namespace Backend {

using namespace Base;

// What the services know: a JSON file a record, in a folder a service. Each call reads anew.
class Store {
public:
    explicit Store(Files::Path folder) : _folder(std::move(folder)) {}

    // One that isn't there is empty.
    template <class T>
    std::optional<T> Read(std::string_view service, std::string_view key) const {
        return Json::ReadOptional<T>(ReadText(PathOf(service, key)));
    }
    template <class T>
    void Write(std::string_view service, std::string_view key, const T& record) const {
        WriteText(PathOf(service, key), Json::WriteIndented(record));
    }
    // Of any kind, to look at: its name has the extension.
    void WriteFile(std::string_view service, std::string_view name, const std::string& content) const {
        WriteText(Files::Inside(_folder, std::string(service) + "/" + std::string(name)), content);
    }

private:
    Files::Path PathOf(std::string_view service, std::string_view key) const {
        return Files::Inside(_folder, std::string(service) + "/" + std::string(key) + ".json");
    }
    static std::string ReadText(const Files::Path& path) { return Files::Exists(path) ? Files::Read(path) : ""; }
    static void WriteText(const Files::Path& path, const std::string& text);

    Files::Path _folder;
};

}  // namespace Backend
