// Authored data: described members, read from `assets/data/<path>.json`.
#pragma once

#include "runtime/core/Describe.h"
#include "runtime/core/Resources.h"

// Changes at run time stay until the end and are never written back.
class DataAsset : public Resource {
    DESCRIBED(DataAsset)
public:
    // All members and links are set; before the load returns.
    virtual void OnLoaded() {}

    // One with default values; it lives until Destroy.
    template <class T>
    static T& Make() {
        T& made = Resources::Make<T>();
        made.OnLoaded();
        return made;
    }
};
