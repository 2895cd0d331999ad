#pragma once

#include "platform/data/json_reader.h"
#include "platform/scene/scene.h"

#include <deque>
#include <string>
#include <vector>

namespace platform
{

class Asset;
class Game;

/// Reads data files that people edit by hand: assets, templates and scenes. Mistakes are reported with file, owner
/// and field, and the rest is read all the same.
class DataReader : public JsonReader
{
public:
    DataReader(Game& game, std::string file) : _game(game), _file(std::move(file)) {}

    void ReadAsset(Asset& asset, const Type& type, const Json& json);
    /// Reports references that should be set and are not.
    void CheckReferences(const Type& type, void* record);
    /// Reports numbers of settings that stand only in the code.
    void CheckNumbers(const Type& type, const Json& json);

protected:
    void ReadReference(const Type& type, void* value, const Json& json) override;
    void ReadField(const Field& field, void* record, const Json& json) override;
    void ReadRecord(const Type& type, void* record, const Json& json) override;
    void ReportUnknown(const Type& type, const std::string& member) override;
    bool readsPlainMaps() const override { return true; }

    virtual Object* FindObject(const std::string& path);
    void Report(const std::string& problem);

    Game& _game;
    std::string _file;
    /// Whose fields are read: an asset's name or an object's path, and the type.
    std::string _owner;

private:
    void ReadHandle(const Type& type, void* handle, const Json& json);
    void ReadCalls(BoundCalls& event, const Json& json);

    std::string _path;
};

/// Builds the objects of a scene or template piece by piece, asleep, and binds their fields when all are there.
///
///     {"name": "Lamp", "tag": "", "layer": "Default", "active": true,
///      "position": [0, 0, 0], "rotation": [0, 90, 0], "scale": [1, 1, 1],
///      "template": "StreetLamp",              copies this template first; what follows changes the copy
///      "components": [{"type": "Light", fields…}, …],
///      "children": [ … ],                     one that the template has by that name is changed
///      "places": [[0, 0, 0], [0, 0, 8, 90]]}  copies of it at these positions, with yaw
///
/// References name objects by path: "Street/Lamp" from the top of the file, "." the owner, "./Head" below it,
/// "../Door" beside it, "template:Lamp" a template.
class ObjectReader : public DataReader
{
public:
    ObjectReader(Game& game, std::string file, Json json);

    /// True when all is built. `isTimeUp` is asked between the pieces.
    bool Build(const std::function<bool()>& isTimeUp);
    /// 0 to 1.
    float share() const;
    /// Binds the fields; the top objects are still asleep.
    std::vector<Object*> Finish();
    const std::vector<Object*>& tops() const { return _roots; }

protected:
    Object* FindObject(const std::string& path) override;

private:
    struct Unbound
    {
        Component* component;
        const Json* json;
    };

    /// A new object, or changes to one that the template of its parent has brought.
    Object& BuildObject(const Json& json, Object* parent, Object* existing = nullptr);
    void ReadPlace(Object& object, const Json& json);
    void AddComponents(Object& object, const Json& components);

    Json _json;
    const Json* _tops = nullptr;
    std::size_t _built = 0;
    std::vector<Object*> _roots;
    /// Copies are made when the original's fields are bound.
    struct Places
    {
        Object* original;
        const Json* places;
    };
    std::vector<Places> _places;
    std::vector<Unbound> _unbound;
    Object* _current = nullptr;
};

} // namespace platform
