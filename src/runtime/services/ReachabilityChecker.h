// Whether the internet can be reached.
#pragma once

#include <memory>

#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Event.h"
#include "runtime/http/Http.h"

// Without an address everything counts as reached: play on one machine needs no more. Checks again every 30 s, after a bad
// answer every 5 s; a verified line is given up after two failures in a row.
class ReachabilityChecker : public Component {
    DESCRIBED(ReachabilityChecker)
public:
    enum class State { OFFLINE = 0, PENDING = 1, ERROR_ = 2, MISMATCH = 3, VERIFIED = 4 };

    static ReachabilityChecker* Instance();
    State Status() const { return _status; }
    void SetStatus(State status);  // PENDING begins a check; its verdict comes in a later frame
    Event<State> OnStatusChanged;

    void OnCreation() override;
    void EachFrame() override;
    void OnDestruction() override;

private:
    void Begin();
    void Judge(State verdict);

    std::string _address, _expectedAnswer;  // authored
    State _status = State::PENDING;
    std::unique_ptr<HttpRequest> _request;
    float _pause = 0;  // until the next check
    int _failures = 0;
};
DESCRIBE_ENUM(ReachabilityChecker::State, OFFLINE, PENDING, ERROR_, MISMATCH, VERIFIED)
