// Events whose handlers can also be authored.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/Describe.h"
#include "runtime/core/Event.h"

// { "on": "#menu", "call": "OnPresetButtonClicked", "with": 2 }
struct AuthoredHandler {
    Ref<Component> on;              // whose operation is called
    const Type* onClass = nullptr;  // or: that of the first such component on the own object or the nearest above
    std::string call;
    Value with;                       // none: what the event brings
    const Type* withClass = nullptr;  // or: the first such component on the own object or the nearest above
};

class AuthoredHandlers {
public:
    bool AreEmpty() const { return _handlers.empty(); }
    void Call(std::span<const Value> eventValues) const;

    // How authored handlers are copied and stand in files.
    static void Describe(Type::Operations& operations);

private:
    bool Read(const JsonNode& node, ReadContext& context);
    bool ReadHandler(const JsonNode& node, ReadContext& context, AuthoredHandler& handler);
    void Write(JsonWriter& writer, WriteContext& context) const;
    void MoveReferences(const Counterparts& counterparts);

    Ref<Component> _owner;
    std::vector<AuthoredHandler> _handlers;
};

// Authored handlers run first; they get the event's value, if they take it, when none was authored. Clones copy the
// authored ones only.
template <class... Args>
class Bindings : public AuthoredHandlers, public Event<Args...> {
public:
    bool IsEmpty() const { return AreEmpty() && Event<Args...>::IsEmpty(); }

    void operator()(Args... args) const {
        if (!AreEmpty()) {
            if constexpr ((Described<std::remove_cvref_t<Args>> && ...)) {
                const std::array<Value, sizeof...(Args)> values{Value(args)...};
                Call(values);
            } else Call({});
        }
        Event<Args...>::operator()(static_cast<Args>(args)...);
    }

    friend const Type& DescribedTypeOf(TypeTag<Bindings>) {
        static const Type& type = []() -> const Type& {
            TypeBuilder<Bindings> builder;
            Describe(builder.Values());
            return builder.Build();
        }();
        return type;
    }
};
