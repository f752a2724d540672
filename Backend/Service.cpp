/*
 * Gathers the routes of Service objects in one list and finds a call's route by comparing the
 * method, then the path part by part.
 */
#include "Backend/Service.h"

namespace Backend {

// A local static is built on first use, so Service globals in other files can register in whatever
// order they are initialized.
static std::vector<Service::Route>& Routes() {
    static std::vector<Service::Route> routes;
    return routes;
}

// The parts of the path that stand for each "*"; empty if the path doesn't match.
static std::optional<std::vector<std::string>> Match(std::string_view pattern, std::string_view path) {
    std::vector<std::string> parts;
    while (!pattern.empty() && !path.empty()) {
        // Searching from 1 skips the leading slash: "/a/b" gives "/a", then "/b".
        const auto wanted = pattern.substr(0, pattern.find('/', 1));
        const auto given = path.substr(0, path.find('/', 1));
        if (wanted == "/*" && given.size() > 1) {
            parts.emplace_back(given.substr(1));
        } else if (wanted != given) {
            return std::nullopt;
        }
        pattern.remove_prefix(wanted.size());
        path.remove_prefix(given.size());
    }
    return pattern.empty() && path.empty() ? std::optional(parts) : std::nullopt;
}

Service::Service(std::initializer_list<Route> routes) {
    Routes().insert(Routes().end(), routes);
}

const Service::Route* Service::Find(Call& call) {
    for (const auto& route : Routes()) {
        if (auto parts = route.Method == call.Http.Method ? Match(route.Path, call.Http.Path) : std::nullopt) {
            call.PathParts = std::move(*parts);
            return &route;
        }
    }
    return nullptr;
}

}  // namespace Backend
