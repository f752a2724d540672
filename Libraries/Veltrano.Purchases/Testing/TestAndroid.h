/*
 * Stands in for the Java side in tests, so that code using IAndroidRuntime runs without a device.
 * Code under test finds a class, gets a builder from it, tells it values and calls build, which
 * returns the TestJavaObject that wrote those values down. Text() then gives them as one string to
 * compare. In the other direction, Implement stores a listener and Notify calls it with arguments
 * that the test chose.
 */
#pragma once

#include "Libraries/Veltrano.Purchases/IAndroidRuntime.h"

namespace Veltrano::Purchases {

// A Java object whose methods answer as the test says, or return null. It records what it is told.
struct TestJavaObject final : IJavaObject {
    using Answers = std::map<std::string, JavaValue, std::less<>>;

    explicit TestJavaObject(Answers answers = {}, std::string name = "")
        : Known(std::move(answers)), Name(std::move(name)) {
        Live++;
    }
    ~TestJavaObject() override { Live--; }

    // Getters, and known methods without arguments, are answered and leave no record. Other calls
    // are recorded with their arguments, so "setType" with "inapp" and 2 is kept as "setType
    // 'inapp' 2", and then answered if the test gave an answer.
    JavaValue Invoke(std::string_view method, std::vector<JavaValue> arguments, std::size_t) override {
        if (method == Broken) {
            throw InvalidOperationError("Android throws.");
        }
        const auto answer = Known.find(method);
        if (method.starts_with("get") || (answer != Known.end() && arguments.empty())) {
            return answer == Known.end() ? JavaValue() : answer->second;
        }
        std::string text(method);
        for (const auto& argument : arguments) {
            text += " " + TextOf(argument);
        }
        Called.push_back(std::move(text));
        return answer == Known.end() ? JavaValue() : answer->second;
    }
    static std::string TextOf(const JavaValue& value) {
        if (const auto* object = std::get_if<JavaObject>(&value)) {
            // A null object and one of another class, such as a Builder, both fail the cast and
            // read as "null".
            const auto* own = dynamic_cast<const TestJavaObject*>(object->get());
            return own ? own->Text() : "null";
        }
        const auto* text = std::get_if<std::string>(&value);
        const auto* number = std::get_if<std::int32_t>(&value);
        return text ? "'" + *text + "'" : number ? std::to_string(*number) : "?";
    }
    // The object's name, with the values that were set in brackets.
    std::string Text() const {
        std::string text = Name + "(";
        for (const auto& call : Called) {
            text += (text.back() == '(' ? "" : ", ") + call;
        }
        return text + ")";
    }

    Answers Known;
    const std::string Name;
    std::vector<std::string> Called;
    // The name of the method that throws.
    std::string Broken;
    // One count for the whole program, so a test for leaks has to compare it with an earlier
    // value.
    static inline int Live = 0;
};

inline JavaObject MakeJavaObject(TestJavaObject::Answers answers = {}, std::string name = "") {
    return std::make_shared<TestJavaObject>(std::move(answers), std::move(name));
}
inline JavaObject MakeJavaList(std::vector<JavaObject> elements) {
    return MakeJavaObject({{"toArray", std::move(elements)}});
}

// Android without a phone. Its classes give builders, which return an object that knows what they were told.
struct TestAndroid final : Object, IAndroidRuntime {
    struct Builder final : IJavaObject {
        explicit Builder(JavaObject built) : Built(std::move(built)) {}
        JavaValue Invoke(std::string_view method, std::vector<JavaValue> arguments, std::size_t resultType) override {
            // Setters reach Built itself, and their result is its answer, null by default, and not
            // the builder. Callers have to keep the builder and not chain on the result.
            return method == "build" ? JavaValue(Built) : Built->Invoke(method, std::move(arguments), resultType);
        }
        const JavaObject Built;
    };
    struct Class final : IJavaObject {
        Class(std::string name, JavaObject built) : Name(std::move(name)), Built(std::move(built)) {}
        JavaValue Invoke(std::string_view, std::vector<JavaValue>, std::size_t) override {
            // Each call, whatever its name, gives a new builder. A preset object is shared by all
            // of these, so its record grows with each use.
            return JavaObject(std::make_shared<Builder>(Built ? Built : MakeJavaObject({}, Name)));
        }
        const std::string Name;
        const JavaObject Built;
    };
    struct Implementation final : IJavaObject {
        JavaValue Invoke(std::string_view, std::vector<JavaValue>, std::size_t) override { return {}; }
    };

    JavaObject FindClass(const std::string& name) override {
        // The key is the part after the last dot or dollar sign, so "a.Outer$Inner" is looked up
        // as "Inner". Without a preset object the lookup gives null, and Class makes an object
        // itself.
        const auto inner = name.substr(name.find_last_of(".$") + 1);
        return std::make_shared<Class>(inner, Objects[inner]);
    }
    JavaObject New(const std::string& className) override {
        return MakeJavaObject({}, className.substr(className.rfind('.') + 1));
    }
    JavaObject Implement(const std::string& interfaceName, Listener listener) override {
        Listeners[interfaceName.substr(interfaceName.rfind('.') + 1)] = std::move(listener);
        return std::make_shared<Implementation>();
    }
    JavaObject CurrentActivity() override { return Activity; }
    void AttachThread() override { Attached++; }
    void DetachThread() override { Attached--; }

    // Calls the newest listener of that interface, as the phone does.
    void Notify(const std::string& interfaceName, std::string_view method, std::vector<JavaValue> arguments) {
        // The key is the short name, such as "OnPaymentListener"; at() throws std::out_of_range if
        // no such listener was made.
        Listeners.at(interfaceName)(method, arguments);
    }

    // The objects that the classes build, by class.
    std::map<std::string, JavaObject> Objects;
    std::map<std::string, Listener> Listeners;
    const JavaObject Activity = MakeJavaObject({}, "activity");
    int Attached = 0;
};

}  // namespace Veltrano::Purchases
