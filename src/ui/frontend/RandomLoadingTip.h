// A piece of advice, another one each time.
#pragma once

#include "runtime/interface/Label.h"

class RandomLoadingTip : public Component {
    DESCRIBED(RandomLoadingTip)
public:
    void OnCreation() override;
    void OnActivation() override;

private:
    Ref<Label> _txtTip;  // of the own object
};
