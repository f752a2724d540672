#pragma once

#include "Libraries/EventStream/TypedEventBase.h"

namespace Kavo::Core {

// A reported error on its way to the event stream.
struct ClientErrorEvent : EventStream::TypedEventBase {
    JsonValue ToJson() const override { return Json::ToValue(*this); }

    std::int32_t ErrorCode = 0;
    std::string Message;
    std::optional<std::string> Exception;
    std::string Domain;
    std::int32_t ErrorReportingViaQuib = 1;
    // The id under which support finds the log lines of that moment.
    std::optional<std::string> LogId;
    std::int32_t PlayerSeed = 0;
    std::int32_t BuildNumber = 0;
    bool IsDevBuild = false;
};
BOOST_DESCRIBE_STRUCT(ClientErrorEvent, (EventStream::TypedEventBase),
                      (ErrorCode, Message, Exception, Domain, ErrorReportingViaQuib, LogId, PlayerSeed, BuildNumber,
                       IsDevBuild))

}  // namespace Kavo::Core
