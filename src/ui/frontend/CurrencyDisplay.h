// The player's gold and gems, wherever they are to be seen.
#pragma once

#include "runtime/interface/Label.h"

class CurrencyDisplay : public Component {
    DESCRIBED(CurrencyDisplay)
public:
    void OnActivation() override;
    void OnDeactivation() override;

private:
    void ShowSoft(double amount);
    void ShowHard(double amount);

    Ref<Label> _txtCurrencySoft, _txtCurrencyHard;  // authored, each may be missing
};
