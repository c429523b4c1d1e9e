/*
 * Moves a model between its starting place at full size and a point 4 metres below at no size.
 * SetUp has to come first, as both places are reckoned from the one it stores.
 */
#include "ships/DivingModel.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

void DivingModel::SetUp(Transform& model) {
    _model = model;
    _posLocalModelStart = model.LocalPosition();
}

void DivingModel::Update(bool dives) {
    if (!_model) return;
    const Vec3 place = _posLocalModelStart - Vec3::Up() * (dives ? DIST_DIVE : 0);
    const Vec3 scale = dives ? Vec3() : Vec3::One();
    // Once arrived, nothing is written any more.
    if (_model->LocalPosition() == place && _model->LocalScale() == scale) return;
    // At 8 metres a second the 4 metres take half a second. Turning back midway starts from where
    // the model is.
    _model->SetLocalPosition(MoveTowards(_model->LocalPosition(), place, SPEED_DIVE * Time::Delta()));
    _model->SetLocalScale(MoveTowards(_model->LocalScale(), scale, SPEED_SCALE_ON_DIVE * Time::Delta()));
}

void DivingModel::Submerge() {
    if (!_model) return;
    _model->SetLocalPosition(_posLocalModelStart - Vec3::Up() * DIST_DIVE);
    _model->SetLocalScale({});
}
