/*
 * Works out outfits as plain lists of ids and puts them on figures. CreateSkin, PutOn and
 * FilterSkin answer a new list and touch no figure; Dress takes off what such a list does not
 * name, and Attach puts its elements on one by one. What a figure wears is kept in its
 * SkinConfiguration by type, while the databases here are filled once by the constructor and then
 * only read. TryOn goes from the worn ids through PutOn to Dress, and DeserializeConfiguration
 * goes through FilterSkin instead, which also asks for ownership.
 */
#include "shop/skins/skin_provider.h"

#include "flow/inventory/items.h"
#include "platform/game.h"

#include <algorithm>
#include <stdexcept>

namespace game
{

namespace
{

// Works one way and leaves out the element's own type. A suit of type Body that overrides Legs
// displaces trousers, but the trousers do not displace the suit, so callers ask in the direction
// they need and compare the own types themselves.
bool Displaces(const ISkinData& element, SkinType type)
{
    return std::ranges::find(element.OverrideType(), type) != element.OverrideType().end();
}

} // namespace

// ---- Elements -----------------------------------------------------------------------------------------------

SkinDatabase::SkinDatabase(std::span<Asset* const> assets)
{
    for (Asset* const asset : assets)
    {
        // ISkinData is no base of Asset, so only a cast at run time gets from one to the other. It
        // gives null for a null entry or a SkinKit, and both are skipped.
        const ISkinData* const element = dynamic_cast<const ISkinData*>(asset);
        if (!element)
            continue;
        // The id must be final by now: an element without its own gets the asset's name in
        // WhenLoaded, and two that are still empty would collide here.
        if (!_byId.emplace(element->ID(), element).second)
            throw std::invalid_argument("two skins are named " + element->ID());
        // Keeps the order of the list, which GetList hands on and Complete relies on when it takes
        // the first that fits.
        _all.push_back(element);
    }
}

const ISkinData* SkinDatabase::GetOne(const std::string& id) const
{
    const auto found = _byId.find(id);
    return found != _byId.end() ? found->second : nullptr;
}

std::vector<const ISkinData*> SkinDatabase::GetList(SkinType type) const
{
    std::vector<const ISkinData*> fitting;
    std::ranges::copy_if(_all, std::back_inserter(fitting),
                         [type](const ISkinData* element) { return element->ElementType() == type; });
    return fitting;
}

// ---- Outfits ------------------------------------------------------------------------------------------------

SkinProvider::SkinProvider(Storage<SkinStorage>& storage, const SkinServiceData& data)
    : _data(data), _storage(storage), _database(data.allSkins), _defaultSelectedSkins(data.defaultSkins),
      _defaultUnlockedSkins(data.unlockedSkins)
{
    for (const BodyArm& entry : data.arms)
    {
        // Each entry must name a body, since its id is the key. The arm may be null, and GetArm
        // then answers the same as for an unknown body.
        if (!_arms.emplace(entry.body->ID(), entry.arm).second)
            throw std::invalid_argument("two arms for " + entry.body->ID());
    }
}

std::vector<std::string> SkinProvider::CreateSkin(const std::vector<std::string>& skin, const std::string& id) const
{
    const ISkinData* const added = _database.GetOne(id);
    std::vector<std::string> result = skin;
    if (!added)
        return result;
    // With shirt, jeans and cap worn, a suit of type Body that overrides Legs leaves cap and suit.
    // An id that is worn already is erased by its own type and added again, so it does not come
    // twice. Worn ids that the database does not know stay.
    std::erase_if(result, [&](const std::string& worn) {
        const ISkinData* const element = _database.GetOne(worn);
        return element && (element->ElementType() == added->ElementType() || Displaces(*added, element->ElementType()));
    });
    result.push_back(id);
    return result;
}

std::vector<std::string> SkinProvider::PutOn(std::vector<std::string> skin, const std::string& id) const
{
    const ISkinData* const added = _database.GetOne(id);
    if (!added)
        return skin;
    // The direction that CreateSkin leaves out: with suit and cap worn, jeans first take off the
    // suit, because it displaces Legs. Complete has to come last, as only then can it see that the
    // Body is bare.
    std::erase_if(skin, [&](const std::string& worn) {
        const ISkinData* const element = _database.GetOne(worn);
        return element && Displaces(*element, added->ElementType());
    });
    return Complete(CreateSkin(skin, id));
}

std::vector<std::string> SkinProvider::FilterSkin(const std::vector<std::string>& skin) const
{
    std::vector<std::string> result;
    std::ranges::copy_if(skin, std::back_inserter(result),
                         [this](const std::string& id) { return IsValid(id) && IsUnlocked(id); });
    // Gaps are filled only if something is left. Otherwise the whole default outfit is taken, even
    // the types that are not required, and without asking whether its elements are unlocked.
    if (!result.empty())
        return Complete(std::move(result));
    for (const ISkinData* const element : _defaultSelectedSkins.GetAll())
        result.push_back(element->ID());
    return result;
}

std::vector<std::string> SkinProvider::Complete(std::vector<std::string> skin) const
{
    // A copy to cross types off from. What is left after the loop is neither worn nor displaced by
    // anything worn.
    std::vector<SkinType> missing = _data.requiredTypes;
    for (const std::string& id : skin)
    {
        // A suit has its own legs, a hat its own hair.
        if (const ISkinData* const element = _database.GetOne(id))
            std::erase_if(missing,
                          [&](SkinType type) { return type == element->ElementType() || Displaces(*element, type); });
    }
    for (const SkinType type : missing)
    {
        // The first default of the type wins. Without one the type stays missing.
        if (const std::vector<const ISkinData*> fitting = _defaultSelectedSkins.GetList(type); !fitting.empty())
            skin.push_back(fitting.front()->ID());
    }
    return skin;
}

std::vector<std::string> SkinProvider::SerializeConfiguration(const SkinConfiguration& configuration) const
{
    // The types can be dropped, since the database gives them back for each id.
    std::vector<std::string> ids;
    for (const auto& [type, id] : configuration.GetIds())
        ids.push_back(id);
    return ids;
}

void SkinProvider::DeserializeConfiguration(SkinConfiguration& configuration, const std::vector<std::string>& ids) const
{
    Dress(configuration, FilterSkin(ids));
}

Mesh* SkinProvider::GetArm(const std::string& id) const
{
    const auto found = _arms.find(id);
    return found != _arms.end() ? found->second : nullptr;
}

std::vector<SoftShop::CategoryDataProvider> SkinProvider::GetCategories() const
{
    std::vector<SoftShop::CategoryDataProvider> categories;
    // Each provider keeps references to its category and to this object, so both must outlive the
    // answer.
    for (const SoftShop::CategoryData* const category : _data.shopCategories)
        categories.emplace_back(*category, *this);
    return categories;
}

// ---- Dressing -----------------------------------------------------------------------------------------------

void SkinProvider::Dress(SkinConfiguration& configuration, const std::vector<std::string>& ids) const
{
    // A copy, so that the loop does not walk over what RemoveElementId changes.
    const Map<SkinType, std::string> worn = configuration.GetIds();
    for (const auto& [type, id] : worn)
    {
        if (std::ranges::find(ids, id) != ids.end())
            continue;
        configuration.RemoveRenderer(type);
        configuration.RemoveElementId(type);
    }
    // What stays on is attached again as well and gets a new renderer. If two ids of the list
    // exclude each other, the later one wins.
    Attach(configuration, ids);
}

void SkinProvider::TryOn(SkinConfiguration& configuration, const std::string& id) const
{
    Dress(configuration, PutOn(SerializeConfiguration(configuration), id));
}

void SkinProvider::Attach(SkinConfiguration& configuration, const std::vector<std::string>& ids) const
{
    for (const std::string& id : ids)
        Attach(configuration, id);
}

void SkinProvider::Attach(SkinConfiguration& configuration, const std::string& id) const
{
    if (const ISkinData* const element = _database.GetOne(id))
        Attach(configuration, *element);
}

void SkinProvider::Attach(SkinConfiguration& configuration, const ISkinData& element) const
{
    const SkinType type = element.ElementType();
    const SkinFace* const face = dynamic_cast<const SkinFace*>(&element);
    const SkinMeshRenderer* const rigid = dynamic_cast<const SkinMeshRenderer*>(&element);
    const SkinSkinnedMeshRenderer* const clothes = dynamic_cast<const SkinSkinnedMeshRenderer*>(&element);
    // Checked before anything is taken off, so a throw leaves the figure as it was.
    if (!face && !rigid && !clothes)
        throw std::invalid_argument("Skin Attacher is not found");

    std::vector<SkinType> displaced = element.OverrideType();
    displaced.push_back(type);
    // Looks for worn things that hide the new type: trousers over a suit that overrides Legs give
    // Legs and Body to clear. They are collected first and removed afterwards, so the ids do not
    // change during this loop.
    for (const auto& [wornType, id] : configuration.GetIds())
    {
        const ISkinData* const worn = _database.GetOne(id);
        if (worn && Displaces(*worn, type))
            displaced.push_back(wornType);
    }
    for (const SkinType old : displaced)
    {
        configuration.RemoveRenderer(old);
        configuration.RemoveElementId(old);
    }
    // Noted before anything is shown. An element of type None, without content or without a rig to
    // hang on still counts as worn, and what it displaces is gone.
    configuration.AddElementId(type, element.ID());
    if (type == SkinType::None)
        return;

    if (face)
    {
        // A face brings no renderer; it changes the eyes that the figure already has.
        if (const Handle<Face>& eyes = configuration.GetFace())
            eyes->SetFace(face->content);
    }
    else if (clothes && clothes->content)
    {
        World& world = configuration.object().world();
        SkinnedRenderer& renderer = world.Instantiate(clothes->content, &configuration.GetSkinParent());
        // The clothes take over the root and the bones of this figure, so they bend with its
        // skeleton and not with the one they were made on.
        renderer.rootBone = configuration.GetRootBone();
        renderer.bones = configuration.GetBones();
        renderer.object().SetLayer(configuration.object().layer());
        configuration.AddRenderer(type, renderer);
    }
    else if (rigid && rigid->content)
    {
        const Handle<SkinRig> rig = configuration.GetRig(type);
        if (!rig)
            return;
        MeshRenderer& renderer = rig->object().world().Instantiate(rigid->content, &rig->object());
        renderer.object().SetLocalPosition(rigid->offset);
        renderer.object().SetLayer(configuration.object().layer());
        configuration.AddRenderer(type, renderer);
    }
}

// ---- Data ---------------------------------------------------------------------------------------------------

REFLECT(SkinFace, Asset) { FIELDS(SkinFace, id, elementType, overrideType, content) }
REFLECT(SkinMeshRenderer, Asset)
{
    // The content is left out of the list to be declared optional below; Attach checks it before
    // use.
    FIELDS(SkinMeshRenderer, id, elementType, overrideType, offset)
    type.Field("content", &SkinMeshRenderer::content).Optional();
}
REFLECT(SkinSkinnedMeshRenderer, Asset) { FIELDS(SkinSkinnedMeshRenderer, id, elementType, overrideType, content) }

REFLECT(SkinKit, Asset) { FIELDS(SkinKit, item, elements) }

REFLECT_FIELDS(BodyArm, body, arm)

REFLECT(SkinServiceData, Asset)
{
    FIELDS(SkinServiceData, defaultSkins, unlockedSkins, allSkins, requiredTypes, shopCategories, arms)
}

} // namespace game
