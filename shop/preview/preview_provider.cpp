/*
 * Keeps one item model or the dressed figure visible on a stage that is built on first use, and
 * steers the camera around it. Whatever is shown becomes the last instance, replaces the one
 * before it and brings its own camera offsets. From then on the stage's update event recomputes
 * the camera from the bounds of that instance. Item models are kept for reuse until Hide drops
 * them together with the stage.
 */
#include "shop/preview/preview_provider.h"

#include "platform/game.h"
#include "player/figures/rig_universal.h"

namespace game
{

// data.skeleton must be set, since it is dereferenced here. The arguments are held by reference
// and have to outlive the provider.
PreviewProvider::PreviewProvider(Game& game, const InventoryMapperProvider& mapperProvider,
                                 PlayerProvider& playerProvider, const PreviewServiceData& data)
    : _game(game), _mapper(mapperProvider), _data(data), _skinPreview(*this, playerProvider, *data.skeleton)
{
}

PreviewShowcaseView& PreviewProvider::GetView()
{
    if (!_view)
    {
        _view = _game.world().Instantiate(_data.previewTemplate, {0, ImpossibleYPosition, 0}, Quaternion());
        _update = _view->OnUpdateEvent.Subscribe([this] { UpdateCamera(); });
    }
    return *_view;
}

// ---- What is on the stage

bool PreviewProvider::TryShow(const ItemObject* item)
{
    _visible = true;
    // Called for its effect: the stage has to stand even if there turns out to be nothing to put
    // on it.
    GetView();
    const PreviewData* const previewData = item ? _mapper.GetPreviewDataByItemObject(*item) : nullptr;
    const Handle<Object> instance = previewData ? GetInstance(*item, *previewData) : Handle<Object>();
    if (!instance)
    {
        HideLastInstance();
        return false;
    }
    // This model is on the stage already with its offsets in place, so it isn't prepared and
    // placed again.
    if (instance == _lastInstance)
        return true;
    ShowInstance(instance);
    _cameraPositionOffset = previewData->cameraPositionOffset;
    _cameraDistance = previewData->cameraDistanceOffset;
    // Runs on each switch back to a kept model too, so a preparer has to bear being applied
    // repeatedly.
    _prepare.Prepare(*item, *instance);
    instance->SetActive(true);
    instance->SetLocalPosition(Vector3::Zero);
    instance->SetLocalEulerAngles(previewData->modelRotationOffset);
    UpdateCamera();
    return true;
}

Handle<Object> PreviewProvider::GetInstance(const ItemObject& item, const PreviewData& previewData)
{
    // The lookup adds an empty handle for a new item. Without a model it stays empty, and TryShow
    // then clears the stage.
    Handle<Object>& instance = _instances[&item];
    if (!instance && previewData.model)
        instance = _game.world().Instantiate(*previewData.model, GetView().modelHolder.get());
    return instance;
}

void PreviewProvider::ShowInstance(const Handle<Object>& instance)
{
    if (instance != _lastInstance)
        SetActive(_lastInstance, false);
    _lastInstance = instance;
}

bool PreviewProvider::TryShowSkin(const ItemObject* item)
{
    _visible = true;
    const SkinObject* const skin = dynamic_cast<const SkinObject*>(item);
    if (!skin)
    {
        HideLastInstance();
        return false;
    }
    _skinPreview.TryShow(*skin);
    return TryActivateSkinShowcase();
}

void PreviewProvider::ResetSkin()
{
    _visible = true;
    _skinPreview.RestoreCharacter();
    TryActivateSkinShowcase();
}

bool PreviewProvider::TryActivateSkinShowcase()
{
    GetView();
    _cameraPositionOffset = _data.skinPreviewData.cameraPositionOffset;
    _cameraDistance = _data.skinPreviewData.cameraDistanceOffset;
    const Handle<Object> figure = _skinPreview.GetInstance();
    // An empty figure is passed on as well: that hides the previous model before the early return.
    ShowInstance(figure);
    if (!figure)
        return false;
    _prepare.Prepare<SkinObject>(*figure);
    figure->SetActive(true);
    UpdateCamera();
    return true;
}

void PreviewProvider::Hide()
{
    // Showing or resetting raises the flag, and exchange lowers it, so a second Hide in a row does
    // nothing.
    if (!std::exchange(_visible, false))
        return;
    // The figure goes while the stage it hangs on still stands, and the subscription ends before
    // the view that raises the event is destroyed.
    _skinPreview.Dispose();
    _lastInstance = {};
    _update.End();
    // The models stand below it.
    Destroy(_view);
    _instances.clear();
}

// ---- Camera

void PreviewProvider::SetCameraDeltaPosition(Vector2 deltaPosition)
{
    if (_view)
        _view->SetDeltaRotation(deltaPosition);
}

Bounds PreviewProvider::GetModelBounds() const
{
    // A figure moves: its place is what counts.
    if (_lastInstance == _skinPreview.GetInstance())
        return {_view->characterRig->pivot->position(), Vector3::Zero};
    // Starts from the first renderer's box. An empty box at the origin would stretch the bounds
    // from there to the model and shift their centre.
    std::optional<Bounds> bounds;
    for (const Handle<MeshRenderer>& renderer : _lastInstance->FindAllDown<MeshRenderer>())
    {
        if (bounds)
            bounds->Include(renderer->bounds());
        else
            bounds = renderer->bounds();
    }
    return bounds.value_or(Bounds{});
}

void PreviewProvider::UpdateCamera()
{
    if (!_lastInstance)
        return;
    const Bounds bounds = GetModelBounds();
    // Extents of (1, 2, 2) have length 3; with a margin of 2 and an offset of 0.5 the camera
    // stands 6.5 away. A figure has zero extents, so its distance is the offset alone.
    const float distance = Length(bounds.extents) * _view->marginPercent + _cameraDistance;
    const Vector3 target = bounds.center + _cameraPositionOffset;
    const Vector3 way = FromEuler(_view->Angles()) * (_view->modelHolder->forward() * distance);
    Object& camera = _view->overlayCamera->object();
    camera.SetPosition(target + way);
    camera.LookAt(target);
}

REFLECT(PreviewServiceData, Asset) { FIELDS(PreviewServiceData, previewTemplate, skeleton, skinPreviewData) }

} // namespace game
