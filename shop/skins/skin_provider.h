#pragma once

#include "core/saving/storage.h"
#include "shop/records.h"
#include "shop/skins/skin_configuration.h"
#include "shop/soft_shop/soft_shop_data.h"

#include <span>
#include <string_view>
#include <unordered_map>

namespace game
{

/// The mesh of a bare arm that goes with an element of the type "body".
struct BodyArm
{
    REFLECTED(BodyArm)
    SkinSkinnedMeshRenderer* body = nullptr;
    Mesh* arm = nullptr;
};

class SkinServiceData : public Asset
{
    REFLECTED(SkinServiceData)
public:
    /// The outfit of a new player.
    std::vector<Asset*> defaultSkins;
    std::vector<Asset*> unlockedSkins;
    std::vector<Asset*> allSkins;
    /// An outfit always has these.
    std::vector<SkinType> requiredTypes;
    /// Where the player changes his clothes.
    std::vector<SoftShop::CategoryData*> shopCategories;
    std::vector<BodyArm> arms;
};

/// Finds elements of a list. What is no element is skipped; an id that comes twice is an error.
class SkinDatabase
{
public:
    explicit SkinDatabase(std::span<Asset* const> assets);

    const std::vector<const ISkinData*>& GetAll() const { return _all; }
    const ISkinData* GetOne(const std::string& id) const;
    std::vector<const ISkinData*> GetList(SkinType type) const;

private:
    std::vector<const ISkinData*> _all;
    std::unordered_map<std::string, const ISkinData*> _byId;
};

/// What people may wear, which of it the player owns, and how figures put it on.
class SkinProvider
{
public:
    SkinProvider(Storage<SkinStorage>& storage, const SkinServiceData& data);

    const SkinDatabase& GetSkinsProvider() const { return _database; }
    const SkinDatabase& GetDefaultSelectedSkins() const { return _defaultSelectedSkins; }
    const SkinDatabase& GetDefaultUnlockedSkins() const { return _defaultUnlockedSkins; }
    const std::vector<std::string>& GetSkins() const { return _storage.GetData()->GetSkins(); }
    bool IsUnlocked(const std::string& id) const { return _storage.GetData()->HasSkin(id); }
    /// Written with the next save.
    void AddSkin(const std::string& id) { _storage.GetData()->AddSkin(id); }
    bool IsValid(const std::string& id) const { return _database.GetOne(id) != nullptr; }

    /// The outfit with the element put on, in place of what it displaces.
    std::vector<std::string> CreateSkin(const std::vector<std::string>& skin, const std::string& id) const;
    /// A whole outfit with the element on: without what hides its place, such as a suit that trousers come for, and with
    /// what is missing then from the default one. The outfit stays as it is for an unknown element.
    std::vector<std::string> PutOn(std::vector<std::string> skin, const std::string& id) const;
    /// What of the outfit may be worn, with what is missing from the default one.
    std::vector<std::string> FilterSkin(const std::vector<std::string>& skin) const;

    std::vector<std::string> SerializeConfiguration(const SkinConfiguration& configuration) const;
    void DeserializeConfiguration(SkinConfiguration& configuration, const std::vector<std::string>& ids) const;
    /// In exactly this: what the figure wears beside it comes off.
    void Dress(SkinConfiguration& configuration, const std::vector<std::string>& ids) const;
    /// Puts one more element on, owned or not: he stays a whole person.
    void TryOn(SkinConfiguration& configuration, const std::string& id) const;
    void Attach(SkinConfiguration& configuration, const std::vector<std::string>& ids) const;
    /// Nothing for an unknown id.
    void Attach(SkinConfiguration& configuration, const std::string& id) const;
    void Attach(SkinConfiguration& configuration, const ISkinData& element) const;
    std::vector<SoftShop::CategoryDataProvider> GetCategories() const;
    /// None for a body without one.
    Mesh* GetArm(const std::string& id) const;

private:
    /// With what is required and missing, from the default outfit.
    std::vector<std::string> Complete(std::vector<std::string> skin) const;

    const SkinServiceData& _data;
    Storage<SkinStorage>& _storage;
    SkinDatabase _database;
    SkinDatabase _defaultSelectedSkins;
    SkinDatabase _defaultUnlockedSkins;
    std::unordered_map<std::string, Mesh*> _arms;
};

} // namespace game
