#pragma once

#include "core/names.h"
#include "platform/base/events.h"

#include <functional>
#include <string>

namespace platform
{
class Button;
}

namespace game
{

class CountersProvider;
class EventMachine;
class MediaProvider;
class PhoneScreen;
class PlayerHandler;
class UniteShopProvider;

/// Icons of the home page that open something outside the phone.
class LauncherApp
{
public:
    LauncherApp(const PhoneScreen& phone, EventMachine& eventMachine) : _phone(phone), _eventMachine(eventMachine) {}
    void RemoveListeners() { _clicks.Clear(); }

protected:
    /// A click opens it and is reported.
    void Follow(const Handle<Button>& icon, std::function<void()> open, const char* clickId);

    const PhoneScreen& _phone;
    EventMachine& _eventMachine;
    Subscriptions _clicks;
};

class AppGifts : public LauncherApp
{
public:
    static constexpr const char* ButtonClick = "BtnPhoneGifts";
    using LauncherApp::LauncherApp;
    void AddListeners();
};

class AppQuests : public LauncherApp
{
public:
    static constexpr const char* CallerPhone = "phone_icon";
    static constexpr const char* ButtonClick = "BtnPhoneQuests";
    /// The icon's badge counts new quests from now on.
    AppQuests(const PhoneScreen& phone, EventMachine& eventMachine, CountersProvider& countersProvider);
    void AddListeners();
};

class AppMemes : public LauncherApp
{
public:
    static constexpr const char* ButtonClick = "BtnMemes";
    using LauncherApp::LauncherApp;
    void AddListeners();
};

class AppSettings : public LauncherApp
{
public:
    static constexpr const char* ButtonClick = "BtnPhoneSettings";
    using LauncherApp::LauncherApp;
    void AddListeners();
};

class AppShop : public LauncherApp
{
public:
    AppShop(const PhoneScreen& phone, EventMachine& eventMachine, UniteShopProvider& shopProvider)
        : LauncherApp(phone, eventMachine), _shopProvider(shopProvider)
    {
    }
    /// The shop reports by itself who opens it.
    void AddListeners();

private:
    UniteShopProvider& _shopProvider;
};

/// The game's pages elsewhere.
class AppMedia : public LauncherApp
{
public:
    static constexpr const char* BtnMediaYouTube = "BtnPhoneYoutube";
    // Reports have always known it under this name.
    static constexpr const char* BtnMediaDiscord = "BtnPhoneDiscrod";
    static constexpr const char* BtnMediaTelegram = "BtnPhoneTelegram";
    AppMedia(const PhoneScreen& phone, EventMachine& eventMachine, MediaProvider& mediaProvider)
        : LauncherApp(phone, eventMachine), _mediaProvider(mediaProvider)
    {
    }
    void AddListeners();

private:
    MediaProvider& _mediaProvider;
};

/// The wardrobe has no icon of its own: the phone opens it.
class AppSkins
{
public:
    AppSkins(const PlayerHandler& playerHandler, EventMachine& eventMachine)
        : _playerHandler(playerHandler), _eventMachine(eventMachine)
    {
    }
    /// Where the player stands, turned as he looks.
    void StartCustomization();

private:
    const PlayerHandler& _playerHandler;
    EventMachine& _eventMachine;
};

} // namespace game
