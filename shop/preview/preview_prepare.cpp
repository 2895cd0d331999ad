/*
 * Readies a model for the preview stage according to the type of the item it belongs to.
 * PreviewPrepare searches a short list for that type and hands the model to the preparer beside
 * it, which at the least moves the model's renderers to the showcase layer.
 */
#include "shop/preview/preview_prepare.h"

#include "core/helpers/tags_layers.h"
#include "platform/game.h"
#include "vehicles/vehicle.h"

namespace game
{

void BasePrepare::Prepare(Object& instance) const
{
    const int layer = TagsLayers::GetShowcaseLayer(instance.game().layers());
    // Inactive parts are included, because one switched on later would otherwise still be on its
    // old layer.
    for (const Handle<MeshRenderer>& renderer : instance.FindAllDown<MeshRenderer>(Inactive::Included))
        renderer->object().SetLayer(layer);
}

void VehiclePrepare::Prepare(Object& instance) const
{
    BasePrepare::Prepare(instance);
    if (const auto vehicle = instance.FindDown<IEnterableVehicle>(Inactive::Included))
        vehicle->DeactivateOptimization();
    if (const auto promo = instance.FindDown<IEnterablePromoVehicle>(Inactive::Included))
        promo->Disable();
}

PreviewPrepare::PreviewPrepare()
{
    _preparers.emplace_back(typeid(WeaponObject), std::make_unique<WeaponPrepare>());
    _preparers.emplace_back(typeid(VehicleObject), std::make_unique<VehiclePrepare>());
    _preparers.emplace_back(typeid(SkinObject), std::make_unique<SkinPrepare>());
}

void PreviewPrepare::Prepare(std::type_index kind, Object& instance) const
{
    for (const auto& [prepared, preparer] : _preparers)
    {
        // typeid tells a derived class from its base, so a kind that isn't listed leaves the model
        // untouched.
        if (prepared == kind)
            return preparer->Prepare(instance);
    }
}

} // namespace game
