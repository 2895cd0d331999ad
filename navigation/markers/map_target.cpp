#include "navigation/markers/map_target.h"

namespace game
{

void MissionTarget::SetPosition(Object& target)
{
    if (!Target->IsAlive())
        return;
    Target->GetTransform()->SetPosition(target.position());
    Target->GetItem()->Follow(target);
}

void MissionTarget::Show()
{
    Target->Show();
    if (Target->IsAlive())
        Target->GetItem()->Show();
}

void MissionTarget::Hide()
{
    if (Target->IsAlive())
        Target->GetItem()->Hide();
    Target->Hide();
}

void MissionTarget::Release()
{
    Hide();
    Target->Release();
}

void SearchingZone::SetPosition(Vector3 position)
{
    const Vector3 place{position.x, Height, position.z};
    if (WorldZone->IsAlive())
        WorldZone->GetTransform()->SetPosition(place);
    if (UIZone->IsAlive())
        UIZone->GetTransform()->SetPosition(place);
}

void SearchingZone::Resize(float radius)
{
    if (WorldZone->IsAlive())
        WorldZone->GetTransform()->SetLocalScale(Vector3::One * radius);
    if (UIZone->IsAlive())
        UIZone->GetItem()->SetCircleWidth(2 * radius);
}

void SearchingZone::Show()
{
    WorldZone->Show();
    UIZone->Show();
    if (!UIZone->IsAlive())
        return;
    UIZone->GetItem()->Show();
    UIZone->GetItem()->SetCircle(true);
}

void SearchingZone::Hide()
{
    WorldZone->Hide();
    if (!UIZone->IsAlive())
        return;
    UIZone->GetItem()->SetCircle(false);
    UIZone->GetItem()->Hide();
}

void SearchingZone::Release()
{
    Hide();
    WorldZone->Release();
    UIZone->Release();
}

} // namespace game
