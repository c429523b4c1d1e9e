// Handles that read as none once their target is gone.
#pragma once

#include <atomic>
#include <concepts>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string_view>
#include <type_traits>
#include <utility>

// Base of everything that a Ref can point to. A copy is an object of its own.
class Referable {
public:
    Referable() : _handle(new Handle) {}
    Referable(const Referable&) : Referable() {}
    Referable& operator=(const Referable&) { return *this; }
    virtual ~Referable() { ForgetReferences(nullptr); }

    // What all references to one target share; it outlives the target as long as there are any.
    struct Handle {
        std::atomic<uint32_t> users{1};
        std::atomic<bool> isAlive{true};

        void Acquire() { users.fetch_add(1, std::memory_order_relaxed); }
        void Release() {
            if (users.fetch_sub(1, std::memory_order_acq_rel) == 1) delete this;
        }
    };
    Handle* SharedHandle() const { return _handle; }

    // From now on all references given out so far read none; new ones can be made.
    void RenewReferences() { ForgetReferences(new Handle); }

protected:
    // The target counts as gone, although its memory is freed later.
    void EndReferences() { _handle->isAlive.store(false, std::memory_order_relaxed); }

private:
    void ForgetReferences(Handle* next) {
        EndReferences();
        _handle->Release();
        _handle = next;
    }

    Handle* _handle;
};

// Thrown by using a reference that reads none. It tells the type and the place.
class NoneError : public std::logic_error {
public:
    explicit NoneError(std::string_view function);
};

// A handle to a scene object, component, resource, an interface that a component implements, or any other
// Referable. It can be kept anywhere and for any time. Two are equal when they were made for the same target,
// also after it is gone.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : _target(target), _handle(HandleOf(target)) { Acquire(); }
    Ref(T& target) : Ref(&target) {}
    Ref(const Ref& other) : _target(other._target), _handle(other._handle) { Acquire(); }
    Ref(Ref&& other) noexcept
        : _target(std::exchange(other._target, nullptr)), _handle(std::exchange(other._handle, nullptr)) {}
    template <std::derived_from<T> Derived>
    Ref(const Ref<Derived>& other) : _target(other.Get()), _handle(other.SharedHandle()) {
        Acquire();
    }
    ~Ref() {
        if (_handle) _handle->Release();
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(_target, other._target);
        std::swap(_handle, other._handle);
        return *this;
    }

    // For use within this call only.
    T* Get() const { return _handle && _handle->isAlive.load(std::memory_order_relaxed) ? _target : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    T& operator*() const {
        if (T* target = Get()) return *target;
        throw NoneError(__PRETTY_FUNCTION__);
    }
    T* operator->() const { return &**this; }

    // The same target as another of its classes or interfaces, or none.
    template <class Other>
    Ref<Other> As() const {
        return Ref<Other>(dynamic_cast<Other*>(Get()));
    }

    template <class Other>
    bool operator==(const Ref<Other>& other) const {
        return _handle == other.SharedHandle();
    }
    bool operator==(const T* target) const { return target ? _handle == HandleOf(target) : !*this; }
    bool operator==(std::nullptr_t) const { return !*this; }

    Referable::Handle* SharedHandle() const { return _handle; }

private:
    static Referable::Handle* HandleOf(const T* target) {
        if (!target) return nullptr;
        if constexpr (std::is_base_of_v<Referable, T>) return target->SharedHandle();
        else {
            const auto* referable = dynamic_cast<const Referable*>(target);
            return referable ? referable->SharedHandle() : nullptr;
        }
    }
    void Acquire() {
        if (_handle) _handle->Acquire();
    }

    T* _target = nullptr;
    Referable::Handle* _handle = nullptr;
};

// All references to the target given out so far read none; the answer is the first new one. For pooled things.
template <class T>
Ref<T> Renew(T& target) {
    target.RenewReferences();
    return Ref<T>(target);
}

template <class T>
struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& ref) const { return std::hash<const void*>()(ref.SharedHandle()); }
};
