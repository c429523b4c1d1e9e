#include "engine/core/BooleanStateRequests.h"

#include <algorithm>
#include <limits>

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

BooleanStateRequests::BooleanStateRequests(DSetState setState, DGetState getState, bool defaultState,
                                           int requestIdFields)
    : _defaultState(defaultState),
      _setState(std::move(setState)),
      _getState(std::move(getState)),
      _requestIdFields(requestIdFields) {
    RefreshState();
}

std::string BooleanStateRequests::NameOf(const Source& source) {
    const auto context = source.As<Context>();
    return context ? context->_pName() : ToText(source.Get());
}

void BooleanStateRequests::RequestState(bool wantRequest, const Source& source, int priority, bool wantState) {
    if (wantRequest) AddStateRequest(source, priority, wantState);
    else RemoveStateRequest(source, priority, wantState);
}

std::list<BooleanStateRequests::Request>::iterator BooleanStateRequests::FindRequest(const Source& source, int priority,
                                                                                     bool state) {
    return std::find_if(_requests.begin(), _requests.end(), [&](const Request& request) {
        return (!(_requestIdFields & SOURCE) || request._source == source) &&
               (!(_requestIdFields & PRIORITY) || request._priority == priority) &&
               (!(_requestIdFields & STATE) || request._state == state);
    });
}

void BooleanStateRequests::AddStateRequest(const Source& source, int priority, bool state) {
    if (!source) return Log::Error("[BooleanStateRequests] Can not add request with null source!");
    const Request wanted{source, priority, state};
    const auto found = FindRequest(source, priority, state);
    if (found == _requests.end()) _requests.push_back(wanted);
    else if (*found == wanted) return;
    else *found = wanted;
    RefreshState();
}

void BooleanStateRequests::RemoveStateRequest(const Source& source, int priority, bool state) {
    if (!source) Log::Warning("[BooleanStateRequests] Removing request with null source!");
    const auto found = FindRequest(source, priority, state);
    if (found == _requests.end()) return;
    _requests.erase(found);
    RefreshState();
}

void BooleanStateRequests::SetDefaultState(bool state) {
    _defaultState = state;
    RefreshState();
}

void BooleanStateRequests::ResetState() {
    _requests.clear();
    RefreshState();
}

bool BooleanStateRequests::GetDesiredState(bool isRefreshing) {
    // Those whose source is gone no longer count.
    const bool hasDropped = _requests.remove_if([](const Request& request) { return !request._source; }) > 0;
    int64_t best = std::numeric_limits<int64_t>::min();
    bool state = _defaultState, isInConflict = false;
    for (const Request& request : _requests) {
        if (request._priority > best) {
            best = request._priority;
            state = request._state;
            isInConflict = false;
        } else if (request._priority == best && request._state != state) isInConflict = true;
    }
    if (isInConflict) state = ResolveConflict(int(best));
    if (hasDropped && !isRefreshing) RefreshState();
    return state;
}

void BooleanStateRequests::CheckState(const std::function<void(bool)>& onWrongState, bool isRefreshing) {
    const bool desired = GetDesiredState(isRefreshing);
    if (_getState() != desired) onWrongState(desired);
}

void BooleanStateRequests::RefreshState() {
    CheckState([this](bool desired) { _setState(desired); }, true);
}

void BooleanStateRequests::ForEachStateRequest(const std::function<void(const Source&, int, bool)>& callback) const {
    for (const Request& request : std::list(_requests)) callback(request._source, request._priority, request._state);
}
