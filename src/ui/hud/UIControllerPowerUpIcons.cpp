#include "ui/hud/UIControllerPowerUpIcons.h"

#include "engine/core/ViewExtensions.h"
#include "progression/PowerUp.h"
#include "runtime/core/Time.h"

DESCRIBE(UIControllerPowerUpIcons, Component, _tileTemplate, _name, _more)

void UIControllerPowerUpIcons::OnCreation() {
    for (const PowerUp& powerUp : PowerUpCatalogue::All())
        _tiles.emplace_back(Clone(_tileTemplate.Get(), &Object()))->_pId(powerUp._type);
}

UIPowerUpTile* UIControllerPowerUpIcons::GetTile(ePowerUp id) const {
    for (const Ref<UIPowerUpTile>& tile : _tiles)
        if (tile && tile->_pId() == id) return tile.Get();
    return nullptr;
}

void UIControllerPowerUpIcons::ShowTile(ePowerUp id) {
    UIPowerUpTile* const tile = GetTile(id);
    if (!tile) return;
    const auto known = std::ranges::find(_tiles, tile, &Ref<UIPowerUpTile>::Get);
    std::rotate(known, known + 1, _tiles.end());
    if (tile->Object().IsActiveSelf()) return tile->ShowTile();
    if (std::ranges::find(_next, tile, &Ref<UIPowerUpTile>::Get) == _next.end()) _next.push_back(*tile);
    if (!_news) TellNext();
}
void UIControllerPowerUpIcons::SetTileLevel(ePowerUp id, int level) {
    if (UIPowerUpTile* const tile = GetTile(id)) tile->SetLevel(level);
}
void UIControllerPowerUpIcons::ResetAllTiles() {
    _next.clear();
    TellNext();
    for (const Ref<UIPowerUpTile>& tile : _tiles)
        if (tile) tile->ResetAndHideTile();
}

void UIControllerPowerUpIcons::TellNext() {
    _news = nullptr;
    if (!_next.empty()) {
        _news = _next.front();
        _next.pop_front();
        _news->ShowTile();
        _untilNext = TIME_OF_NEWS;
    }
    if (!_name) return;
    Extensions::Show(_name, bool(_news));
    if (_news) Extensions::SetTextIfChanged(*_name, PowerUpCatalogue::Of(_news->_pId())._pNameLocalised());
}

void UIControllerPowerUpIcons::EachFrame() {
    if (_news && (_untilNext -= Time::Delta()) <= 0) TellNext();
    for (const Ref<UIPowerUpTile>& tile : _tiles)
        if (tile && tile->Object().IsActiveSelf()) tile->Fade(tile != _news);
    SumUp();
    Fit();
    PlaceName();
}

void UIControllerPowerUpIcons::SumUp() {
    int count = 0;
    for (auto tile = _tiles.rbegin(); tile != _tiles.rend(); ++tile)
        if (*tile && (*tile)->Object().IsActiveSelf()) (*tile)->TakeRoom(*tile == _news || count++ < MOST_SEEN);
    Extensions::Show(_more, count > MOST_SEEN);
    if (_more && count > MOST_SEEN) Extensions::SetTextIfChanged(*_more, "+" + std::to_string(count - MOST_SEEN));
}

// Narrow windows have little room between the stick and the buttons.
void UIControllerPowerUpIcons::Fit() {
    constexpr float Largest = 1.15f;
    const auto* const row = Object().Get<RectangleTransform>();
    float width = _more && _more->Object().IsActiveSelf() ? _more->Rectangle()->GetRect().width : 1;
    for (const Ref<UIPowerUpTile>& tile : _tiles)
        if (tile && tile->Object().IsActiveSelf()) width += tile->Object().Get<RectangleTransform>()->GetRect().width;
    if (row) transform().SetLocalScale(Vec3::One() * std::min(row->GetRect().width / width, Largest));
}

// Over its tile, but not over the buttons beside the row.
void UIControllerPowerUpIcons::PlaceName() const {
    const auto* const row = Object().Get<RectangleTransform>();
    if (!_name || !_news || !row) return;
    const Rect room = row->GetRect();
    const Vec3 place = _name->transform().LocalPosition();
    const float last = room.x + room.width - _name->TextSize().x / 2;
    _name->transform().SetLocalPosition({std::min(_news->transform().LocalPosition().x, last), place.y, place.z});
}
