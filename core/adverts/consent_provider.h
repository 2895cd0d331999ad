#pragma once

#include "core/saving/records.h"
#include "core/saving/storage.h"
#include "platform/data/assets.h"

namespace platform
{
class Device;
}

namespace game
{

class AdMediationProvider;

namespace Scriptables
{

/// Addresses of the documents that the player agrees to.
class ConsentData : public Asset
{
    REFLECTED(ConsentData)
public:
    std::string privacyUrl;
    std::string termsUrl;
};

} // namespace Scriptables

/// Whether the player allows personal adverts and the collection of data: his own choice, and until he has made it what the
/// advertising service knows.
class ConsentProvider
{
public:
    ConsentProvider(Device& device, AdMediationProvider& adMediationProvider, Storage<ConsentData>& storage,
                    const Scriptables::ConsentData& data);
    void Initialize() { OnConsentUpdated.Raise(); }
    void Dispose();

    bool AllowDataCollection() const;
    bool AllowAdsPersonalization() const;
    /// Starts the advertising service, which asks where it must.
    void RequireConsent();
    void OpenPrivacyPolicy();
    void OpenTermsOfService();

    // His choice; Save keeps it and tells everybody.

    void AcceptTerms() { _storage.GetData()->accepted = true; }
    void SetAdsPersonalizationState(bool isAllowed) { _storage.GetData()->allowPersonalization = isAllowed; }
    void SetDataCollectionState(bool isAllowed) { _storage.GetData()->allowDataCollection = isAllowed; }
    void Save();

    Event<> OnConsentUpdated;

private:
    void OnConsentComplete() { OnConsentUpdated.Raise(); }

    Device& _device;
    AdMediationProvider& _adMediationProvider;
    Storage<ConsentData>& _storage;
    const Scriptables::ConsentData& _data;
};

} // namespace game
