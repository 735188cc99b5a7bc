#include "engine/assets/AssetFormat.h"
#include "engine/assets/Theme.h"
#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/base/Strings.h"
#include "engine/data/JsonPath.h"
#include "engine/render/MeshPlan.h"

#include <algorithm>

// Reads the form that MeshPlan.h describes.
namespace engine {

namespace {

using Part = MeshPlan::Part;
using Shape = MeshPlan::Shape;

constexpr float kDegreesOfArcStep = 7.5f;

float Number(const Json& json)
{
    return static_cast<float>(json.AsNumber());
}

float Length(const Json& json)
{
    if (Number(json) < 0.001f)
        json.ThrowExpected("a length of at least 0.001");
    return Number(json);
}

template<int least, int most>
int Whole(const Json& json)
{
    if (json.AsInteger() < least || json.AsInteger() > most)
        json.ThrowExpected(Format("{0} to {1}", least, most));
    return static_cast<int>(json.AsInteger());
}

const Json::Array& Exactly(size_t count, const Json& json)
{
    if (!json.IsArray() || json.Items().size() != count)
        json.ThrowExpected(Format("a list of {0}", count));
    return json.Items();
}

Vector2 Pair(const Json& json)
{
    const Json::Array& items = Exactly(2, json);
    return {Number(items[0]), Number(items[1])};
}

Vector3 Triple(const Json& json)
{
    const Json::Array& items = Exactly(3, json);
    return {Number(items[0]), Number(items[1]), Number(items[2])};
}

Vector3 Size(const Json& json)
{
    return json.IsNumber() ? Vector3{1, 1, 1} * Number(json) : Triple(json);
}

template<size_t least, auto read>
auto ListOf(const Json& json)
{
    if (json.Items().size() < least)
        json.ThrowExpected(Format("a list of at least {0}", least));
    std::vector<decltype(read(json))> list;
    for (const Json& item : json.Items())
        list.push_back(read(item));
    return list;
}

std::vector<Vector2> CornersWithArcs(const Json& json)
{
    std::vector<Vector2> corners;
    for (const Json& item : json.Items()) {
        if (item.Items().size() != 6) {
            corners.push_back(Pair(item));
            continue;
        }
        const std::vector<float> arc = ListOf<6, Number>(item);
        const int steps = Clamp(RoundUp(std::abs(arc[5] - arc[4]) / kDegreesOfArcStep), 1, 360);
        for (int step = 0; step <= steps; ++step) {
            const Vector2 outwards = Rotated({0, 1}, -Lerp(arc[4], arc[5], static_cast<float>(step) / steps));
            corners.push_back(Vector2{arc[0], arc[1]} + outwards * Vector2{arc[2], arc[3]});
        }
    }
    if (corners.size() < 3)
        json.ThrowExpected("at least 3 corners");
    return corners;
}

void ReadSection(const Json& json, Part& part)
{
    if (json.IsNumber()) {
        part.size.x = Length(json);
        return;
    }
    if (json.At(0).IsNumber()) {
        const Vector2 half = Pair(json) / 2;
        part.corners = {-half, {half.x, -half.y}, half, {-half.x, half.y}};
    } else {
        part.corners = ListOf<3, Pair>(json);
    }
    part.corners.push_back(part.corners.front());
}

template<class Named>
std::optional<size_t> IndexOf(const std::vector<Named>& list, const std::string& name)
{
    const auto found = std::ranges::find(list, name, &Named::name);
    return found == list.end() ? std::nullopt : std::optional<size_t>(found - list.begin());
}

// One object of the file. It knows which of its keys nobody has asked for.
class Keys {
public:
    Keys(const Json& json, JsonPath& path)
        : m_json(json)
        , m_path(path)
    {
        for (const auto& [key, value] : json.Members())
            m_unread.push_back(key);
    }

    // False when the key is absent.
    bool With(std::string_view key, const std::function<void(const Json&)>& use)
    {
        if (std::erase(m_unread, key) == 0)
            return false;
        m_path.Enter(key);
        use(m_json.At(key));
        m_path.Leave();
        return true;
    }

    template<class T, class Reader>
    bool Read(std::string_view key, T& value, Reader read)
    {
        return With(key, [&](const Json& json) { value = std::invoke(read, json); });
    }

    void ExpectNoMore() const
    {
        if (!m_unread.empty())
            throw FormatError("\"" + std::string(m_unread.front()) + "\" means nothing here.");
    }

private:
    const Json& m_json;
    JsonPath& m_path;
    std::vector<std::string_view> m_unread;
};

class MeshReader {
public:
    explicit MeshReader(const AssetFile& file)
        : m_file(file)
    {}

    void Read(const Json& json)
    {
        try {
            Keys top(json, m_path);
            top.With("keys", [&](const Json& keys) { ReadKeys(keys); });
            top.With("bones", [&](const Json& bones) { ReadBones(bones); });
            if (!top.With("meshes", [&](const Json& meshes) { ReadMeshes(meshes); }))
                AddMesh(m_file.name, top);
            top.ExpectNoMore();
        } catch (const Error& error) {
            throw FormatError(m_path.Locate(error.what()));
        }
    }

private:
    void ForEachMember(const Json& json, const std::function<void(const std::string&, const Json&)>& use)
    {
        for (const auto& [name, value] : json.Members()) {
            m_path.Enter(name);
            use(name, value);
            m_path.Leave();
        }
    }

    void ReadKeys(const Json& json)
    {
        ForEachMember(json, [&](const std::string& name, const Json& color) {
            m_plan.keys.push_back({name, Theme::ColorOf(color.AsText())});
        });
    }

    void ReadBones(const Json& json)
    {
        ForEachMember(
            json, [&](const std::string& name, const Json& joint) { m_plan.bones.push_back({name, Triple(joint)}); });
    }

    void ReadMeshes(const Json& json)
    {
        ForEachMember(json, [&](const std::string& name, const Json& part) {
            Keys keys(part, m_path);
            AddMesh(name, keys);
        });
    }

    void AddMesh(const std::string& name, Keys& keys)
    {
        const auto plan = std::make_shared<MeshPlan>(m_plan);
        plan->whole = ReadPart(keys, {});
        const Ref<Mesh> mesh = CreateAsset<Mesh>(name, Geometry{});
        mesh->plan = plan;
        m_file.contents.push_back(mesh);
    }

    Part ReadPart(Keys& keys, const MeshPlan::Finish& ofGroup)
    {
        Part part{.finish = ofGroup};
        ReadFinish(keys, part);
        const bool hasShape = ReadShape(keys, part);
        ReadPlacement(keys, part);
        ReadCopies(keys, part);
        keys.ExpectNoMore();
        if (!hasShape)
            throw FormatError("A part needs a shape or \"parts\".");
        return part;
    }

    void ReadFinish(Keys& keys, Part& part)
    {
        const auto paints = [&](const Json& json) { return ReadPaints(json); };
        const auto paint = [&](const Json& json) { return ReadPaint(json); };
        if (!keys.Read("color", part.paints, paints))
            part.anyPaint = keys.Read("anyColor", part.paints, paints);
        keys.Read("top", part.finish.top, paint);
        keys.Read("middle", part.finish.middle, paint);
        keys.Read("sides", part.finish.sides, Whole<1, 256>);
        keys.Read("faceted", part.finish.faceted, &Json::AsBool);
        keys.Read("material", part.finish.material, Whole<0, 15>);
        keys.Read("bone", part.finish.bone, [&](const Json& name) {
            const std::optional<size_t> bone = IndexOf(m_plan.bones, name.AsText());
            if (!bone)
                name.ThrowExpected("the name of a bone");
            return static_cast<int>(*bone);
        });
    }

    std::vector<MeshPlan::Paint> ReadPaints(const Json& json) const
    {
        if (!json.IsArray() || json.Items().empty())
            return {ReadPaint(json)};
        std::vector<MeshPlan::Paint> paints;
        for (const Json& item : json.Items())
            paints.push_back(ReadPaint(item));
        return paints;
    }

    MeshPlan::Paint ReadPaint(const Json& json) const
    {
        MeshPlan::Paint paint;
        for (const std::string& coat : Split(json.AsText(), " + ")) {
            const std::optional<size_t> key = IndexOf(m_plan.keys, coat.substr(0, coat.find(' ')));
            paint.push_back({key, key ? Colors::kWhite.WithAlpha(Theme::ShareIn(coat)) : Theme::ColorOf(coat)});
        }
        return paint;
    }

    bool ReadShape(Keys& keys, Part& part)
    {
        if (keys.Read("box", part.size, Size)) {
            part.shape = Shape::Box;
        } else if (keys.Read("ball", part.size, Size)) {
            part.shape = Shape::Ball;
        } else if (keys.Read("dome", part.size, Size)) {
            part.shape = Shape::Dome;
        } else if (keys.Read("lathe", part.corners, ListOf<2, Pair>)) {
            part.shape = Shape::Lathe;
            keys.Read("angles", part.angles, Pair);
        } else if (keys.Read("sweep", part.path, ListOf<2, Triple>)) {
            part.shape = Shape::Sweep;
            if (!keys.With("section", [&](const Json& section) { ReadSection(section, part); }))
                throw FormatError("A sweep needs a \"section\".");
        } else if (keys.Read("flat", part.corners, CornersWithArcs)) {
            part.shape = Shape::Flat;
            keys.Read("diamonds", part.diamonds, Length);
        } else {
            return keys.With("parts", [&](const Json& parts) { ReadGroup(parts, part); });
        }
        return true;
    }

    void ReadGroup(const Json& json, Part& group)
    {
        for (const Json& item : json.Items()) {
            m_path.Enter(group.parts.size());
            Keys keys(item, m_path);
            group.parts.push_back(ReadPart(keys, group.finish));
            m_path.Leave();
        }
    }

    static void ReadPlacement(Keys& keys, Part& part)
    {
        Vector3 position;
        Vector3 rotation;
        Vector3 scale{1, 1, 1};
        keys.Read("position", position, Triple);
        keys.Read("rotation", rotation, Triple);
        keys.Read("scale", scale, Size);
        part.placement = Matrix::From(position, Quaternion::FromEuler(rotation), scale);
    }

    static void ReadCopies(Keys& keys, Part& part)
    {
        std::vector<Vector3> points;
        Vector2 arc;
        const auto ends = [](const Json& json) { return ListOf<2, Triple>(Exactly(2, json)); };
        if (keys.Read("places", points, ListOf<1, Triple>)) {
            part.copies.clear();
            for (const Vector3 point : points)
                part.copies.push_back({.origin = point});
        } else if (keys.Read("line", points, ends)) {
            part.copies = Spread(keys, [&](float t) { return Matrix{.origin = Lerp(points[0], points[1], t)}; });
        } else if (keys.Read("arc", arc, Pair)) {
            part.copies = Spread(keys, [&](float t) {
                return Matrix::From({}, Quaternion::FromAxisAngle(kUp, Lerp(arc.x, arc.y, t)), {1, 1, 1});
            });
        }
        keys.Read("gaps", part.gaps, Number);
        keys.Read("jitter", part.jitter, Size);
        keys.Read("vary", part.vary, Number);
        keys.Read("mirror", part.mirror, &Json::AsBool);
    }

    static std::vector<Matrix> Spread(Keys& keys, const std::function<Matrix(float)>& placeAt)
    {
        int count = 0;
        if (!keys.Read("count", count, Whole<2, 1000>))
            throw FormatError("A line or an arc needs a \"count\".");
        std::vector<Matrix> copies;
        for (int i = 0; i < count; ++i)
            copies.push_back(placeAt(static_cast<float>(i) / (count - 1)));
        return copies;
    }

    const AssetFile& m_file;
    JsonPath m_path;
    // What all meshes of the file share.
    MeshPlan m_plan;
};

void LoadMeshes(const AssetFile& file)
{
    MeshReader(file).Read(Json::ParseAuthored(AsText(file.bytes)));
}

const AssetFormat kFormat{".mesh", &LoadMeshes};

} // namespace

} // namespace engine
