// How long it takes to fill many objects from a blueprint, by the names of their members and by hand.
#pragma once

#include "engine/data/DataBlueprintBehaviour.h"
#include "runtime/audio/AudioClip.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Texture.h"

// One member of each type that a blueprint can fill. At its creation it tells what it reads from its own.
class TestDataBlueprintBehaviour : public DataBlueprints::DataBlueprintBehaviour {
    DESCRIBED(TestDataBlueprintBehaviour)
public:
    void SetValues(const DataBlueprints::DataBlueprint& blueprint);  // by hand
    float _pFloat1() const { return _float1; }

    void OnCreation() override;

private:
    float _float1 = 0, _float2 = 0;
    int _int1 = 0;
    std::string _string1;
    bool _bool1 = false;
    Ref<SceneObject> _prefab1;
    Ref<Texture> _texture1;
    Ref<AudioClip> _audio1;
    std::string _blueprint1;  // its name
    Array<float> _floatArray1;
    std::vector<float> _floatList1;
    Array<int> _intArray1;
    std::vector<std::string> _stringList1;
    Array<uint8_t> _boolArray1;
    std::vector<Ref<SceneObject>> _prefabList1;
    Array<Ref<Texture>> _textureArray1;
    std::vector<Ref<AudioClip>> _audioList1;
    Array<std::string> _blueprintArray1;
};

// `workshop DataBlueprintsTest` shows it.
class DataBlueprintsTestRig : public Component {
    DESCRIBED(DataBlueprintsTestRig)
public:
    void CreateObjects(int numToCreate);  // in place of those before
    int RunTest(int numIterations);       // the answer is in milliseconds

    void OnCreation() override { CreateObjects(_numObjects); }
    void OnActivation() override;
    void OnDeactivation() override;

private:
    void Draw();

    Ref<SceneObject> _dbb;                         // authored: the template; it has a TestDataBlueprintBehaviour
    int _numObjects = 10, _numTestIterations = 1;  // authored
    int _lastTestTime = 0;                         // milliseconds
};
