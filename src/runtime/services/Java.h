// Calls into the phone's own services. Here a table of classes in memory stands in for them.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

class JavaError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

class JavaObject;
using JavaRef = std::shared_ptr<JavaObject>;
using JavaValue = std::variant<std::monostate, bool, int32_t, int64_t, std::string, std::vector<std::string>,
                               std::vector<int32_t>, std::vector<int64_t>, JavaRef>;
using JavaArguments = std::vector<JavaValue>;
using JavaMethod = std::function<JavaValue(const JavaArguments&)>;

// An object or a class. What it does not know throws JavaError, as does a value of another type.
class JavaObject {
public:
    std::string className;
    std::map<std::string, JavaMethod> methods;
    std::map<std::string, JavaValue> fields;

    template <class T = JavaValue, class... Args>
    T Call(const std::string& method, Args... arguments) {
        const auto found = methods.find(method);
        if (found == methods.end()) throw JavaError(className + " has no method " + method);
        return As<T>(found->second({JavaValue(std::move(arguments))...}), method);
    }
    template <class T>
    T Field(const std::string& name) const {
        const auto found = fields.find(name);
        if (found == fields.end()) throw JavaError(className + " has no field " + name);
        return As<T>(found->second, name);
    }

private:
    template <class T>
    static T As(JavaValue value, const std::string& of) {
        if constexpr (std::is_void_v<T>) return;
        else if constexpr (std::is_same_v<T, JavaValue>) return value;
        else {
            if (T* held = std::get_if<T>(&value)) return std::move(*held);
            throw JavaError(of + " gives another type");
        }
    }
};

// An interface of theirs, implemented here; it runs on the calling thread.
inline JavaRef JavaProxy(const std::string& interfaceName, std::map<std::string, JavaMethod> operations) {
    auto proxy = std::make_shared<JavaObject>();
    proxy->className = interfaceName;
    proxy->methods = std::move(operations);
    return proxy;
}

class Java {
public:
    static JavaRef Class(const std::string& name);  // its static methods and fields
    template <class... Args>
    static JavaRef New(const std::string& className, Args... arguments) {
        return Class(className)->Call<JavaRef>("new", std::move(arguments)...);
    }
    static JavaRef Activity();  // the one that shows the game
    // Of the phone's system: the version of its interface follows the first "-".
    static std::string& SystemDescription();
    static void AttachThread() {}
    static void DetachThread() {}

    // For tests, and for services that come with stand-ins of their own.
    static void AddClass(const JavaRef& description);
    static std::vector<std::string>& VibratorCalls();
};
