#pragma once

#include "Base/Files.h"

namespace Backend {

using namespace Base;

// The records of all services: one JSON file each, in a folder for each service. Every read opens the file anew.
class Store {
public:
    explicit Store(Files::Path folder) : _folder(std::move(folder)) {}

    // Reads a record; empty if there is none.
    template <class T>
    std::optional<T> Read(std::string_view service, std::string_view key) const {
        return Json::ReadOptional<T>(ReadText(PathOf(service, key)));
    }
    template <class T>
    void Write(std::string_view service, std::string_view key, const T& record) const {
        WriteText(PathOf(service, key), Json::WriteIndented(record));
    }
    // Writes a file of any type for developers to look at. Its name includes the extension.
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
