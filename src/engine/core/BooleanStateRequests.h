// One on/off state, decided from the requests of many sources.
#pragma once

#include <functional>
#include <list>
#include <string>

#include "runtime/core/Callback.h"

// The highest priority wins; disagreement there is settled by ResolveConflict. Without requests the default holds.
class BooleanStateRequests : public Referable {
public:
    using DSetState = Callback<void(bool)>;
    using DGetState = Callback<bool()>;
    using Source = Ref<Referable>;

    // Which fields tell one request from another; together as flags.
    enum ERequestField { NULL_ = 0, SOURCE = 1, PRIORITY = 2, STATE = 4, DEFAULT_ID_FIELDS = SOURCE };
    static constexpr int DEFAULT_PRIORITY = 0;

    // A source for those who have no object of their own.
    class Context : public Referable {
    public:
        explicit Context(std::string name = "Anon") : _name(std::move(name)) {}
        const std::string& _pName() const { return _name; }

    private:
        std::string _name;
    };

    // What to call a source in messages and on debug pages.
    static std::string NameOf(const Source& source);

    // Brings the owner's state to the default at once.
    BooleanStateRequests(DSetState setState, DGetState getState, bool defaultState = false,
                         int requestIdFields = DEFAULT_ID_FIELDS);

    void RequestState(bool wantRequest, const Source& source, int priority = DEFAULT_PRIORITY, bool wantState = true);
    void AddStateRequest(const Source& source, int priority = DEFAULT_PRIORITY, bool state = true);
    void RemoveStateRequest(const Source& source, int priority = DEFAULT_PRIORITY, bool state = true);
    void SetDefaultState(bool state);
    void ResetState();
    void Clear() { ResetState(); }
    void RefreshState();
    bool GetDesiredState(bool isRefreshing = false);
    void CheckState(const std::function<void(bool desired)>& onWrongState, bool isRefreshing = false);
    // The callback may remove the request it is given.
    void ForEachStateRequest(const std::function<void(const Source&, int priority, bool state)>& callback) const;

protected:
    virtual bool ResolveConflict(int /*priority*/) { return _defaultState; }

    bool _defaultState;

private:
    struct Request {
        Source _source;
        int _priority;
        bool _state;

        bool operator==(const Request&) const = default;
    };
    std::list<Request>::iterator FindRequest(const Source& source, int priority, bool state);

    DSetState _setState;
    DGetState _getState;
    int _requestIdFields;
    std::list<Request> _requests;  // in the order they were first added
};
