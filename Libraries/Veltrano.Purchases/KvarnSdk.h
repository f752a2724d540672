/*
 * Connects the payment SDK's Java callbacks to tasks. Code that uses it adds a converter for each
 * result type to a ResponseConverter, then makes a handler, gives its Object to Android and awaits
 * its Answer. When the response arrives, the handler looks up the converter by type and completes
 * the task with the result or the error. The converter is shared by the handlers and stays alive
 * as long as one of them holds it.
 */
#pragma once

#include <any>

#include "Libraries/Veltrano.Purchases/IAndroidRuntime.h"

// The maker's own payments, for which a page opens in the browser.
namespace Veltrano::Purchases::Kvarn {

class IKvarnWidgetListener {
public:
    virtual ~IKvarnWidgetListener() = default;
    virtual void OnBeforeExternalBrowserOpened(const std::string& reason) = 0;
    virtual void OnAfterExternalBrowserClosed() = 0;
};

// Turns answers into results. Each type of result has its own converter.
class ResponseConverter final : public Object {
public:
    // A second converter for the same type replaces the first. The map has no lock, so converters
    // have to be added before an answer can arrive on another thread.
    template <class T>
    void Add(std::function<T(const JavaObject&)> convert) {
        _converters[TypeIdOf<T>] = std::move(convert);
    }
    // Throws a NotSupportedError if the type has no converter.
    template <class T>
    T Convert(const JavaObject& object) const {
        const auto found = _converters.find(TypeIdOf<T>);
        if (found == _converters.end()) {
            throw NotSupportedError("Conversion for type " + TypeNameOf<T>() + " is not supported.");
        }
        // The cast names exactly the type that Add stored; any other would throw. Casting to a
        // reference avoids copying the function.
        return std::any_cast<const std::function<T(const JavaObject&)>&>(found->second)(object);
    }

private:
    std::map<TypeId, std::any> _converters;
};

// Answers with the Java object itself, unconverted, or with null if Android passes none.
inline AwaitedListener<JavaObject> HandlerV2(IAndroidRuntime& android) {
    return AwaitAnswer(android, "com.veltrano.kvarn.sdk.KvarnSDK$CreateHandlerV2", "onCreate",
                       [](const std::vector<JavaValue>& arguments) { return ObjectAt(arguments, 0); });
}

template <class T>
AwaitedListener<T> ResponseHandler(IAndroidRuntime& android, Ref<ResponseConverter> converter) {
    return AwaitAnswer(android, "com.veltrano.kvarn.sdk.KvarnSDK$ResponseHandler", "onResponse",
                       [converter = std::move(converter)](const std::vector<JavaValue>& arguments) {
                           // A missing converter is noticed only when the answer arrives. The
                           // NotSupportedError then fails the task and doesn't reach Android.
                           return converter->template Convert<T>(ObjectAt(arguments, 0));
                       });
}

// Awaits an answer, and tells `listener`, unless it is null, when the browser opens and closes.
template <class T>
AwaitedListener<T> ResponseHandlerEx(IAndroidRuntime& android, Ref<ResponseConverter> converter,
                                     Ref<IKvarnWidgetListener> listener) {
    // Shared with the lambda, because the answer comes after this function has returned.
    const auto source = std::make_shared<CompletionSource<T>>();
    // Implemented directly, because AwaitAnswer reacts to a single method and this interface has
    // three that matter.
    return {android.Implement("com.veltrano.kvarn.sdk.KvarnSDK$ResponseHandlerEx",
                              [source, converter = std::move(converter), listener = std::move(listener)](
                                  std::string_view method, const std::vector<JavaValue>& arguments) {
                                  if (method == "onResponse") {
                                      CompleteWith(*source, [&] {
                                          return converter->template Convert<T>(ObjectAt(arguments, 0));
                                      });
                                  } else if (listener && method == "onBeforeExternalBrowserOpened") {
                                      listener->OnBeforeExternalBrowserOpened(TextAt(arguments, 0));
                                  } else if (listener && method == "onAfterExternalBrowserClosed") {
                                      listener->OnAfterExternalBrowserClosed();
                                  }
                              }),
            source->Task()};
}

}  // namespace Veltrano::Purchases::Kvarn
