// Classes made by name: brains, knowledge, move systems.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

// One map exists for each signature, so the same name can stand for different classes under
// different bases.
template <class Signature>
class Factories;

template <class Base, class... Args>
class Factories<Base(Args...)> {
public:
    using Function = std::function<std::unique_ptr<Base>(Args...)>;

    // A name that is added again gets the new function in place of the old one.
    static void Add(const std::string& name, Function function) { All()[name] = std::move(function); }
    template <class T>
    static void Add(const std::string& name) {
        Add(name, [](Args... args) { return std::make_unique<T>(args...); });
    }
    // None for an unknown name.
    static std::unique_ptr<Base> Make(const std::string& name, Args... args) {
        const auto found = All().find(name);
        return found == All().end() ? nullptr : found->second(args...);
    }

private:
    // Created at the first call, so Add also works from initializers of static objects, whatever
    // order they run in.
    static std::map<std::string, Function>& All() {
        static std::map<std::string, Function> all;
        return all;
    }
};
