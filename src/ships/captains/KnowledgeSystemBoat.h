// What a ship knows of others. An enemy who carries a flag comes first.
#pragma once

#include "ships/captains/KnowledgeSystemVessel.h"

class KnowledgeSystemBoat : public KnowledgeSystemVessel {
public:
    // Ships close before the bow, nearest first; empty when nobody looks there.
    const std::vector<ActorProjectInRange>& _pAllActorsVisibleFromBow() const;
    bool _pHasBowThreat() const { return !_pAllActorsVisibleFromBow().empty(); }

protected:
    bool ValidateKnowledgeProject(Knowledge& knowledge) override;
    void ScoreKnowledge(Knowledge& knowledge) override;

private:
    static constexpr float SCORE_FLAG_CARRIER = 1000;
};
