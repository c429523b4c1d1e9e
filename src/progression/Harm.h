// How the captain of a ship is told what has hurt it.
#pragma once

#include "progression/eHarm.h"
#include "runtime/core/DataAsset.h"

class Sprite;

struct Harm {
    DESCRIBED(Harm)

    eHarm _type = eHarm::NONE;
    std::string _nameLocKey;           // none: its picture is enough
    Ref<Sprite> _icon;                 // none for guns, which every ship has
    std::string _sunkLocKey;           // of what no captain has done; {0} is who went down
    std::vector<std::string> _advice;  // keys: how to get off better next time; {0} is its name

    std::string _pNameLocalised() const;
    bool _pIsOfSea() const { return _type >= eHarm::STORM; }  // no captain has done it
};

class HarmCatalogue : public DataAsset {
    DESCRIBED(HarmCatalogue)
public:
    static const Harm& Of(eHarm type);  // an empty one when there is none

private:
    std::vector<Harm> _harms;
};
