/*
 * Turns JSON into asleep scene objects and binds the fields of components and assets. Build makes
 * the objects and components first and notes which component entries and places are still open.
 * Finish then reads the fields, when every object of the document exists and can be referred to,
 * and multiplies the objects that have a list of places. The field readers share an owner and a
 * path, which Report puts before each problem. A wrong field is logged and reading goes on with
 * the next. Nothing here wakes the objects: that is left to the caller.
 */
#include "platform/scene/scene_reader.h"

#include "platform/data/bound_event.h"
#include "platform/game.h"
#include "platform/scene/layers.h"

#include <algorithm>

namespace platform
{

namespace
{

// Lengthens the path by a field, with a dot only between two names. Callers remember the length
// before and cut back to it afterwards.
void Enter(const Field& field, std::string& path)
{
    if (!path.empty())
        path += '.';
    path += field.name;
}

} // namespace

// ---- DataReader ---------------------------------------------------------------------------------------------

void DataReader::Report(const std::string& problem)
{
    // Without a path the dot goes too: "Lamp.Light.range: is not set" for a field, "Lamp: no layer
    // Sky" for the object itself.
    _game.log().Data(_file + ": " + _owner + (_path.empty() ? "" : "." + _path) + ": " + problem);
}

void DataReader::ReadAsset(Asset& asset, const Type& type, const Json& json)
{
    _owner = asset.assetName();
    // The record's address is that of its own type, not of its base.
    ReadFields(type, dynamic_cast<void*>(&asset), json);
}

// The error is caught for each field, so a bad one costs only itself and its neighbours are still
// read.
void DataReader::ReadField(const Field& field, void* record, const Json& json)
{
    const std::size_t length = _path.size();
    Enter(field, _path);
    try
    {
        JsonReader::ReadField(field, record, json);
    }
    catch (const JsonError& error)
    {
        Report(error.what());
    }
    // Cut only after the handler, because Report still needs the field in the path, and both ways
    // out must restore it.
    _path.resize(length);
}

void DataReader::ReadRecord(const Type& type, void* record, const Json& json)
{
    // An address stands in data as plain text.
    if (*type.info == typeid(AssetReference) && json.is_string())
        static_cast<AssetReference*>(record)->address = json.get<std::string>();
    else
        ReadFields(type, record, json);
}

void DataReader::ReportUnknown(const Type& type, const std::string& member)
{
    // Neither is in a field list: "type" has already chosen the class, and Finish applies
    // "enabled" itself.
    if (member != "type" && !(type.component && member == "enabled"))
        Report(type.name + " has no field " + member);
}

// A plain reader has no tree to search, so only handles to templates can be resolved. ObjectReader
// brings its own look-up.
Object* DataReader::FindObject(const std::string&) { return nullptr; }

void DataReader::ReadReference(const Type& type, void* value, const Json& json)
{
    // Comes before the test for text, since the calls of an event are a list.
    if (type.kind == Kind::BoundEvent)
        return ReadCalls(*type.bound(value), json);
    if (!json.is_string())
        throw JsonError("no name");
    const std::string name = json.get<std::string>();
    // An empty name keeps the value as it is, perhaps one copied from a template. CheckReferences
    // later decides whether an unset one is a problem.
    if (name.empty())
        return;
    if (type.kind == Kind::Handle)
        return ReadHandle(type, value, json);
    Asset* const asset = _game.assets().Find(name);
    if (!asset)
        throw JsonError("no asset " + name);
    if (!type.asset->set(value, asset))
        throw JsonError(name + " is no " + type.name);
}

// "template:Lamp" asks the assets for the template "Lamp"; any other text is a path for
// FindObject.
void DataReader::ReadHandle(const Type& type, void* handle, const Json& json)
{
    constexpr std::string_view TemplateMark = "template:";
    const std::string path = json.get<std::string>();
    Object* const object = path.starts_with(TemplateMark)
                               ? _game.assets().FindTemplate(std::string_view(path).substr(TemplateMark.size()))
                               : FindObject(path);
    if (!object)
        throw JsonError("no object " + path);
    // A handle to a component takes the first fitting one on the object. Without one the handle is
    // left empty, not at its former value.
    if (!type.handle->pointToObject(handle, *object))
        throw JsonError(path + " has no component for " + type.name);
}

// Replaces the calls of the event, including those copied from a template. The first bad entry
// throws: the calls before it stay, it and those after it are dropped.
void DataReader::ReadCalls(BoundCalls& event, const Json& json)
{
    if (!json.is_array())
        throw JsonError("no list of calls");
    event.calls.clear();
    for (const Json& entry : json)
    {
        const std::string name = entry.value("call", "");
        // "Door.Open" gives the type "Door" and the operation "Open". Without a dot, npos + 1
        // would wrap to 0 and the whole name would pass for an operation, hence the test below.
        const std::size_t dot = name.find('.');
        const Type* const type = Type::Find(name.substr(0, dot));
        const Operation* const operation =
            type && dot != std::string::npos ? type->FindOperation(name.substr(dot + 1)) : nullptr;
        if (!operation)
            throw JsonError("no operation \"" + name + "\"");
        // Without "on" the call goes to the object whose component is being read.
        const std::string on = entry.value("on", ".");
        Object* const object = FindObject(on);
        if (!object)
            throw JsonError("no object " + on);

        BoundCall call;
        call.operation = operation;
        if (type->component)
        {
            for (int i = 0; i < object->componentCount() && !call.component; ++i)
            {
                if (object->component(i).type().Is(*type))
                    call.component = object->component(i);
            }
            if (!call.component)
                throw JsonError(on + " has no " + type->name);
        }
        else
        {
            call.object = *object;
        }
        const Json arguments = entry.value("with", Json::array());
        const auto& parameters = operation->parameters;
        // Without arguments of its own the call passes on what the event gives. The parameters
        // must then be the first types of the payload, in order: for a payload of two, an
        // operation may take none, the first or both. Types are compared by address.
        if (arguments.empty())
        {
            if (parameters.size() > event.payload.size() ||
                !std::equal(parameters.begin(), parameters.end(), event.payload.begin(),
                            [](TypeGetter a, TypeGetter b) { return &a() == &b(); }))
                throw JsonError(name + " takes other arguments than the event gives");
        }
        else
        {
            if (arguments.size() != parameters.size())
                throw JsonError(name + " takes " + std::to_string(parameters.size()) + " arguments");
            for (std::size_t i = 0; i < parameters.size(); ++i)
            {
                const Type& parameter = parameters[i]();
                // The type makes the storage and supplies the function that frees it, as only the
                // type knows what lies behind the untyped pointer.
                call.arguments.emplace_back(parameter.make(), parameter.free);
                Read(parameter, call.arguments.back().get(), arguments[i]);
            }
        }
        event.calls.push_back(std::move(call));
    }
}

// Looks at the values and not at the JSON, so a reference that came with a template's copy counts
// as set. Must run after the fields are read.
void DataReader::CheckReferences(const Type& type, void* record)
{
    for (const Field& field : type.fields)
    {
        const Type& fieldType = field.type();
        void* const value = field.In(record);
        const std::size_t length = _path.size();
        Enter(field, _path);
        const bool isUnset = (fieldType.kind == Kind::Handle && fieldType.handle->id(value) == 0) ||
                             (fieldType.kind == Kind::Asset && !fieldType.asset->get(value));
        if (isUnset && !field.optional)
            Report("is not set");
        if (fieldType.kind == Kind::Record)
            CheckReferences(fieldType, value);
        if (fieldType.kind == Kind::List && fieldType.element().kind == Kind::Record)
        {
            // Elements add no index to the path: an unset "prefab" in any element of "waves" is
            // reported as "waves.prefab".
            for (int i = 0; i < fieldType.list->count(value); ++i)
                CheckReferences(fieldType.element(), fieldType.list->at(value, i));
        }
        _path.resize(length);
    }
}

// Looks at the JSON and not at the record, where a number left out can't be told from a given 0.
// Types with defaults are passed over, and so is a record written as plain text.
void DataReader::CheckNumbers(const Type& type, const Json& json)
{
    if (type.hasDefaults || !json.is_object())
        return;
    static const Json NoMembers = Json::object();
    for (const Field& field : type.fields)
    {
        const Type& fieldType = field.type();
        const auto member = json.find(field.name);
        const bool isUnset = member == json.end() || member->is_null();
        if (isUnset && field.optional)
            continue;
        const std::size_t length = _path.size();
        Enter(field, _path);
        if (isUnset && fieldType.isNumber())
            Report("is not set");
        // A record left out is checked as an empty one, so that each required number in it is
        // reported by its full path.
        if (fieldType.kind == Kind::Record)
            CheckNumbers(fieldType, isUnset ? NoMembers : *member);
        if (!isUnset && fieldType.kind == Kind::List && fieldType.element().kind == Kind::Record)
        {
            for (const Json& element : *member)
                CheckNumbers(fieldType.element(), element);
        }
        _path.resize(length);
    }
}

// ---- ObjectReader -------------------------------------------------------------------------------------------

ObjectReader::ObjectReader(Game& game, std::string file, Json json)
    : DataReader(game, std::move(file)), _json(std::move(json))
{
    // A scene lists its objects; a template is one.
    if (!_json.is_object())
        throw JsonError("no object");
    // Points into _json, as do the entries kept for Finish, so _json must stay unchanged until
    // Finish is done.
    if (_json.contains("objects"))
        _tops = &_json["objects"];
}

// 3 of 12 objects give 0.25. A template or an empty list gives 1, which also avoids dividing by
// zero.
float ObjectReader::share() const { return _tops && !_tops->empty() ? float(_built) / float(_tops->size()) : 1; }

// To be called again until it returns true. The time is asked for only after an object with all
// below it is built, so each call gets at least one further; a template is built in one go.
bool ObjectReader::Build(const std::function<bool()>& isTimeUp)
{
    if (!_tops)
    {
        if (_roots.empty())
            _roots.push_back(&BuildObject(_json, nullptr));
        return true;
    }
    while (_built < _tops->size())
    {
        _roots.push_back(&BuildObject((*_tops)[_built++], nullptr));
        if (isTimeUp())
            break;
    }
    return _built == _tops->size();
}

// Changes an existing child, copies a template or starts empty, then applies the members of the
// entry on top. All is made as a template, so no hooks run.
Object& ObjectReader::BuildObject(const Json& json, Object* parent, Object* existing)
{
    World& world = _game.world();
    const std::string templateName = json.value("template", "");
    const Object* const original = templateName.empty() ? nullptr : _game.assets().FindTemplate(templateName);
    const std::string name = json.value("name", original ? original->name() : std::string("object"));
    Object& object = existing   ? *existing
                     : original ? world.CopyAsleep(*original, parent, true)
                                : world.CreateAsleep(name, parent, true);
    object.SetName(name);
    // Building the children overwrites the owner, so whatever reports about this object has to
    // come before them.
    _owner = name;
    for (const auto& [member, value] : json.items())
    {
        static constexpr std::string_view Known[] = {"name",     "tag",        "layer",    "active",
                                                     "position", "rotation",   "scale",    "places",
                                                     "template", "components", "children", "comment"};
        if (std::ranges::find(Known, member) == std::end(Known))
            Report("an object has no " + member);
    }
    if (const auto tag = json.find("tag"); tag != json.end())
        object.SetTag(tag->get<std::string>());
    if (const auto layer = json.find("layer"); layer != json.end())
    {
        const int number = _game.layers().Number(layer->get<std::string>());
        if (number < 0)
            Report("no layer " + layer->get<std::string>());
        else
            object.SetLayer(number);
    }
    if (const auto active = json.find("active"); active != json.end())
        World::SetActiveAsleep(object, active->get<bool>());
    ReadPlace(object, json);
    if (const auto components = json.find("components"); components != json.end())
        AddComponents(object, *components);
    if (const auto children = json.find("children"); children != json.end())
    {
        // Counted before the loop, so that only children from the template's copy are matched by
        // name, not those the loop adds.
        const int copied = object.childCount();
        // An entry named like a copied child changes that child. One with a template of its own
        // always becomes a new child.
        const auto find = [&](const Json& child) -> Object* {
            for (int i = 0; i < copied && !child.contains("template"); ++i)
            {
                if (object.child(i).name() == child.value("name", ""))
                    return &object.child(i);
            }
            return nullptr;
        };
        for (const Json& child : *children)
            BuildObject(child, &object, find(child));
    }
    // Noted after the children, so Finish multiplies inner objects first and the copies of an
    // outer one contain them all.
    if (const auto places = json.find("places"); places != json.end())
        _places.push_back({&object, &*places});
    return object;
}

// Members left out keep the place that came with the template. The three share one handler: an
// error in the position also leaves rotation and scale unread.
void ObjectReader::ReadPlace(Object& object, const Json& json)
{
    try
    {
        Vector3 vector;
        if (const auto position = json.find("position"); position != json.end())
        {
            Read(TypeOf<Vector3>(), &vector, *position);
            object.SetLocalPosition(vector);
        }
        if (const auto rotation = json.find("rotation"); rotation != json.end())
        {
            Quaternion read;
            Read(TypeOf<Quaternion>(), &read, *rotation);
            object.SetLocalRotation(read);
        }
        if (const auto scale = json.find("scale"); scale != json.end())
        {
            Read(TypeOf<Vector3>(), &vector, *scale);
            object.SetLocalScale(vector);
        }
    }
    catch (const JsonError& error)
    {
        Report(error.what());
    }
}

// Only makes or finds the components. Their fields wait for Finish, as a reference may name an
// object that is built later.
void ObjectReader::AddComponents(Object& object, const Json& components)
{
    for (const Json& json : components)
    {
        const std::string typeName = json.is_object() ? json.value("type", "") : "";
        const Type* const type = Type::Find(typeName);
        if (!type || !type->component)
        {
            Report("\"" + typeName + "\" is no type of component");
            continue;
        }
        // On the copy of a template the entry changes the component that is there.
        Component* component = nullptr;
        for (int i = 0; i < object.componentCount() && !component; ++i)
        {
            // A component that an earlier entry has claimed is not matched again: two entries of
            // one type on a copy with one such component change that one and add a second.
            const bool isNew = std::ranges::find(_unbound, &object.component(i), &Unbound::component) != _unbound.end();
            if (&object.component(i).type() == type && !isNew)
                component = &object.component(i);
        }
        if (!component)
            component = &_game.world().AddAsleep(object, *type);
        _unbound.push_back({component, &json});
    }
}

// To be called once, after Build has returned true. Fields are bound before the places are
// handled, so that the copies take over bound values.
std::vector<Object*> ObjectReader::Finish()
{
    for (const auto& [component, json] : _unbound)
    {
        // The start for paths such as "." and "../Door" while this component's fields are read.
        _current = &component->object();
        _owner = _current->name() + "." + component->type().name;
        for (const auto& [member, value] : json->items())
        {
            if (member == "enabled" && value.is_boolean())
                component->SetEnabled(value.get<bool>());
        }
        ReadFields(component->type(), component, *json);
        CheckReferences(component->type(), component);
    }
    for (const auto& [original, places] : _places)
    {
        // Kept from before the first place, which may turn the original itself.
        const Quaternion rotation = original->localRotation();
        for (const Json& place : *places)
        {
            // The first place moves the original and each further one a copy beside it, so three
            // places make three objects.
            const bool isFirst = &place == &places->front();
            Object& object = isFirst ? *original : _game.world().CopyAsleep(*original, original->parent(), true);
            const auto number = [&](std::size_t i) { return place.size() > i ? place[i].get<float>() : 0.0f; };
            object.SetLocalPosition({number(0), number(1), number(2)});
            // [4, 0, 2, 90] stands at (4, 0, 2), turned by 90 degrees about y; [4, 0, 2] keeps the
            // original's rotation. Missing coordinates are 0.
            object.SetLocalRotation(place.size() > 3 ? FromEuler({0, number(3), 0}) : rotation);
            // A copy below a parent is reached through it; only those at the top must be listed
            // for the caller.
            if (!isFirst && !original->parent())
                _roots.push_back(&object);
        }
    }
    return _roots;
}

// Paths that begin with "." or ".." start at the current object, others at the tops that this
// reader has built.
Object* ObjectReader::FindObject(const std::string& path)
{
    Object* from = nullptr;
    std::string_view rest = path;
    if (rest == "." || rest.starts_with("./") || rest.starts_with(".."))
    {
        from = _current;
        // Takes one step off the front each time: "../Door/Knob" climbs to the parent and leaves
        // "Door/Knob" for FindChild. Climbing past the top ends the loop with null.
        while (from && (rest == "." || rest == ".." || rest.starts_with("./") || rest.starts_with("../")))
        {
            if (rest.starts_with(".."))
                from = from->parent();
            const std::size_t slash = rest.find('/');
            rest = slash == std::string_view::npos ? std::string_view() : rest.substr(slash + 1);
        }
        return rest.empty() || !from ? from : from->FindChild(rest);
    }
    const std::size_t slash = rest.find('/');
    for (Object* const top : _roots)
    {
        if (top->name() != rest.substr(0, slash))
            continue;
        // Several tops may share a name, so when the rest of the path is not below this one, the
        // search goes on.
        if (Object* const found = slash == std::string_view::npos ? top : top->FindChild(rest.substr(slash + 1)))
            return found;
    }
    return nullptr;
}

} // namespace platform
