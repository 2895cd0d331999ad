#pragma once

#include "shop/skins/skin_creator.h"

#include <memory>

namespace game
{

class PlayerProvider;
class PreviewProvider;
class SkinObject;

/// The player's own figure on the stage, which tries on clothes.
class PreviewSkinProvider
{
public:
    PreviewSkinProvider(PreviewProvider& previewProvider, PlayerProvider& playerProvider, const SkinModels& skeleton)
        : _previewProvider(previewProvider), _playerProvider(playerProvider), _skeleton(skeleton)
    {
    }

    /// What he tries on stays on him.
    bool TryShow(const SkinObject& skinObject);
    /// None before he has tried on something.
    Handle<Object> GetInstance() const;
    /// Back into what he owns and wears.
    void RestoreCharacter();
    void Dispose() { _skin.reset(); }

private:
    void InitCharacter();
    void RigCharacter();
    void Equip(const SkinObject& skinObject);

    PreviewProvider& _previewProvider;
    PlayerProvider& _playerProvider;
    const SkinModels& _skeleton;
    std::unique_ptr<SkinCreator> _skin;
};

} // namespace game
