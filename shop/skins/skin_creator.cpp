#include "shop/skins/skin_creator.h"

namespace game
{

void SkinCreator::Create(World& world)
{
    // The templates are switched off themselves, so that nothing of the models begins before it is shown.
    const auto make = [&](const Handle<Object>& original) {
        Object& copy = world.Instantiate(*original);
        copy.SetActive(false);
        return Handle<Object>(copy);
    };
    _fpsLeftArm = make(_skeleton.arm);
    _fpsRightArm = make(_skeleton.arm);
    _thirdPersonObject = make(_skeleton.actor);
    _configuration = _thirdPersonObject->Find<SkinConfiguration>();
    _thirdPersonRig = _thirdPersonObject->Find<RiggedActor>();
}

void SkinCreator::Dispose()
{
    Destroy(_fpsLeftArm);
    Destroy(_fpsRightArm);
    Destroy(_thirdPersonObject);
}

REFLECT(SkinModels, Asset) { FIELDS(SkinModels, actor, arm) }

} // namespace game
