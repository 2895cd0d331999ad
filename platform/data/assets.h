#pragma once

#include "platform/base/handle.h"
#include "platform/base/tasks.h"
#include "platform/data/reflection.h"

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace platform
{

class Assets;
class Game;
class Object;
class Scenes;

/// Data that all share who name it: settings, materials, sounds, items. One instance lives for the whole run and is
/// compared by identity.
class Asset
{
    REFLECTED(Asset)
public:
    Asset() = default;
    Asset(const Asset&) = delete;
    Asset& operator=(const Asset&) = delete;
    virtual ~Asset() = default;

    /// Names go into saves, counters and analytics.
    const std::string& assetName() const { return _assetName; }
    /// After all fields are read: the place to force values into their bounds.
    virtual void WhenLoaded(Game& /*game*/) {}

private:
    friend Assets;
    std::string _assetName;
};

/// Names content that is loaded only when it is asked for. In data it is the address as text.
struct AssetReference
{
    REFLECTED(AssetReference)
    std::string address;

    bool set() const { return !address.empty(); }
    const std::string& runtimeKey() const { return address; }
    bool operator==(const AssetReference&) const = default;
};

namespace detail
{
struct LoadedContent;
}

/// A load that was asked for. It never ends inside the call that began it. Copies share one release.
class AssetLoad
{
public:
    AssetLoad() = default;

    /// Begun and not released.
    bool valid() const { return _claim && _claim->content; }
    /// Ends with the load, also by failure.
    Task<> task() const { return _claim->task; }
    bool ended() const { return !_claim || _claim->task.ended(); }
    /// An asset, or an Object for a template; null while loading, when released and when the type does not fit.
    template <class T>
    T* result() const
    {
        if constexpr (std::is_same_v<T, Object>)
            return loadedTemplate();
        else
            return dynamic_cast<T*>(asset());
    }
    /// Gives the content back, once. What is still loading is given back on arrival.
    void Release();

private:
    friend Assets;
    struct Claim
    {
        std::shared_ptr<detail::LoadedContent> content;
        Task<> task;
        ~Claim();
    };
    Asset* asset() const;
    Object* loadedTemplate() const;

    std::shared_ptr<Claim> _claim;
};

enum class LoadPriority
{
    BelowNormal,
    High,
};

/// Finds and loads the data files of the game:
///
///     assets/settings/NAME.json      one asset: {"type": "ShopData", fields…}
///     assets/collections/….json      many small ones: {"Brick": {"type": "Material", fields…}, …}
///     assets/templates/NAME.json     a scene object for copying
///     assets/scenes/NAME.json        a scene
class Assets
{
public:
    Assets(Game& game, std::filesystem::path folder);
    ~Assets();

    /// Loads inside the call, the first time. Null, and a report, when there is no such asset or template.
    Asset* Find(std::string_view name);
    Object* FindTemplate(std::string_view name);
    template <class T>
    T* Find(std::string_view name)
    {
        return dynamic_cast<T*>(Find(name));
    }
    /// Throws when the asset is missing or of another type.
    template <class T>
    T& Get(std::string_view name)
    {
        if (T* const asset = Find<T>(name))
            return *asset;
        throw std::runtime_error("no " + std::string(TypeName<T>()) + " named " + std::string(name));
    }
    bool Has(std::string_view name) const;
    /// Every asset of the type that stands in a collection, loaded, in the order of their names.
    template <class T>
    std::vector<T*> All()
    {
        std::vector<T*> all;
        for (const std::string& name : NamesOf(TypeOf<T>()))
        {
            if (T* const asset = Find<T>(name))
                all.push_back(asset);
        }
        return all;
    }
    /// For assets made in code.
    Asset& Add(std::string_view name, std::unique_ptr<Asset> asset);
    template <class T>
    T& Add(std::string_view name)
    {
        return static_cast<T&>(Add(name, std::make_unique<T>()));
    }

    /// An asset or a template. Loads queue and take a share of each frame.
    AssetLoad Load(std::string_view address);
    /// A copy of a template in the scene, or none with an error.
    Task<Handle<Object>> Instantiate(std::string address, Handle<Object> parent = {});
    /// Destroys the copy and gives its template back.
    void ReleaseInstance(const Handle<Object>& instance);

    /// Something that was asked for has not come yet.
    bool loading() const { return !_waiting.empty(); }

    LoadPriority priority() const { return _priority; }
    /// How much of each frame loading may take.
    void SetPriority(LoadPriority priority) { _priority = priority; }
    /// Seconds of the frame that loading may still take, at least one piece of work.
    double frameBudget() const;

    // For tests.
    void DelayLoad(std::string_view address, int frames) { _delays[std::string(address)] = frames; }
    void FailLoad(std::string_view address) { _failing.push_back(std::string(address)); }

    /// The loop's side.
    void Update();

    std::filesystem::path FileOf(std::string_view kind, std::string_view name) const;

private:
    friend AssetLoad;
    using Content = std::shared_ptr<detail::LoadedContent>;

    struct Waiting
    {
        std::string address;
        std::weak_ptr<AssetLoad::Claim> claim;
        TaskSource<> source;
        int earliestFrame;
    };

    void IndexFiles();
    std::vector<std::string> NamesOf(const Type& type) const;
    Asset* Read(const std::string& name);
    void Finish(const Waiting& waiting);

    Game& _game;
    std::filesystem::path _folder;
    /// Of settings, templates and scenes, by "kind/name".
    std::unordered_map<std::string, std::filesystem::path> _files;
    struct Collected;
    std::unordered_map<std::string, std::unique_ptr<Collected>> _collected;
    /// Of all that stands in collections, by the type that the data names.
    std::map<std::string, std::vector<std::string>> _collectedNames;
    std::map<std::string, std::unique_ptr<Asset>, std::less<>> _assets;
    std::map<std::string, Handle<Object>, std::less<>> _templates;
    /// What counted loads hold, by address.
    std::unordered_map<std::string, std::weak_ptr<detail::LoadedContent>> _loaded;
    std::vector<Waiting> _waiting;
    std::vector<std::pair<Handle<Object>, AssetLoad>> _instances;
    LoadPriority _priority = LoadPriority::BelowNormal;
    std::unordered_map<std::string, int> _delays;
    std::vector<std::string> _failing;
};

namespace detail
{

template <class T>
    requires std::is_base_of_v<Asset, std::remove_const_t<T>>
struct ValueKind<T*>
{
    static void Describe(Type& type)
    {
        static constexpr AssetAccess access{
            [](const void* pointer) -> Asset* {
                return const_cast<std::remove_const_t<T>*>(*static_cast<T* const*>(pointer));
            },
            [](void* pointer, Asset* asset) {
                T* const fitting = dynamic_cast<T*>(asset);
                *static_cast<T**>(pointer) = fitting;
                return fitting != nullptr;
            },
        };
        type.kind = Kind::Asset;
        type.asset = &access;
    }
};

} // namespace detail
} // namespace platform
