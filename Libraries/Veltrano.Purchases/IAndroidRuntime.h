#pragma once

namespace Veltrano::Purchases {

using namespace Base;

class IJavaObject;
using JavaObject = Ref<IJavaObject>;

// A value that is exchanged with Android. An empty one also stands for null.
using JavaValue = std::variant<std::monostate, bool, std::int32_t, std::int64_t, double, std::string, JavaObject,
                               std::vector<JavaObject>, std::vector<std::string>>;

// A Java object or class. Releasing the last Ref also releases the reference on Android's side.
class IJavaObject {
public:
    virtual ~IJavaObject() = default;

    // Calls a method; on a class, a static one. Exceptions of the method are thrown here. Empty if the method returns
    // null.
    template <class TResult>
    std::optional<TResult> TryCall(std::string_view method, std::vector<JavaValue> arguments = {}) {
        auto result = Invoke(method, std::move(arguments), JavaValue(TResult()).index());
        auto* value = std::get_if<TResult>(&result);
        return value ? std::optional(std::move(*value)) : std::nullopt;
    }
    // Calls a method, and turns null into an empty TResult.
    template <class TResult>
    TResult Call(std::string_view method, std::vector<JavaValue> arguments = {}) {
        return TryCall<TResult>(method, std::move(arguments)).value_or(TResult());
    }
    void Call(std::string_view method, std::vector<JavaValue> arguments = {}) {
        Invoke(method, std::move(arguments), 0);
    }

    // `resultType` is the index of the expected type in JavaValue.
    virtual JavaValue Invoke(std::string_view method, std::vector<JavaValue> arguments, std::size_t resultType) = 0;
};

// The functions of Android that the code for the stores needs. It exists only on a phone.
class IAndroidRuntime {
public:
    // Receives the calls that Android makes to a listener, on the calling thread.
    using Listener = std::function<void(std::string_view method, const std::vector<JavaValue>& arguments)>;

    virtual ~IAndroidRuntime() = default;

    // Finds a class by its full name. The name of an inner class follows a "$".
    virtual JavaObject FindClass(const std::string& name) = 0;
    virtual JavaObject New(const std::string& className) = 0;
    virtual JavaObject Implement(const std::string& interfaceName, Listener listener) = 0;
    // The activity that the player sees.
    virtual JavaObject CurrentActivity() = 0;

    // A thread has to call this before it uses anything else here.
    virtual void AttachThread() = 0;
    virtual void DetachThread() = 0;
};

// Lets the calling thread talk to Android as long as this object lives. The main thread stays attached.
class AttachedThread {
public:
    explicit AttachedThread(IAndroidRuntime& android) : _android(android) { _android.AttachThread(); }
    AttachedThread(const AttachedThread&) = delete;
    ~AttachedThread() {
        if (!MainQueue::IsMainThread()) {
            _android.DetachThread();
        }
    }

private:
    IAndroidRuntime& _android;
};

// A listener and the task that awaits its first answer. Later answers are ignored.
template <class TResult>
struct AwaitedListener {
    JavaObject Object;
    Task<TResult> Answer;
};

// Completes the source with the result of `convert`, or with its error. So Android never gets the exception, and nobody
// waits for ever.
template <class TResult, class TConvert>
void CompleteWith(CompletionSource<TResult>& source, TConvert&& convert) {
    std::optional<TResult> result;
    try {
        result = convert();
    } catch (...) {
        source.TryFail(std::current_exception());
        return;
    }
    source.TryComplete(std::move(*result));
}

// When Android calls `method`, `convert` turns its arguments into the result.
template <class TConvert, class TResult = std::invoke_result_t<TConvert&, const std::vector<JavaValue>&>>
AwaitedListener<TResult> AwaitAnswer(IAndroidRuntime& android, const std::string& interfaceName, std::string method,
                                     TConvert convert) {
    const auto source = std::make_shared<CompletionSource<TResult>>();
    return {android.Implement(interfaceName,
                              [source, method = std::move(method), convert = std::move(convert)](
                                  std::string_view called, const std::vector<JavaValue>& arguments) {
                                  if (called == method) {
                                      CompleteWith(*source, [&] { return convert(arguments); });
                                  }
                              }),
            source->Task()};
}

// An object among a call's arguments; null if it is missing.
inline JavaObject ObjectAt(const std::vector<JavaValue>& arguments, std::size_t index) {
    const auto* object = index < arguments.size() ? std::get_if<JavaObject>(&arguments[index]) : nullptr;
    return object ? *object : nullptr;
}

// A text among a call's arguments; empty if it is missing.
inline std::string TextAt(const std::vector<JavaValue>& arguments, std::size_t index) {
    const auto* text = index < arguments.size() ? std::get_if<std::string>(&arguments[index]) : nullptr;
    return text ? *text : "";
}

// The elements of a Java list, without nulls.
inline std::vector<JavaObject> ElementsOf(const JavaObject& list) {
    auto elements = list ? list->Call<std::vector<JavaObject>>("toArray") : std::vector<JavaObject>();
    std::erase(elements, nullptr);
    return elements;
}

}  // namespace Veltrano::Purchases
