// What can be called, as a value that can be compared.
#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <tuple>
#include <typeinfo>

#include "runtime/core/Referable.h"

template <class Operation>
concept MemberOperation = std::is_member_function_pointer_v<Operation>;

template <class Signature>
class Callback;

// None, a function, an object with its operation, or any callable:
//
//     Callback<void(int)>(this, &Shop::OnItemSold)
//     Callback<void()>(this, &Shop::OnTabClicked, 2)      the values behind the operation are handed to it last
//
// Two are equal when they name the same function, or the same operation of the same object with equal values;
// any other callable equals only its copies. Calling none, or one whose object is gone, does nothing and gives
// a neutral value.
template <class R, class... Args>
class Callback<R(Args...)> {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    Callback(R (*function)(Args...)) {
        if (function) _target = std::make_shared<Function>(function);
    }

    template <class T, MemberOperation Operation, class... Bound>
    Callback(T* object, Operation operation, Bound... bound) {
        if (object) _target = std::make_shared<Bind<T, Operation, Bound...>>(object, operation, std::move(bound)...);
    }
    template <class T, MemberOperation Operation, class... Bound>
    Callback(const Ref<T>& object, Operation operation, Bound... bound)
        : Callback(object.Get(), operation, std::move(bound)...) {}

    template <std::invocable<Args...> F>
    Callback(F callable) : _target(std::make_shared<Callable<F>>(std::move(callable))) {}

    R operator()(Args... args) const {
        // The copy keeps the target alive when the call replaces this callback.
        if (const auto target = _target; target && target->IsAlive()) return target->Call(std::forward<Args>(args)...);
        return R();
    }
    explicit operator bool() const { return _target && _target->IsAlive(); }

    bool operator==(const Callback& other) const {
        return _target == other._target || (_target && other._target && _target->Equals(*other._target));
    }

private:
    struct Target {
        virtual ~Target() = default;
        virtual R Call(Args... args) = 0;
        virtual bool IsAlive() const { return true; }
        virtual bool Equals(const Target&) const { return false; }
    };

    struct Function : Target {
        explicit Function(R (*function)(Args...)) : _function(function) {}
        R Call(Args... args) override { return _function(std::forward<Args>(args)...); }
        bool Equals(const Target& other) const override {
            const auto* same = dynamic_cast<const Function*>(&other);
            return same && same->_function == _function;
        }
        R (*_function)(Args...);
    };

    template <class F>
    struct Callable : Target {
        explicit Callable(F&& callable) : _callable(std::move(callable)) {}
        R Call(Args... args) override { return R(std::invoke(_callable, std::forward<Args>(args)...)); }
        F _callable;
    };

    template <class T, class Operation, class... Bound>
    struct Bind : Target {
        Bind(T* object, Operation operation, Bound... bound)
            : _object(object), _operation(operation), _bound(std::move(bound)...) {}
        R Call(Args... args) override {
            return std::apply(
                [&](const Bound&... bound) {
                    return R(std::invoke(_operation, *_object, std::forward<Args>(args)..., bound...));
                },
                _bound);
        }
        bool IsAlive() const override { return bool(_object); }
        bool Equals(const Target& other) const override {
            const auto* same = dynamic_cast<const Bind*>(&other);
            return same && same->_object == _object && same->_operation == _operation && same->_bound == _bound;
        }
        Ref<T> _object;
        Operation _operation;
        std::tuple<Bound...> _bound;
    };

    std::shared_ptr<Target> _target;
};
