/*
 * Finds the game's data by name and builds assets and templates when they are first asked for. An
 * index made at the start maps names to files and holds the entries of collections, and Find and
 * FindTemplate keep what they build from it. Loads by address wait in a queue that Update works
 * off within a time budget. Loads of one address share their content, which lasts until the last
 * of them lets go. Instances made here hold their load, so the template does not go before its
 * copies.
 */
#include "platform/data/assets.h"

#include "platform/base/files.h"
#include "platform/game.h"
#include "platform/scene/scene_reader.h"

#include <algorithm>
#include <chrono>
#include <limits>

namespace platform
{
namespace detail
{

/// What all loads of one address share. Settings assets stay for the whole run; a template goes with its last load.
struct LoadedContent
{
    // At most one of asset and object is set. Both are empty until Finish fills them and stay so
    // after a failure, so a later load tries again.
    Asset* asset = nullptr;
    Handle<Object> object;
    bool ownsObject = false;

    ~LoadedContent()
    {
        if (ownsObject)
            Destroy(object);
    }
};

} // namespace detail

using detail::LoadedContent;

/// An asset that stands in a file with others, until it is asked for.
struct Assets::Collected
{
    // Kept so that messages can name the file an entry came from.
    std::string file;
    Json json;
};

// ---- AssetLoad

AssetLoad::Claim::~Claim() = default;

// Null until Finish has filled the content, and after a load that failed.
Asset* AssetLoad::asset() const { return valid() ? _claim->content->asset : nullptr; }

Object* AssetLoad::loadedTemplate() const { return valid() ? _claim->content->object.get() : nullptr; }

void AssetLoad::Release()
{
    // Copies of a load share one claim, so this releases all of them. If the load still waits,
    // Finish finds no content and loads nothing.
    if (_claim)
        _claim->content.reset();
}

// ---- Assets

Assets::Assets(Game& game, std::filesystem::path folder) : _game(game), _folder(std::move(folder))
{
    // Without a folder the index stays empty, and only assets handed to Add are found.
    if (!_folder.empty())
        IndexFiles();
}

Assets::~Assets() = default;

void Assets::IndexFiles()
{
    for (const std::string kind : {"settings", "templates", "scenes", "pictures"})
    {
        if (!std::filesystem::exists(_folder / kind))
            continue;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(_folder / kind))
        {
            // Pictures are whatever is not .json, and the other kinds only what is:
            // settings/x.json is kept, settings/x.png is passed over.
            if (!entry.is_regular_file() || (entry.path().extension() == ".json") == (kind == "pictures"))
                continue;
            // Subfolders do not tell names apart: settings/a/x.json and settings/b/x.json both
            // become settings/x. The first one found stays.
            const auto [place, isNew] = _files.emplace(kind + "/" + entry.path().stem().string(), entry.path());
            if (!isNew)
                _game.log().Data("two files are named " + entry.path().filename().string());
        }
    }
    if (!std::filesystem::exists(_folder / "collections"))
        return;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(_folder / "collections"))
    {
        const std::string file = entry.path().filename().string();
        // A collection that cannot be parsed is reported, and the others are still read.
        try
        {
            if (entry.path().extension() != ".json")
                continue;
            Json content = ParseJson(ReadFile(entry.path()));
            for (auto& [name, json] : content.get_ref<Json::object_t&>())
            {
                std::unique_ptr<Collected>& collected = _collected[name];
                if (collected)
                    _game.log().Data(file + " and " + collected->file + " both hold " + name);
                else
                    _collectedNames[json.is_object() ? json.value("type", "") : ""].push_back(name);
                // Unlike with files, the entry read last replaces an earlier one of the same name.
                collected = std::make_unique<Collected>(Collected{file, std::move(json)});
            }
        }
        catch (const std::exception& error)
        {
            _game.log().Data(file + ": " + error.what());
        }
    }
}

std::vector<std::string> Assets::NamesOf(const Type& type) const
{
    // Covers collections only, not single settings files. Names stay listed after Read has taken
    // their entries, and entries of an unknown type are left out.
    std::vector<std::string> all;
    for (const auto& [typeName, names] : _collectedNames)
    {
        if (const Type* const known = Type::Find(typeName); known && known->Is(type))
            all.insert(all.end(), names.begin(), names.end());
    }
    std::ranges::sort(all);
    return all;
}

std::filesystem::path Assets::FileOf(std::string_view kind, std::string_view name) const
{
    const auto found = _files.find(std::string(kind) + "/" + std::string(name));
    return found != _files.end() ? found->second : std::filesystem::path();
}

bool Assets::Has(std::string_view name) const
{
    // Looks at the indexes without reading anything, so a name found here may still fail to load.
    return _assets.contains(name) || _collected.contains(std::string(name)) || !FileOf("settings", name).empty();
}

Asset& Assets::Add(std::string_view name, std::unique_ptr<Asset> asset)
{
    asset->_assetName = name;
    // An asset already held under this name is destroyed here, so nobody may still keep a pointer
    // to it.
    return *(_assets[std::string(name)] = std::move(asset));
}

Asset* Assets::Find(std::string_view name)
{
    const auto found = _assets.find(name);
    return found != _assets.end() ? found->second.get() : Read(std::string(name));
}

Asset* Assets::Read(const std::string& name)
{
    std::string file = name + ".json";
    try
    {
        Json json;
        if (const auto collected = _collected.find(name); collected != _collected.end())
        {
            file = collected->second->file;
            // The entry is used up, since from now on the finished asset answers for this name.
            json = std::move(collected->second->json);
            _collected.erase(collected);
        }
        else if (const std::filesystem::path path = FileOf("settings", name); !path.empty())
        {
            json = ParseJson(ReadFile(path));
        }
        else
        {
            _game.log().Data("no asset is named " + name);
            return nullptr;
        }
        const std::string typeName = json.is_object() ? json.value("type", "") : "";
        const Type* const type = Type::Find(typeName);
        if (!type || !type->toAsset || !type->make)
        {
            _game.log().Data(file + ": " + name + ": \"" + typeName + "\" is no type of asset");
            return nullptr;
        }
        // The asset soon owns this object, but the checks below still need the address that make
        // returned.
        void* const record = type->make();
        // Assets may refer to each other in a ring: this one can be found from here on.
        Asset& asset = Add(name, std::unique_ptr<Asset>(type->toAsset(record)));
        DataReader reader(_game, file);
        reader.ReadAsset(asset, *type, json);
        reader.CheckReferences(*type, record);
        reader.CheckNumbers(*type, json);
        // Comes after reading and checking. In a ring of assets, one it refers to may not have had
        // its own call yet.
        asset.WhenLoaded(_game);
        return &asset;
    }
    catch (const std::exception& error)
    {
        _game.log().Data(file + ": " + error.what());
        return nullptr;
    }
}

Object* Assets::FindTemplate(std::string_view name)
{
    // The handle is empty once the template was destroyed; then it is built anew from its file.
    if (const auto found = _templates.find(name); found != _templates.end() && found->second)
        return found->second.get();
    const std::filesystem::path path = FileOf("templates", name);
    if (path.empty())
    {
        _game.log().Data("no template is named " + std::string(name));
        return nullptr;
    }
    try
    {
        ObjectReader reader(_game, std::string(name), ParseJson(ReadFile(path)));
        reader.Build([] { return false; });
        // Its own fields may name it again.
        _templates[std::string(name)] = *reader.tops().front();
        reader.Finish();
        return reader.tops().front();
    }
    catch (const std::exception& error)
    {
        _game.log().Data(path.filename().string() + ": " + error.what());
        return nullptr;
    }
}

AssetLoad Assets::Load(std::string_view address)
{
    const std::string name(address);
    // Held weakly here, so that the content can go with the last claim on it.
    Content content = _loaded[name].lock();
    if (!content)
    {
        content = std::make_shared<LoadedContent>();
        _loaded[name] = content;
    }
    const TaskSource<> source;
    AssetLoad load;
    // Each call gets its own claim and task, so releasing one load leaves others of the same
    // address alone.
    load._claim = std::make_shared<AssetLoad::Claim>(AssetLoad::Claim{content, source.task()});
    const auto delay = _delays.find(name);
    // At least one frame passes, even if the content is there already. Asked for in frame 10 with
    // a delay of 2, it is due in frame 13.
    _waiting.push_back(
        {name, load._claim, source, _game.clock().frame() + 1 + (delay != _delays.end() ? delay->second : 0)});
    return load;
}

void Assets::Update()
{
    if (_waiting.empty())
        return;
    const auto start = std::chrono::steady_clock::now();
    const int frame = _game.clock().frame();
    for (std::size_t i = 0; i < _waiting.size();)
    {
        if (_waiting[i].earliestFrame > frame)
        {
            ++i;
            continue;
        }
        // Moved out and erased before Finish, so that a new Load from within may grow the queue.
        // The next entry slides into place i, which therefore does not advance.
        const Waiting waiting = std::move(_waiting[i]);
        _waiting.erase(_waiting.begin() + std::ptrdiff_t(i));
        Finish(waiting);
        // Checked after a load, not before, so at least one that is due gets done in each frame,
        // however long it takes.
        if (std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() > frameBudget())
            return;
    }
}

void Assets::Finish(const Waiting& waiting)
{
    // The queue does not keep a load alive: if all its copies are gone, it counts as released.
    const std::shared_ptr<AssetLoad::Claim> claim = waiting.claim.lock();
    const Content content = claim ? claim->content : nullptr;
    // Released while it was waiting: nothing is loaded, and whoever still listens hears that it is over.
    if (!content)
        return waiting.source.Complete();
    // A failing address is not read, but a load whose content is already filled still completes.
    const bool fails = std::ranges::find(_failing, waiting.address) != _failing.end();
    if (!fails && !content->asset && !content->object)
    {
        if (!FileOf("templates", waiting.address).empty())
        {
            const auto known = _templates.find(waiting.address);
            // Must be asked before FindTemplate, which enters the template itself. Only one built
            // for this load is destroyed with it.
            const bool isPinned = known != _templates.end() && known->second;
            if (Object* const object = FindTemplate(waiting.address))
                content->object = *object;
            content->ownsObject = !isPinned;
        }
        else if (Has(waiting.address))
        {
            content->asset = Find(waiting.address);
        }
    }
    if (content->asset || content->object)
        waiting.source.Complete();
    else
        waiting.source.Fail(std::make_exception_ptr(std::runtime_error("cannot load " + waiting.address)));
}

// Takes its arguments by value, because they must outlive the wait for the load.
Task<Handle<Object>> Assets::Instantiate(std::string address, Handle<Object> parent)
{
    AssetLoad load = Load(address);
    co_await load.task();
    const Object* const original = load.result<Object>();
    if (!original)
        throw std::runtime_error(address + " is no template");
    const Handle<Object> copy(_game.world().Instantiate(*original, parent.get()));
    // Instances that are gone give back their loads here, and with the last load its template may
    // go.
    std::erase_if(_instances, [](const auto& instance) { return !instance.first; });
    _instances.emplace_back(copy, load);
    co_return copy;
}

void Assets::ReleaseInstance(const Handle<Object>& instance)
{
    Destroy(instance);
    // Drops the loads of all instances whose handles are empty by now, not just of this one.
    std::erase_if(_instances, [](const auto& known) { return !known.first; });
}

double Assets::frameBudget() const
{
    // Without real time there is no limit, so whatever is due finishes in the same frame on a slow
    // machine too.
    if (!_game.realTime())
        return std::numeric_limits<double>::infinity();
    // In seconds: 10 milliseconds a frame at high priority, otherwise 2.
    return _priority == LoadPriority::High ? 0.010 : 0.002;
}

REFLECT(Asset) {}

REFLECT_FIELDS(AssetReference, address)

} // namespace platform
