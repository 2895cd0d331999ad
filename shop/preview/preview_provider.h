#pragma once

#include "shop/preview/preview_prepare.h"
#include "shop/preview/preview_showcase_view.h"
#include "shop/preview/preview_skin_provider.h"
#include "shop/products/inventory_mapper_provider.h"

#include <unordered_map>

namespace game
{

class PreviewServiceData : public Asset
{
    REFLECTED(PreviewServiceData)
public:
    Handle<PreviewShowcaseView> previewTemplate;
    /// Whom clothes are tried on.
    SkinModels* skeleton = nullptr;
    /// How he is seen, measured from his feet.
    PreviewData skinPreviewData;
};

/// Shows what the shop sells on a stage far below the city, where the player turns it. The stage and its models last
/// until Hide.
class PreviewProvider
{
public:
    static constexpr float ImpossibleYPosition = -200;

    PreviewProvider(Game& game, const InventoryMapperProvider& mapperProvider, PlayerProvider& playerProvider,
                    const PreviewServiceData& data);
    PreviewProvider(const PreviewProvider&) = delete;

    /// False for null and for what has no model: then the stage is empty.
    bool TryShow(const ItemObject* item);
    /// On the player's figure, over what it wears by now. False for what nobody can wear.
    bool TryShowSkin(const ItemObject* item);
    /// The figure as the player is. Nobody is there before something was tried on.
    void ResetSkin();
    bool HasModel() const { return bool(_lastInstance); }
    /// A swipe's movement since the last frame, in units of the interface.
    void SetCameraDeltaPosition(Vector2 deltaPosition);
    /// Takes down the stage with all that was on it.
    void Hide();

    PreviewShowcaseView& GetView();

private:
    Handle<Object> GetInstance(const ItemObject& item, const PreviewData& previewData);
    void ShowInstance(const Handle<Object>& instance);
    void HideLastInstance() { ShowInstance({}); }
    bool TryActivateSkinShowcase();
    void UpdateCamera();
    Bounds GetModelBounds() const;

    Game& _game;
    const InventoryMapperProvider& _mapper;
    const PreviewServiceData& _data;
    PreviewPrepare _prepare;
    PreviewSkinProvider _skinPreview;
    std::unordered_map<const ItemObject*, Handle<Object>> _instances;
    Handle<PreviewShowcaseView> _view;
    Handle<Object> _lastInstance;
    bool _visible = false;
    Vector3 _cameraPositionOffset;
    float _cameraDistance = 0;
    Subscription _update;
};

} // namespace game
