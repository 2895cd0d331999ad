#pragma once

#include "core/adverts/adverts_provider.h"
#include "core/saving/result_records.h"

#include <functional>

namespace game
{

class MiniGameServiceData;
class SaveMachine;

/// What the jobs need beyond a gameplay scene.
class MiniGameProvider
{
public:
    explicit MiniGameProvider(const MiniGameServiceData& data) : _data(data) {}
    void Initialize(SaveMachine& saveMachine, AdvertsProvider& advertsProvider);

    const MiniGameServiceData& GetData() const { return _data; }
    /// Whatever a job has just brought goes to the disk at once, with all that counts it.
    void KeepPay();
    /// For more of an order's rewards.
    void ShowMultiplicationRewarded(const Life& owner, MiniGameType miniGameType, std::function<void()> onComplete);
    void ShowCompleteInterstitial(MiniGameType miniGameType);

private:
    const MiniGameServiceData& _data;
    SaveMachine* _saveMachine = nullptr;
    AdvertsProvider* _advertsProvider = nullptr;
};

} // namespace game
