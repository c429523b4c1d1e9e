// Not built yet: the remote configuration is never ready, unless a test hands one over.
#pragma once

#include "runtime/core/Event.h"
#include "runtime/core/JsonNode.h"

namespace TovakEngine::BaaS {

class RemoteConfigFacade {
public:
    static inline Event<> OnConfigDataReady;

    static bool _pIsConfigDataReady() { return bool(_configData); }
    // A part of the balancing data; none when it is missing.
    static JsonNode::Ptr GetConfigDataSection(const std::string& sectionID) {
        return _configData ? _configData->Member(sectionID) : nullptr;
    }

    static inline JsonNode::Ptr _configData;
};

}  // namespace TovakEngine::BaaS
