// Hands out 0, 1, 2 ...
#pragma once

namespace TovakEngine {

// Each generator counts for itself; after Reset, earlier numbers come again.
class SimpleIntegerIdGenerator {
public:
    int _pNew() { return _next++; }
    void Reset() { _next = 0; }

private:
    int _next = 0;
};

}  // namespace TovakEngine
