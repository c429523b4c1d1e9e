/*
 * Turns a text into meshes, one for each part, and those into child objects. Read goes line by
 * line: Words cuts a line up, the functions for parts and shapes take words out until ExpectEnd
 * finds none left, and a MeshMaker gathers the shapes until the next part begins. AddParts then
 * makes the objects in the order of the parts and loads each mesh by path and part name, which
 * moves it out of the loaded Model. The constant at the end enters both kinds of resource and the
 * scene key.
 */
#include "runtime/picture/Model.h"

#include <algorithm>
#include <optional>

#include "runtime/core/JsonNode.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Text.h"
#include "runtime/picture/Cloth.h"
#include "runtime/picture/MeshMaker.h"
#include "runtime/picture/MeshRenderer.h"

namespace {

// Ends the reading of one line and carries the text for the log; Read catches it and goes on with
// the next line.
struct LineError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The words of a line: plain ones in order, and those with a name.
class Words {
public:
    explicit Words(std::string_view line) {
        for (const std::string& word : Split(line, ' '))
            if (!word.empty()) _words.push_back(word);
    }
    bool IsEmpty() const { return _words.empty(); }
    std::string Next() {
        if (_words.empty()) throw LineError("something is missing at the end");
        std::string word = _words.front();
        _words.erase(_words.begin());
        return word;
    }
    bool HasNext() const { return !_words.empty(); }
    const std::string& Peek() const { return _words.front(); }
    float Number() { return ToNumber(Next()); }
    int Whole() { return int(Number()); }
    Vec3 Vector() {
        // Each of these is complete before the next begins, so the words are surely read in the
        // order x, y, z.
        const float x = Number(), y = Number(), z = Number();
        return {x, y, z};
    }
    // The text behind "name=", taken out; none when it is not there.
    std::optional<std::string> Named(const std::string& name) {
        // Only the first match is taken out; a second one stays and counts as a plain word. Take a
        // name before reading the plain words behind it, as Next takes whatever is in front.
        for (size_t i = 0; i < _words.size(); ++i)
            if (_words[i].starts_with(name + "=")) {
                const std::string value = _words[i].substr(name.size() + 1);
                _words.erase(_words.begin() + ptrdiff_t(i));
                return value;
            }
        return std::nullopt;
    }
    bool Take(const std::string& word) { return std::erase(_words, word) > 0; }
    // Shapes are handed to the maker only after this, so a line with a word too many adds nothing.
    void ExpectEnd() const {
        if (!_words.empty()) throw LineError("\"" + _words.front() + "\" is not understood");
    }

    static float ToNumber(const std::string& word) {
        const auto number = TryParse<float>(word);
        if (!number || !std::isfinite(*number)) throw LineError("\"" + word + "\" is no number");
        return *number;
    }
    static std::vector<float> Numbers(const std::string& word, size_t count) {
        std::vector<float> numbers;
        for (const std::string& part : Split(word, ',')) numbers.push_back(ToNumber(part));
        if (numbers.size() != count) throw LineError(Format("\"{0}\" should be {1} numbers", word, count));
        return numbers;
    }
    static Vec3 ToVector(const std::string& word) {
        const auto n = Numbers(word, 3);
        return {n[0], n[1], n[2]};
    }

private:
    std::vector<std::string> _words;
};

bool IsColour(const std::string& word) { return word.starts_with('#') || word.starts_with('@'); }

// Takes out what every kind of shape may have, wherever it stands, so that the plain words left
// over can be read in order.
void ReadStyle(Words& words, MeshMaker::Style& style) {
    if (const auto turn = words.Named("turn")) style.turn = Quat::FromEuler(Words::ToVector(*turn));
    if (const auto slot = words.Named("slot")) {
        style.slot = int(Words::ToNumber(*slot));
        if (style.slot < 0 || style.slot > 3) throw LineError("there are the slots 0 to 3");
    }
}

void ReadColour(Words& words, MeshMaker::Style& style) {
    const std::string word = words.Next();
    if (word.starts_with('@')) {
        style.colourName = word.substr(1);
        return;
    }
    const auto colour = TryParse<Colour>(word);
    if (!colour) throw LineError("\"" + word + "\" is no colour");
    style.colour = *colour;
}

// The points come first, up to the ":", so their number is known when the corners are checked.
void ReadFaces(Words& words, const MeshMaker::Style& style, MeshMaker& maker) {
    std::vector<Vec3> points;
    std::vector<std::vector<int>> faces;
    while (words.HasNext() && words.Peek() != ":" && !IsColour(words.Peek()))
        points.push_back(Words::ToVector(words.Next()));
    if (!words.Take(":")) throw LineError("faces need a \":\" before their corners");
    std::vector<std::string> corners;
    while (words.HasNext() && !IsColour(words.Peek())) corners.push_back(words.Next());
    for (const std::string& face : corners) {
        auto& indices = faces.emplace_back();
        for (const std::string& corner : Split(face, ',')) {
            indices.push_back(int(Words::ToNumber(corner)));
            // Corners count from 0: with 4 points, 3 is the last that passes and 4 ends the line.
            if (indices.back() < 0 || size_t(indices.back()) >= points.size())
                throw LineError("there is no point " + corner);
        }
        if (indices.size() < 3) throw LineError("a face has three corners or more");
    }
    MeshMaker::Style coloured = style;
    ReadColour(words, coloured);
    words.ExpectEnd();
    maker.Faces(coloured, points, faces);
}

// Both sides of a ship between its ribs, closed at the ends.
void ReadHull(Words& words, const MeshMaker::Style& style, MeshMaker& maker) {
    std::vector<Vec3> points;  // of each rib right and left in turn, from the keel on
    size_t ribs = 0, length = 0;
    for (; words.HasNext() && !IsColour(words.Peek()); ++ribs) {
        const auto parts = Split(words.Next(), ':');
        // The first piece of a rib is its z, the others are points. The first rib sets their
        // number and the others must match it, as the numbering below needs rows of equal length.
        if (ribs == 0) length = parts.size() - 1;
        if (parts.size() != length + 1 || length < 2)
            throw LineError("all ribs have the same number of points, 2 or more");
        for (size_t i = 1; i <= length; ++i) {
            const auto at = Words::Numbers(parts[i], 2);
            for (const float side : {1.f, -1.f}) points.push_back({at[0] * side, at[1], Words::ToNumber(parts[0])});
        }
    }
    if (ribs < 2) throw LineError("a hull has two ribs or more");
    // Right and left of a point stand side by side, so a rib takes length * 2 places. With length
    // 3, the left of point 2 on rib 1 is (1 * 3 + 2) * 2 + 1 = 11.
    const auto at = [&](size_t rib, size_t point, bool isLeft) { return int((rib * length + point) * 2 + isLeft); };
    std::vector<std::vector<int>> faces;
    // Between the ribs nothing joins right and left at the first or the last point, so they meet
    // there only where x is 0.
    for (size_t i = 0; i + 1 < length; ++i) {
        for (size_t rib = 0; rib + 1 < ribs; ++rib) {
            faces.push_back(
                {at(rib, i, false), at(rib + 1, i, false), at(rib + 1, i + 1, false), at(rib, i + 1, false)});
            // Mirroring turns a face over, so the left side goes round the other way to face
            // outwards too.
            faces.push_back({at(rib, i, true), at(rib, i + 1, true), at(rib + 1, i + 1, true), at(rib + 1, i, true)});
        }
        const size_t bow = ribs - 1;
        faces.push_back({at(0, i, true), at(0, i, false), at(0, i + 1, false), at(0, i + 1, true)});
        faces.push_back({at(bow, i, false), at(bow, i, true), at(bow, i + 1, true), at(bow, i + 1, false)});
    }
    MeshMaker::Style coloured = style;
    ReadColour(words, coloured);
    words.ExpectEnd();
    maker.Faces(coloured, points, faces);
}

// A limb or a road, from joint to joint.
void ReadBent(const std::string& kind, Words& words, MeshMaker::Style style, MeshMaker& maker) {
    const auto thickness = words.Named("thick");
    const bool isSmooth = words.Take("smooth");
    std::vector<MeshMaker::Joint> joints;
    // Joints are told by their colon. The first word without one ends them: the number of sides
    // for a limb, the colour for a road.
    while (words.HasNext() && words.Peek().find(':') != std::string::npos) {
        const auto parts = Split(words.Next(), ':');
        joints.push_back({Words::ToVector(parts[0]), Words::ToNumber(parts[1])});
    }
    if (joints.size() < 2) throw LineError("a " + kind + " has two joints or more");
    const int sides = kind == "limb" ? words.Whole() : 4;
    ReadColour(words, style);
    words.ExpectEnd();
    if (kind == "limb") maker.Limb(style, joints, sides, isSmooth);
    else maker.Road(style, joints, thickness ? Words::ToNumber(*thickness) : 0.3f);
}

// Shapes without a centre leave early for their own readers. The others read the centre, then
// their named words and sizes, and end in finish. Their own names, such as top=, are looked for
// only after the centre and so must stand behind it.
void ReadShape(const std::string& kind, Words& words, MeshMaker& maker) {
    MeshMaker::Style style;
    ReadStyle(words, style);
    if (kind == "limb" || kind == "road") return ReadBent(kind, words, style, maker);
    if (kind == "faces") return ReadFaces(words, style, maker);
    if (kind == "hull") return ReadHull(words, style, maker);
    style.centre = words.Vector();
    // Called when the sizes are read, so the colour is next. It goes into the same style that add
    // refers to, hence before add.
    const auto finish = [&](auto&& add) {
        ReadColour(words, style);
        words.ExpectEnd();
        add();
    };
    if (kind == "box") {
        // With "box 0 0.3 0 1.4 0.7 4 @_Main top=1.15,1" the centre is gone by now. Once top= is
        // out, the size is 1.4, 0.7, 4, and "@_Main" is left for finish.
        const auto top = words.Named("top");
        const auto scale = top ? Words::Numbers(*top, 2) : std::vector<float>{1, 1};
        const Vec3 size = words.Vector();
        finish([&] { maker.Box(style, size, {scale[0], scale[1]}); });
    } else if (kind == "ball") {
        const Vec3 radii = words.Vector();
        const int sides = words.Whole();
        finish([&] { maker.Ball(style, radii, sides); });
    } else if (kind == "tube") {
        const auto rough = words.Named("rough");
        const float lower = words.Number(), upper = words.Number(), height = words.Number();
        const int sides = words.Whole();
        // A rough= that is no number throws here, while the arguments are made and before Tube
        // runs, so no shape is added.
        finish([&] { maker.Tube(style, lower, upper, height, sides, rough ? Words::ToNumber(*rough) : 0); });
    } else if (kind == "prism") {
        const float height = words.Number();
        std::vector<Vec2> corners;
        while (words.HasNext() && !IsColour(words.Peek())) {
            const auto corner = Words::Numbers(words.Next(), 2);
            corners.push_back({corner[0], corner[1]});
        }
        if (corners.size() < 3) throw LineError("a prism has three corners or more");
        finish([&] { maker.Prism(style, height, corners); });
    } else if (kind == "sheet") {
        const auto bulge = words.Named("bulge"), top = words.Named("top");
        const auto upper = top ? Words::Numbers(*top, 2) : std::vector<float>{1, 0};
        const float width = words.Number(), height = words.Number();
        const int columns = words.Whole(), rows = words.Whole();
        finish([&] {
            maker.Sheet(style, {width, height}, columns, rows, bulge ? Words::ToNumber(*bulge) : 0,
                        {upper[0], upper[1]});
        });
    } else throw LineError("\"" + kind + "\" is no shape");
}

// The named words and "off" go first, so the name is the first word left, wherever it stands in
// the line.
Model::Part ReadPart(Words& words) {
    Model::Part part;
    if (const auto value = words.Named("in")) part.in = *value;
    if (const auto value = words.Named("at")) part.at = Words::ToVector(*value);
    if (const auto value = words.Named("turn")) part.turn = Quat::FromEuler(Words::ToVector(*value));
    if (const auto value = words.Named("tag")) part.tag = *value;
    if (const auto value = words.Named("cloth")) part.cloth = *value;
    part.isOff = words.Take("off");
    part.name = words.Next();
    words.ExpectEnd();
    return part;
}

}  // namespace

std::unique_ptr<Model> Model::Read(const std::string& file, std::string_view text) {
    auto model = std::make_unique<Model>();
    // Holds the shapes of the last entry in parts while that is being read; there is none before
    // the first part.
    std::optional<MeshMaker> maker;
    bool hasShapes = false, hasLogged = false;
    const auto warn = [&](int line, const std::string& problem) {
        if (!std::exchange(hasLogged, true)) Log::Error(Format("{0}, line {1}: {2}", file, line, problem));
    };
    // Runs where the next part begins and at the end of the text, so a warning about a blend names
    // that line and not the blend's own. Without a maker it does nothing.
    const auto finishPart = [&](int line) {
        if (!maker) return;
        Part& part = model->parts.back();
        if (!maker->EndBlends()) warn(line, "a blend of \"" + part.name + "\" has other shapes, or is the third one");
        if (!part.cloth.empty()) maker->HoldAt(part.cloth);
        hasShapes = hasShapes || !maker->IsEmpty();
        part.mesh = maker->Finish();
        maker.reset();
    };
    int number = 0;
    for (const std::string& line : Split(text, '\n')) {
        ++number;
        if (Trim(line).starts_with('#')) continue;
        try {
            Words words(Trim(line));
            if (words.IsEmpty()) continue;
            const std::string kind = words.Next();
            if (kind == "part") {
                // The part before must be finished while it is still the last in the list. If this
                // line then can't be read, there is no maker until the next good part, so the
                // shapes below are left out and don't land in the part before.
                finishPart(number);
                model->parts.push_back(ReadPart(words));
                maker.emplace();
            } else if (kind == "material") {
                model->material = words.Next();
                words.ExpectEnd();
            } else if (!maker) throw LineError("a shape stands before the first part");
            else if (kind == "blend") maker->BeginBlend(words.Next());
            else ReadShape(kind, words, *maker);
        } catch (const LineError& e) {
            warn(number, e.what());
        }
    }
    finishPart(number);
    // If there are parts, the first gets the box and keeps its name; a new one is made only when
    // there are none.
    if (!hasShapes) {
        warn(number, "the model has no shapes");
        if (model->parts.empty()) model->parts.emplace_back().name = "box";
        MeshMaker standIn;
        MeshMaker::Style grey;
        grey.colour = {0.6f, 0.6f, 0.6f};
        standIn.Box(grey, Vec3::One());
        model->parts[0].mesh = standIn.Finish();
    }
    return model;
}

// One child for each part, nested as in the model.
void Model::AddParts(SceneObject& object, const std::string& path) {
    const Model* model = Resources::Load<Model>(path);
    if (!model) return Log::Error("There is no model \"" + path + "\"");
    std::map<std::string, SceneObject*> made;
    for (const Model::Part& part : model->parts) {
        // Only parts made so far are in the map, so an enclosing part must come first. An empty or
        // unknown name finds nothing, and the child goes right under the object.
        const auto in = made.find(part.in);
        if (!part.in.empty() && in == made.end())
            Log::Error("Model \"" + path + "\": there is no part \"" + part.in + "\" before \"" + part.name + "\"");
        SceneObject& child = SceneObject::Create(part.name, in == made.end() ? &object : in->second);
        // When two parts share a name, those that follow go into the later one.
        made[part.name] = &child;
        child.Tag = part.tag;
        child.Layer = object.Layer;
        child.transform().SetLocalPosition(part.at);
        child.transform().SetLocalRotation(part.turn);
        const auto mesh = Resources::Load<Mesh>(path + "#" + part.name);
        // A part without vertices gets no renderer, but its child is there to carry others.
        if (mesh && !mesh->Vertices().empty()) {
            auto& renderer = child.Add<MeshRenderer>();
            renderer.SetMesh(mesh);
            if (!model->material.empty()) renderer.SetSharedMaterial(Resources::Load<Material>(model->material));
        }
        if (!part.cloth.empty()) child.Add<Cloth>();
        if (part.isOff) child.SetActive(false);
    }
}

namespace {

// Only the making of this constant matters: it runs the lambda, so nobody has to call anything to
// enter these.
const int entered = [] {
    Resources::AddKind<Model>("models", ".txt", [](const std::filesystem::path& file, const std::string&) {
        return Model::Read(file.string(), Resources::ReadBytes(file).value_or(""));
    });
    Resources::AddKind<Mesh>("models", ".txt", [](const std::filesystem::path& file, const std::string& part) {
        // Goes back from the file to the name of its model: ships/default.txt in that folder gives
        // "ships/default".
        const auto relative = std::filesystem::relative(file, Resources::Folder() / "models");
        Model* model = Resources::Load<Model>((relative.parent_path() / relative.stem()).string());
        std::unique_ptr<Mesh> mesh;
        if (!model) return mesh;
        // Without a part name the first part is taken. The mesh is moved out, so the model no
        // longer has it, and a second run for the same part would give null.
        for (Model::Part& candidate : model->parts)
            if (candidate.name == part || part.empty()) {
                mesh = std::move(candidate.mesh);
                break;
            }
        return mesh;
    });
    Scenes::AddKey("model", [](SceneObject& object, const JsonNode& value) { Model::AddParts(object, value.Text()); });
    return 0;
}();

}  // namespace
