// Where the time comes from: the data asset of that name.
#pragma once

#include "runtime/core/DataAsset.h"

namespace TovakEngine {

class InternetTimeSettings : public DataAsset {
    DESCRIBED(InternetTimeSettings)
public:
    std::string _address;  // a page of any server over HTTPS; none: the device's clock is all there is
};

}  // namespace TovakEngine
