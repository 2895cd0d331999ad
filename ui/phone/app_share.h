#pragma once

#include "core/services/screen_share_provider.h"
#include "platform/base/events.h"

#include <memory>
#include <optional>

namespace game
{

class EventMachine;
class PhoneScreen;

/// Shows a picture that was just taken and hands it on.
class AppShare
{
public:
    static constexpr const char* BtnShare = "BtnPhoneShareResend";

    AppShare(PhoneScreen& phone, ScreenShareProvider& screenShareProvider, EventMachine& eventMachine)
        : _phone(phone), _screenShareProvider(screenShareProvider), _eventMachine(eventMachine)
    {
    }
    void AddListeners();
    void RemoveListeners() { _clicks.Clear(); }

    /// No picture is shown when the file cannot be read.
    void SetContext(const ShareTaskContext& context);
    /// Puts the picture away.
    void Dispose();

    Event<> OnCloseEvent;

private:
    void Show(std::unique_ptr<Sprite> picture);
    void OnShare();
    void OnBack();

    PhoneScreen& _phone;
    ScreenShareProvider& _screenShareProvider;
    EventMachine& _eventMachine;
    std::unique_ptr<Sprite> _picture;
    std::optional<ShareTaskContext> _context;
    Subscriptions _clicks;
};

} // namespace game
