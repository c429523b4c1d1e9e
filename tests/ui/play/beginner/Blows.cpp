/*
 * Finds the second in which the player's hull shrank most, and what struck him then. OnDamage
 * stores each blow as it lands; Look samples the hull once a frame, compares it with the samples
 * of the last second and, at a new record, keeps a copy of the blows at hand. Tell adds these up
 * by harm and ship.
 */
#include "ui/play/beginner/Blows.h"

#include <map>

#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

Blows::Blows() : _begin(Time::Now()) { ActorLogicBase::_OnActorDamageAny.Add(this, &Blows::OnDamage); }
Blows::~Blows() { ActorLogicBase::_OnActorDamageAny.Remove(this, &Blows::OnDamage); }

void Blows::Look() {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    if (!own) return;
    const double now = Time::Now();
    // A dead ship counts as having nothing left, so the blow that sinks him is part of the loss.
    const float health = own->_pIsAlive() ? own->_pHealthNormalised() : 0;
    std::erase_if(_lately, [&](const auto& then) { return then.first < now - 1; });
    // The same limit as for the samples, so that the copied blows belong to the second that was
    // measured.
    std::erase_if(_blows, [&](const Blow& blow) { return blow.time < now - 1; });
    // With samples of 0.9 and 0.7 and 0.4 left now, the losses are 0.5 and 0.3, and 0.5 is kept.
    // Repairs give negative losses and never set a record.
    for (const auto& [time, before] : _lately)
        if (before - health > _worst) _worst = before - health, _worstBlows = _blows, _worstAt = now - _begin;
    _lately.emplace_back(now, health);
}

std::string Blows::Tell() const {
    std::map<std::pair<eHarm, int>, Blow> all;
    for (const Blow& blow : _worstBlows) {
        // Blows of the same harm from the same ship become one entry, which keeps the distance of
        // the first.
        Blow& sum = all.try_emplace({blow.harm, blow.by}, Blow{blow.harm, blow.by, blow.away, 0, 0}).first->second;
        sum.share += blow.share;
    }
    std::string text;
    for (const auto& [key, blow] : all)
        text += Format("{0}{1:0} % by {2} of {3} from {4:0} m", text.empty() ? "" : ", ", blow.share * 100,
                       ToText(blow.harm), blow.by, blow.away);
    return text + Format(" at {0:0} s", _worstAt);
}

void Blows::OnDamage(float amount, int actor, int damager) {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    if (!own || own->_pIsDead() || actor != own->_pIdActor() || amount <= 0) return;
    const ActorLogicBoat* const by = ActorDataBoat::FindActorLogicBoat(damager);
    // Damage by something that isn't a boat is noted at 0 m.
    _blows.push_back({own->_pWounds()._pLast(), damager, by ? Distance(by->_pPosition(), own->_pPosition()) : 0,
                      amount / own->_pHealthMax(), Time::Now()});
}
