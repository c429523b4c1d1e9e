// On the way to the crew: somebody who is aboard, but has never sailed along.
#pragma once

#include <set>

#include "runtime/interface/Image.h"
#include "ui/frontend/UIPortraits.h"

// A ship, too. The rarest one looks out until the player has gone there.
class NewCard : public Component {
    DESCRIBED(NewCard)
public:
    void Show();
    void Forget();
    const Ref<LoadoutObject>& _pShown() const { return _shown; }  // none when nobody looks out

private:
    static std::vector<Ref<LoadoutObject>> Find();

    // Authored.
    Ref<UIPortraits> _portraits;
    Ref<Image> _imgFrame;

    Ref<LoadoutObject> _shown;
    static inline std::set<std::string> _seen;  // since the game began
};
