#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "save/ModifiedHook.h"
#include "shop/GdprConsentStatus.h"

namespace Qarn {

namespace GameConfigs {
struct LibGemsAnnuity;
}

// Gems that the player has bought and gets day by day.
class GemsAnnuitySaveData final : public JsonRecord {
public:
    GemsAnnuitySaveData() = default;
    GemsAnnuitySaveData(const GameConfigs::LibGemsAnnuity& annuity, Engine::DateTime activation);

    Engine::DateTime ActivationTimeStamp() const { return activation_; }
    std::int32_t DaysConsumed() const { return daysConsumed_; }
    std::int32_t DaysLeft() const { return daysLeft_; }
    void Consume(std::int32_t days);
    void IncrementDaysLeft(std::int32_t days) { daysLeft_ += days; }
    // The date of the last day that was paid, or of the activation.
    Engine::DateTime LastPaidDay() const { return activation_.Date() + Engine::TimeSpan::FromDays(daysConsumed_); }
    void SetLastPaidDay(Engine::DateTime day) { activation_ = day - Engine::TimeSpan::FromDays(daysConsumed_); }

private:
    void Fields(JsonFields& f) override;

    Engine::DateTime activation_;
    std::int32_t daysConsumed_ = 0, daysLeft_ = 0;
};

class AnnuitiesSaveData final : public JsonRecord {
public:
    explicit AnnuitiesSaveData(ModifiedHook modified) : modified_(std::move(modified)) {}

    const Engine::OrderedMap<std::string, GemsAnnuitySaveData>& GemsAnnuitiesSaveData() const { return annuities_; }
    bool HasGemsAnnuity(std::string_view id) const { return annuities_.Contains(id); }
    // Returns null if the player doesn't have it.
    const GemsAnnuitySaveData* GetGemsAnnuity(std::string_view id) const { return annuities_.Find(id); }
    std::int32_t GetDaysLeft(std::string_view id) const;
    void AddGemsAnnuity(std::string_view id, GemsAnnuitySaveData annuity);
    void IncrementGemsAnnuityDaysLeft(std::string_view id, std::int32_t days);
    // Whether the player gets gems today. After a wrong clock, one that was paid in the future goes on from today.
    bool IsGemsAnnuityDue(std::string_view id, Engine::DateTime today);
    // Returns for how many days the player gets gems now. The date is the server's, at midnight.
    std::int32_t ConsumeGemsAnnuity(std::string_view id, Engine::DateTime currentDate);

private:
    void Fields(JsonFields& f) override;
    void TriggerGemsAnnuitiesModified();

    ModifiedHook modified_;
    Engine::OrderedMap<std::string, GemsAnnuitySaveData> annuities_;
};

// What the player has bought from the merchant, who has new goods each day.
class MerchantSaveData final : public JsonRecord {
public:
    explicit MerchantSaveData(ModifiedHook modified) : modified_(std::move(modified)) {}

    std::int32_t Generation() const { return generation_; }  // of the goods that the player has seen
    void SetGeneration(std::int32_t generation);
    std::int32_t GetCountForSlot(std::int32_t slot) const;
    void IncrementCountForSlot(std::int32_t slot);

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    std::int32_t generation_ = 0;
    std::vector<std::int32_t> slotCounts_;
};

class VipSaveData final : public JsonRecord {
public:
    explicit VipSaveData(ModifiedHook modified) : modified_(std::move(modified)) {}

    // The date of the latest daily gift.
    Engine::DateTime LastVipDailyAutomatonTimestamp() const { return lastGift_; }
    void SetLastVipDailyAutomatonTimestamp(Engine::DateTime date);
    // Points that the player has got without a purchase.
    std::int32_t VipPointsCompensation() const { return pointsCompensation_; }
    void SetVipPointsCompensation(std::int32_t points);

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    Engine::DateTime lastGift_;
    std::int32_t pointsCompensation_ = 0;
};

class VideoAdData final : public JsonRecord {
public:
    GdprConsentStatus gdprConsent = GdprConsentStatus::NOT_SEEN;

    // Whether the player has to wait for the next chest.
    bool GetCooldown() const;
    Engine::DateTime GetCooldownTime() const { return cooldownEnd_; }
    // Doesn't make the save dirty: the chest does.
    void BeginCooldown(float seconds);

private:
    void Fields(JsonFields& f) override;

    Engine::DateTime cooldownEnd_;
};

}  // namespace Qarn
