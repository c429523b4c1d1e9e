/*
 * Watches the player's screen during a match and counts how often something hides a ship or makes
 * it hard to tell whose sign is whose. Look runs in steps of STEP seconds: first come the checks
 * that also count in peace, then, while a recent hit is remembered, those for fights. OnDamage
 * feeds that memory with the time of each opponent's last hit. The helpers above turn ships,
 * labels and buttons into shapes on the screen or on the water, and Tell sets the counts in
 * relation to the looks they were taken from.
 */
#include "ui/play/TestSight.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenHelper.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Image.h"
#include "runtime/picture/Screen.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/SeaMatch.h"
#include "ui/hud/HUDEntrantMarker.h"
#include "ui/hud/HUDGivesWay.h"
#include "ui/hud/ScreenHUD.h"

namespace {

constexpr float REACH = 28;       // metres that a ball flies
constexpr float BARELY = 0.3f;    // what is fainter hides nothing
constexpr float FAINTLY = 0.15f;  // and what is that faint can't be read
constexpr float RESTLESS = 0.1f;  // of its size a second
constexpr const char* MAP = "Waters";
constexpr const char* BUTTONS[] = {"Fire", "Lower", "Upper", "Passive", "SteeringPad", MAP};

float Opacity(const Graphic& element) {
    // The element's own alpha is multiplied by that of each CanvasGroup from itself up to the
    // root, so a faded parent counts too: 0.8 under a group at 0.5 gives 0.4, still above BARELY.
    float alpha = element.GetColour().a;
    for (const Transform* at = &element.transform(); at; at = at->Parent())
        if (const CanvasGroup* const group = at->Object().Get<CanvasGroup>()) alpha *= group->Alpha();
    return alpha;
}

// Where the letters stand, not their whole place.
Rect Ink(const Label& label) {
    const RectangleTransform* const place = label.Rectangle();
    const Rect all = Extensions::GetScreenSpaceRect(*place), own = place->GetRect();
    if (own.width <= 0 || own.height <= 0) return {};
    // Pixels for each unit of the label, since TextSize is in its own units.
    const float scale = all.width / own.width;
    const Vec2 size = label.TextSize() * scale;
    // Alignment counts row by row: 4 gives column 1 and row 1, so half the spare room is left on
    // either side. Screen y grows upwards, therefore the upper row 0 gets the whole spare height
    // below it.
    const int column = int(label.Alignment()) % 3, row = int(label.Alignment()) / 3;  // from the upper left
    return {all.x + (all.width - size.x) * float(column) / 2, all.y + (all.height - size.y) * float(2 - row) / 2,
            size.x, size.y};
}

// A button that has turned pale hides nothing, nor one whose plate has turned to glass.
bool IsSeen(const RectangleTransform& button) {
    constexpr float Glass = 0.5f;
    const auto plates = button.Object().GetAllBelow<HUDGivesWay>();
    // Where there are plates, they alone decide, and one above Glass is enough. Each plate needs a
    // CanvasGroup on its own object, for it is used without a check.
    if (!plates.empty())
        return std::ranges::any_of(
            plates, [](const HUDGivesWay* plate) { return plate->Object().Get<CanvasGroup>()->Alpha() > Glass; });
    return std::ranges::any_of(button.Object().GetAllBelow<Graphic>(),
                               [](const Graphic* part) { return Opacity(*part) > BARELY; });
}

// The hull on the screen, without sails.
Rect Hull(const Camera& camera, const ActorLogicBoat& ship) {
    const Vec3 middle = camera.WorldToScreen(ship._pPosition() + Vec3{0, 0.8f, 0});
    // Pixels for a metre at the ship's depth, where the picture is 2 * z * tan(half the angle)
    // metres high. With 1080 pixels, 60 degrees and z = 20 that is 23.1 metres, so 46.8 pixels a
    // metre and a square of about 122 pixels. The depth must not be zero.
    const float metre =
        float(Screen::Height()) / (2 * middle.z * std::tan(camera.FieldOfView() / 2 * DegreesToRadians));
    const float half = 1.3f * metre;
    return {middle.x - half, middle.y - half, 2 * half, 2 * half};
}

// Buttons are round. Half a ship is enough to know it by.
bool Covers(const RectangleTransform& button, const Rect& hull) {
    constexpr int steps = 6;
    const Rect place = Extensions::GetScreenSpaceRect(button);
    int hidden = 0;
    // Tests the middles of 6 by 6 cells against a circle as wide as the button; 18 of the 36
    // points inside are enough.
    for (int i = 0; i < steps * steps; ++i) {
        const Vec2 point{hull.x + hull.width * (float(i % steps) + 0.5f) / steps,
                         hull.y + hull.height * (float(i / steps) + 0.5f) / steps};
        hidden += (point - place.Centre()).Length() < place.width / 2;
    }
    return 2 * hidden >= steps * steps;
}

// Takes the place of the visible model where there is one, because the questions here are about
// the picture. The height is dropped, as LiesOn and ShareOn add their own heights above the water.
HullShape AsDrawn(const ActorLogicBoat& ship) {
    HullShape hull = ship._pActorVisBoat()->Shape();
    if (const Transform* const model = ship._pActorVisBoat()->_pHull()) hull.place = model->Position();
    hull.place.y = 0;
    return hull;
}

// Hull, masts and sails.
bool LiesOn(Vec2 onScreen, const Camera& camera, const ActorLogicBoat& ship, float gap = 0) {
    // The ray through the point is cut with four level planes, from hull to sails. Each cut is
    // dropped onto the water and measured from the ship's middle line, which ends half a width
    // before bow and stern. With bow 2, stern -2 and halfWidth 0.5 the line runs from -1.5 to 1.5,
    // so the outline is rounded at both ends.
    const HullShape hull = AsDrawn(ship);
    const Ray ray = camera.ScreenRay(onScreen);
    return std::ranges::any_of(std::array{0.3f, 1.f, 1.7f, 2.4f}, [&](float height) {
        const Vec3 there = ray.origin + ray.direction * ((height - ray.origin.y) / ray.direction.y);
        const Vec3 way = Vec3{there.x, 0, there.z} - hull.place;
        const float along = Clamp(Dot(way, hull.forward), hull.stern + hull.halfWidth, hull.bow - hull.halfWidth);
        return (way - hull.forward * along).Length() < hull.halfWidth + gap;
    });
}

// Which share of so many points across a bar lies on a ship.
float ShareOn(const ActorLogicBoat& ship, const Rect& bar, const Camera& camera) {
    constexpr int Steps = 12;
    int on = 0;
    // The points lie in the middles of twelve equal pieces, at half the bar's height. Two of them
    // on a ship give 0.17, which passes the limit of 0.15 in LookAtCompany; one gives 0.08 and
    // doesn't.
    for (int i = 0; i < Steps; ++i)
        on += LiesOn({bar.x + bar.width * (float(i) + 0.5f) / Steps, bar.Centre().y}, camera, ship);
    return float(on) / Steps;
}

// Which share of a ship's middle line and masts lies on the other one, or that one's on it.
float ShareOn(const ActorLogicBoat& ship, const ActorLogicBoat& other, const Camera& camera) {
    constexpr float Gap = 0.4f;  // metres: so little water isn't seen
    // The fifteen points come from the other ship and are tested against the first, so the result
    // depends on the order of the two; LookAtCompany asks both ways and takes the larger.
    const HullShape hull = AsDrawn(other);
    int on = 0, all = 0;
    for (const float along : {0.9f, 0.5f, 0.f, -0.5f, -0.9f})
        for (const float height : {0.3f, 1.2f, 2.1f}) {
            // The stern is negative, hence the minus: with stern -2, along -0.5 gives -1, halfway
            // to the stern.
            const Vec3 place = hull.place + hull.forward * (along * (along > 0 ? hull.bow : -hull.stern));
            const Vec3 seen = camera.WorldToScreen(place + Vec3{0, height, 0});
            on += LiesOn({seen.x, seen.y}, camera, ship, Gap), ++all;
        }
    return float(on) / float(all);
}

// What a ship's marker draws in the picture.
struct Sign {
    const HUDEntrantMarker* marker;
    Rect place;
    bool isBar;
};

// Also what is rather pale.
std::vector<Sign> FindSigns(const std::vector<HUDEntrantMarker*>& markers) {
    std::vector<Sign> signs;
    const Rect screen{0, 0, float(Screen::Width()), float(Screen::Height())};
    for (const HUDEntrantMarker* marker : markers) {
        if (!marker->_pTarget() || marker->transform().LocalScale().x <= 0) continue;
        const auto add = [&](const char* path, bool isBar) {
            const Transform* const part = marker->transform().FindChild(path);
            // A part that is missing, switched off or without a Graphic is passed over, so a
            // marker may yield fewer signs than it has paths.
            const auto* const drawn = part && part->Object().IsActive() ? part->Object().Get<Graphic>() : nullptr;
            if (!drawn || Opacity(*drawn) < FAINTLY) return;
            const Label* const text = dynamic_cast<const Label*>(drawn);
            const Rect place = text ? Ink(*text) : Extensions::GetScreenSpaceRect(*drawn->Rectangle());
            if (place.Meets(screen)) signs.push_back({marker, place, isBar});
        };
        add(marker->_pTarget()->_pIsPlayer() ? "Own" : "Health", true);
        for (const char* const label : {"Name", "Plight/Plate", "Trick"}) add(label, false);
    }
    return signs;
}

// By more than a line's width.
bool Cover(const Rect& a, const Rect& b) {
    constexpr float Line = 2;
    // The overlap must exceed the line both across and upwards. Rectangles that merely touch give
    // 0, and those apart give a negative number.
    return std::min(a.x + a.width, b.x + b.width) - std::max(a.x, b.x) > Line &&
           std::min(a.y + a.height, b.y + b.height) - std::max(a.y, b.y) > Line;
}

}  // namespace

Sight::Sight() { ActorLogicBase::_OnActorDamageAny.Add(this, &Sight::OnDamage); }
// The event holds a handler bound to this object, so it has to go before the object does.
Sight::~Sight() { ActorLogicBase::_OnActorDamageAny.Remove(this, &Sight::OnDamage); }

void Sight::OnDamage(float, int actor, int damager) {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    // Each new hit overwrites the time, so the REMEMBERED seconds start again. Damage the player
    // does to himself starts no fight.
    if (own && own->_pIdActor() == actor && damager != actor) _hits[damager] = Time::Now();
}

void Sight::Look() {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!ControllerNetworkGame::_pGamePlayActive() || !own || !own->_pIsAlive() || !camera) {
        // Zero means that there is no earlier distance: the first look after a pause can't be
        // taken for a sudden change of size.
        _distance = 0;
        return _hits.clear();
    }
    if (Time::Now() < _next) return;
    _next = Time::Now() + STEP;
    LookAtSize(*camera, *own);
    LookUnderButtons(*camera, *own);
    LookAtCompany(*camera, *own);
    LookAtSigns();
    std::erase_if(_hits, [](const auto& hit) { return Time::Now() - hit.second > REMEMBERED; });
    // Forgetting the places keeps the first look of the next fight from counting a jump against a
    // place from the last one.
    if (_hits.empty() || SeaMatch::_pTreasureIslandRising()) return _places.clear();  // then all lay down their arms
    ++_looks;
    LookForTexts(*camera, *own);
    LookForAttackers(*camera, *own);
    LookAtBars(*own);
}

// Whether they stay on one side of their ships, and off others.
void Sight::LookAtBars(const ActorLogicBoat& own) {
    constexpr float Jump = 30;  // units of the canvas, from one look to the next
    const auto markers = ScreenHUD::_pInstance()->Object().GetAllBelow<HUDEntrantMarker>();
    for (const HUDEntrantMarker* marker : markers) {
        const ActorVisualBoat* const ship = marker->_pTarget();
        if (!ship || marker->_pTargetAlpha() == 0 || Distance(ship->_pPosition(), own._pPosition()) > REACH) continue;
        // A new ship is entered with its present side, so the exchange finds no change the first
        // time. The same holds for its place below.
        const auto [before, isNew] = _areBelow.try_emplace(marker->_pActorId(), marker->_pIsBelow());
        (ship->_pIsPlayer() ? _ownBarMoves : _barMoves) +=
            std::exchange(before->second, marker->_pIsBelow()) != marker->_pIsBelow();
        ++_bars;
        const RectangleTransform& bar = *marker->transform().FindChild("Health")->Object().Get<RectangleTransform>();
        const Transform& ui = *marker->transform().Parent();
        const Vec2 middle = ScreenHelper::ScreenSpace2UIElementSpace(Extensions::GetScreenSpaceRect(bar).Centre(), ui);
        // Measured from the ship's own point on the canvas, so that a bar which merely travels
        // along with its ship doesn't jump.
        const Vec2 place = middle - ScreenHelper::WorldToUISpace(*ControllerCamera::_pCamera(), ship->_pPosition(), ui);
        const auto [last, isFirst] = _places.try_emplace(marker->_pActorId(), place);
        _barJumps += (std::exchange(last->second, place) - place).Length() > Jump;
        _barsUnseen += Opacity(*bar.Object().Get<Image>()) < FAINTLY;
        _barsOnOthers += std::ranges::any_of(markers, [&](const HUDEntrantMarker* other) {
            return other != marker && other->_pTarget() && other->_pHull().Contains(middle);
        });
    }
}

// Who lies in the picture where the player's bar or ship does.
void Sight::LookAtCompany(const Camera& camera, const ActorLogicBoat& own) {
    constexpr float Much = 0.15f, Near = 14, Alongside = 1.8f;  // a share; metres, of water
    const auto markers = ScreenHUD::_pInstance()->Object().GetAllBelow<HUDEntrantMarker>();
    const auto marker = std::ranges::find(markers, own._pActorVisBoat(), &HUDEntrantMarker::_pTarget);
    // Leaves before anything is counted: without the player's marker the runs of these four
    // neither grow nor break.
    if (marker == markers.end()) return;
    const Rect bar =
        Extensions::GetScreenSpaceRect(*(*marker)->transform().FindChild("Health")->Object().Get<RectangleTransform>());
    bool isBarOnOther = false, isOneShape = false, isAlongside = false;
    for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
        if (other.Get() == &own || !other->_pIsInUse() || !other->_pIsAlive() || other->_pIsInVisibleToRemotes() ||
            Distance(other->_pPosition(), own._pPosition()) > Near)
            continue;
        isBarOnOther |= ShareOn(*other, bar, camera) > Much;
        // While the player is hidden from the others only his bar is judged, not the nearness of
        // the hulls.
        if (own._pIsInVisibleToRemotes()) continue;  // he may lie below him
        isAlongside |= AsDrawn(own).With(Alongside).WayOutOf(AsDrawn(*other)) != Vec3();
        isOneShape |= std::max(ShareOn(*other, own, camera), ShareOn(own, *other, camera)) > 0;
    }
    // Counted once a look, however many ships are near, and also when false, because only that
    // ends a run.
    _ownBarOnOther.Count(isBarOnOther);
    _ownBarOnOwn.Count(ShareOn(own, bar, camera) > Much);
    _oneShape.Count(isOneShape);
    _alongside.Count(isAlongside);
}

// Which bars and labels lie on one another, and which bar one would take for another ship's.
void Sight::LookAtSigns() {
    const auto markers = ScreenHUD::_pInstance()->Object().GetAllBelow<HUDEntrantMarker>();
    const std::vector<Sign> signs = FindSigns(markers);
    bool isBarOnBar = false, isLabelOnSign = false, isAstray = false;
    for (const Sign& sign : signs) {
        for (const Sign& other : signs) {
            if (other.marker == sign.marker || !Cover(sign.place, other.place)) continue;
            (sign.isBar && other.isBar ? isBarOnBar : isLabelOnSign) = true;
        }
        if (!sign.isBar) continue;
        const Vec2 bar =
            ScreenHelper::ScreenSpace2UIElementSpace(sign.place.Centre(), *sign.marker->transform().Parent());
        const auto away = [&](const HUDEntrantMarker* marker) { return (marker->_pHull().Centre() - bar).Length(); };
        // Only ships whose bar is among the signs compete. A bar 50 units from its own hull and 40
        // from another's is astray.
        isAstray |= std::ranges::any_of(signs, [&](const Sign& other) {
            return other.isBar && other.marker != sign.marker && away(other.marker) < away(sign.marker);
        });
    }
    _barOnBar.Count(isBarOnBar);
    _labelOnSign.Count(isLabelOnSign);
    _barAstray.Count(isAstray);
}

void Sight::LookAtSize(const Camera& camera, const ActorLogicBoat& own) {
    const float before = std::exchange(_distance, Distance(own._pPosition(), camera.transform().Position()));
    // The limit is 0.1 * 0.1, one hundredth for each look: from 20 to 20.3 metres counts, from 20
    // to 20.1 doesn't.
    if (before > 0 && !_hits.empty() && std::abs(_distance / before - 1) > RESTLESS * float(STEP)) ++_restless;
}

void Sight::LookForTexts(const Camera& camera, const ActorLogicBoat& own) {
    const Rect hull = Hull(camera, own);
    for (const Label* label : SceneObject::FindAll<Label>()) {
        if (!label->Rectangle() || Opacity(*label) <= BARELY) continue;
        const Rect ink = Ink(*label);
        if (ink.width <= 0 || !ink.Meets(hull)) continue;
        ++_underText, ++_inTheWay[label->Object().Name];
        // One text is enough, so a look counts once at most and the share of _looks can't pass 100
        // %.
        return;
    }
}

void Sight::LookUnderButtons(const Camera& camera, const ActorLogicBoat& own) {
    ++_watched;
    std::vector<const RectangleTransform*> buttons;
    for (const RectangleTransform* part : ScreenHUD::_pInstance()->Object().GetAllBelow<RectangleTransform>())
        if (std::ranges::find(BUTTONS, part->Object().Name) != std::end(BUTTONS)) buttons.push_back(part);
    bool isBehindGlass = false;
    for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
        if (!other || other == &own || !other->_pIsInUse() || !other->_pIsAlive() ||
            !Extensions::IsInFrontOfCamera(camera, other->_pPosition()))
            continue;
        const Rect hull = Hull(camera, *other);
        const auto button = std::ranges::find_if(buttons, [&](const auto* part) { return Covers(*part, hull); });
        if (button == buttons.end()) continue;
        const std::string& name = (*button)->Object().Name;
        if (!IsSeen(**button)) {  // it can be made out, though not well
            // A glassy button counts once a look, and the search goes on, since another ship may
            // still lie under a button that is seen. The map is left out here.
            if (name != MAP && !isBehindGlass && Distance(other->_pPosition(), own._pPosition()) < REACH)
                isBehindGlass = true, ++_behindGlass;
            continue;
        }
        ++(name == MAP ? _underMap : _underButtons), ++_inTheWay[name];
        return;
    }
}

void Sight::LookForAttackers(const Camera& camera, const ActorLogicBoat& own) {
    const Rect screen{0, 0, float(Screen::Width()), float(Screen::Height())};
    for (const auto& [id, when] : _hits) {
        const ActorLogicBoat* const other = ActorDataBoat::FindActorLogicBoat(id);
        if (!other || !other->_pIsAlive() || Distance(other->_pPosition(), own._pPosition()) > REACH) continue;
        // Counted for each attacker in reach, so two of them add two in one look; the share off
        // screen is one of attackers, not of time.
        ++_attackers;
        const Vec2 place = Hull(camera, *other).Centre();
        if (screen.Contains(place)) continue;
        ++_offScreen;
        // The sides are asked first: a place at (-20, -5) counts for the left edge, not the lower
        // one.
        ++_inTheWay[place.x < 0               ? "left edge"
                    : place.x >= screen.width ? "right edge"
                    : place.y < 0             ? "lower edge"
                                              : "upper edge"];
    }
}

std::string Sight::Tell() const {
    std::string text = Format(
        "{0:0} s of fights: own ship under texts {1:0.0} %, attackers off screen {2:0.0} %, the own ship grows or "
        "shrinks {3:0.0} %; an opponent under a button {4:0.0} %, under the map {5:0.0} %, one in reach behind a "
        "glassy button "
        "{6:0.0} % of all time\n",
        _pSeconds(), _pOwnUnderText() * 100, _pAttackersOffScreen() * 100, _pRestless() * 100,
        _pOpponentsUnderButtons() * 100, _pOpponentsUnderMap() * 100, _pOpponentsBehindGlass() * 100);
    // The numbers in braces pick the arguments, so their order differs from the text. Bars are
    // counted ship by ship: 600 of them make 60 seconds, and 5 changes among these are 5 a minute.
    // The player's own changes are set against _looks instead.
    text += Format(
        "  bars near by: {0:0.0} % over other ships, {3:0.0} % not seen; each changes sides {1:0.0} times a minute, "
        "the player's {2:0.0} times, and jumps {4:0.0} times\n",
        Share(_barsOnOthers, _bars) * 100, _bars ? _barMoves * 60 / (_bars * STEP) : 0,
        _looks ? _ownBarMoves * 60 / (_looks * STEP) : 0, Share(_barsUnseen, _bars) * 100,
        _bars ? _barJumps * 60 / (_bars * STEP) : 0);
    const auto tell = [&](const char* what, const Spell& spell) {
        // Looks become seconds through STEP: a longest run of 25 is told as 2.5 s.
        text += Format("  {0}: {1:0.0} % of all time, {2:0.0} s in a row\n", what, Share(spell.all, _watched) * 100,
                       double(spell.longest) * STEP);
    };
    tell("a bar on another one", _barOnBar);
    tell("a label on another ship's bar or label", _labelOnSign);
    tell("a bar nearer to another ship than to its own", _barAstray);
    tell("player's bar on another ship", _ownBarOnOther);
    tell("player's bar on his own", _ownBarOnOwn);
    tell("his ship and another one shape", _oneShape);
    tell("another alongside", _alongside);
    for (const auto& [name, count] : _inTheWay) text += Format("  {0}: {1} times\n", name, count);
    return text;
}
