#pragma once

#include "core/helpers/min_max_value.h"
#include "core/word_ids.h"
#include "platform/base/handle.h"
#include "platform/data/assets.h"
#include "platform/data/localisation.h"
#include "platform/picture/sprite.h"

#include <string>
#include <vector>

namespace game
{

class SettingsScreen;
using SupportedLanguages = Language;

struct FPSOption
{
    REFLECTED(FPSOption)
    int fps = 30;
    /// Seconds of a physics step; they divide the frame time.
    float fixedTimeStep = 1.0f / 60;
    WordIDs description{};
};

struct QualityOption
{
    REFLECTED(QualityOption)
    int level = 0;
    WordIDs title{};
    WordIDs description{};
};

struct BoolOption
{
    REFLECTED(BoolOption)
    bool state = false;
    WordIDs title{};
};

struct LanguageOption
{
    REFLECTED(LanguageOption)
    SupportedLanguages language = SupportedLanguages::English;
    WordIDs title{};
    /// As it is saved.
    std::string code;
    /// Its flag.
    Sprite* country = nullptr;
};

/// What the player's settings offer, and how long the start may wait.
class SettingsData : public Asset
{
    REFLECTED(SettingsData)
public:
    Handle<SettingsScreen> screenTemplate;
    MinMaxValue sensitivity{1, 20};
    std::vector<FPSOption> fpsOptions;
    std::vector<QualityOption> qualityOptions;
    /// For shadows and effects alike.
    std::vector<BoolOption> boolOptions;
    std::vector<LanguageOption> languageOptions;
    /// Seconds since launch until which the start waits for the remote configuration.
    float firebaseConfigWaitingTimeout = 5;

    // The first option that matches, or -1.

    int GetFPSOptionIndex(int frameRate) const;
    int GetQualityOptionIndex(int level) const;
    int GetBoolOptionIndex(bool state) const;
    int GetLanguageOptionIndex(const std::string& code) const;
    int GetLanguageOptionIndex(SupportedLanguages language) const;
};

} // namespace game
