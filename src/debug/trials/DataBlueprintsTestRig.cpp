/*
 * Measures how long it takes to fill a number of cloned objects from their blueprints. A small
 * window sets the counts: a new object count rebuilds the clones at once, and the button runs the
 * test and keeps its time on display. Each round fills an object twice, first through
 * BlueprintExtensions and then through SetValues, so the time shown is the sum of both ways.
 */
#include "debug/trials/DataBlueprintsTestRig.h"

#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

#include <chrono>

#include "debug/ImmediateGui.h"

using namespace DataBlueprints;

DESCRIBE(TestDataBlueprintBehaviour, DataBlueprintBehaviour, _float1, _float2, _int1, _string1, _bool1, _prefab1,
         _texture1, _audio1, _blueprint1, _floatArray1, _floatList1, _intArray1, _stringList1, _boolArray1,
         _prefabList1, _textureArray1, _audioList1, _blueprintArray1)
DESCRIBE(DataBlueprintsTestRig, Component, _dbb, _numObjects, _numTestIterations)

// ---- what is filled ----

// Also what it cannot read: of an unknown name, and of another type.
void TestDataBlueprintBehaviour::OnCreation() {
    // The reads below go out at error level although some are meant to fail; they are output, not
    // faults. An object without a blueprint prints nothing.
    const DataBlueprint* const blueprint = _pBlueprint();
    if (!blueprint) return;
    for (const std::string& read :
         {ToText(blueprint->GetInt("asd")), ToText(blueprint->GetFloat("Int")), ToText(blueprint->GetInt("Int")),
          ToText(blueprint->GetFloat("Float")), blueprint->GetString("Float"), blueprint->GetString("String"),
          ToText(blueprint->GetBool("Bool"))})
        Log::Error(read);
    std::string text;
    // The returned bool tells a missing text from an empty one, which GetString alone would not
    // show.
    Log::Error(blueprint->TryGetString("String", text) ? text : "none");
}

// Goes once through the properties and picks the member by name. Five simple members are covered;
// other names are passed over, and a member whose property is absent keeps its value.
void TestDataBlueprintBehaviour::SetValues(const DataBlueprint& blueprint) {
    for (const DataBlueprintProperty* property : blueprint.GetAllProperties(false)) {
        const std::string& name = property->_pName();
        if (name == "Float1") _float1 = property->_pValue().As<float>();
        else if (name == "_float2") _float2 = property->_pValue().As<float>();
        else if (name == "_int1") _int1 = property->_pValue().As<int>();
        else if (name == "_string1") _string1 = property->_pValue().As<std::string>();
        else if (name == "_bool1") _bool1 = property->_pValue().As<bool>();
    }
}

// ---- the test ----

void DataBlueprintsTestRig::CreateObjects(int numToCreate) {
    // The old objects go first, so the number replaces them instead of adding to them. The new
    // ones are placed below this object, where RunTest looks for them.
    for (auto* filled : Object().GetAllBelow<TestDataBlueprintBehaviour>(true)) Destroy(filled->Object());
    for (int i = 0; i < numToCreate; ++i) Clone(_dbb, &Object());
}

int DataBlueprintsTestRig::RunTest(int numIterations) {
    // The search is done before the clock starts, so it does not count in the result.
    const auto objects = Object().GetAllBelow<TestDataBlueprintBehaviour>();
    const auto begun = std::chrono::steady_clock::now();
    // The inner loop runs backwards: three objects are visited as 2, 1, 0. The test comes before
    // the decrement, so the unsigned index ends the loop without being used after it wraps.
    for (int i = 0; i < numIterations; ++i)
        for (size_t at = objects.size(); at-- > 0;) {
            const DataBlueprint* const blueprint = objects[at]->_pBlueprint();
            BlueprintExtensions::SetValuesFromBlueprint(PlaceOf(*objects[at]), blueprint);
            if (blueprint) objects[at]->SetValues(*blueprint);
        }
    // The cast drops fractions: 1.9 ms gives 1, and a run below one millisecond gives 0, so short
    // runs need more iterations.
    return int(std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - begun).count());
}

// ---- on the screen ----

void DataBlueprintsTestRig::OnActivation() { ImmediateGui::Add({this, &DataBlueprintsTestRig::Draw}); }
// Names the same object and method as the registration, which is how the entry to remove is told.
void DataBlueprintsTestRig::OnDeactivation() { ImmediateGui::Remove({this, &DataBlueprintsTestRig::Draw}); }

// Whether it is another one now; what is no number changes nothing.
static bool TypeNumber(const char* label, int& number) {
    // The text is made anew from the number in each frame, while ImGui keeps what is being typed
    // in its own buffer until the field is left.
    std::string text = ToText(number);
    const int before = number;
    if (ImGui::InputText(label, &text)) number = TryParse<int>(text).value_or(number);
    return number != before;
}

void DataBlueprintsTestRig::Draw() {
    ImGui::SetNextWindowPos(ImVec2(0, 0));
    ImGui::SetNextWindowSize(ImVec2(540 * ImmediateGui::Scale(), 0));
    ImGui::Begin("Blueprints", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove);
    ImGui::PushFont(ImmediateGui::Font(ImmediateGui::Letters::TITLE));
    ImGui::PushItemWidth(ImGui::GetWindowWidth() / 2);
    // Each edit counts, not just the finished number: typing 25 into an emptied field creates 2
    // objects, then 25.
    if (TypeNumber("Objects", _numObjects)) CreateObjects(_numObjects);
    TypeNumber("Iterations", _numTestIterations);
    // The test runs inside this call, so the frame stands still until it is done.
    if (ImGui::Button("Test", ImVec2(-1, 0))) _lastTestTime = RunTest(_numTestIterations);
    ImGui::Text("%dms", _lastTestTime);
    ImGui::PopItemWidth();
    ImGui::PopFont();
    ImGui::End();
}
