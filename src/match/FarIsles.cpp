#include "match/FarIsles.h"

#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Model.h"

DESCRIBE(FarIsles, Component, _models, _count, _from, _to)

void FarIsles::BeforeFirstFrame() {
    if (_models.empty()) return;
    for (int i = 0; i < _count; ++i) {
        SceneObject& isle = SceneObject::Create("Isle", &Object());
        Model::AddParts(isle, _models[size_t(i) % _models.size()]);
        const Quat way = Quat::About(Vec3::Up(), 360 * (float(i) + LooksRandom::Float(-0.3f, 0.3f)) / float(_count));
        // Near and far by turns.
        const float away = Lerp(_from, _to, i % 2 ? LooksRandom::Float(0, 0.3f) : LooksRandom::Float(0.6f, 1));
        isle.transform().SetPosition(way * Vec3::Forward() * away);
        isle.transform().SetYaw(LooksRandom::Float(0, 360));
        isle.transform().SetLocalScale(Vec3::One() * LooksRandom::Float(1.5f, 2.3f));
    }
}
