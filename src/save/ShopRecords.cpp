/*
 * Keeps the shop's records for a player: gems paid out by the day, purchases per merchant slot,
 * VIP values and the wait for the next video ad chest. Each record names its saved values in
 * Fields. An annuity has no field for its last payment, which follows from the activation date
 * plus the days consumed. A payment therefore asks IsGemsAnnuityDue first, as it pulls back a paid
 * day that lies in the future, and then ConsumeGemsAnnuity, which would refuse such a day with an
 * error.
 */
#include "save/ShopRecords.h"

#include <algorithm>

#include "config/LibShopItemsData.h"
#include "data/json/JsonFields.h"
#include "framework/Logging.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"

namespace Qarn {

using Brimwick::Logging;

GemsAnnuitySaveData::GemsAnnuitySaveData(const GameConfigs::LibGemsAnnuity& annuity, Engine::DateTime activation)
    : activation_(activation), daysLeft_(annuity.durationDays) {}

void GemsAnnuitySaveData::Fields(JsonFields& f) {
    f.Required("ActivationTimeStamp", activation_)("DaysConsumed", daysConsumed_)("DaysLeft", daysLeft_);
}

// More consumed days also move LastPaidDay forward by the same number, so no date has to be set
// here.
void GemsAnnuitySaveData::Consume(std::int32_t days) {
    daysConsumed_ += days;
    daysLeft_ -= days;
}

void AnnuitiesSaveData::Fields(JsonFields& f) { f("GemsAnnuities", annuities_); }

std::int32_t AnnuitiesSaveData::GetDaysLeft(std::string_view id) const {
    const GemsAnnuitySaveData* annuity = annuities_.Find(id);
    return annuity ? annuity->DaysLeft() : 0;
}

void AnnuitiesSaveData::AddGemsAnnuity(std::string_view id, GemsAnnuitySaveData annuity) {
    annuities_.Add(id, std::move(annuity));
    TriggerGemsAnnuitiesModified();
}

void AnnuitiesSaveData::IncrementGemsAnnuityDaysLeft(std::string_view id, std::int32_t days) {
    GemsAnnuitySaveData* annuity = annuities_.Find(id);
    if (!annuity) {
        return Logging::LogErrorFormat(
            "Trying to increment days left for gems annuity which is not present in save data, id {0}.", id);
    }
    annuity->IncrementDaysLeft(days);
    TriggerGemsAnnuitiesModified();
}

bool AnnuitiesSaveData::IsGemsAnnuityDue(std::string_view id, Engine::DateTime today) {
    GemsAnnuitySaveData* annuity = annuities_.Find(id);
    if (!annuity) return false;
    if (annuity->LastPaidDay() > today) {
        // Only the activation moves. With 3 days consumed and today the 10th it becomes the 7th,
        // so LastPaidDay gives the 10th and the next payment is due on the 11th.
        annuity->SetLastPaidDay(today);
        modified_();
    }
    return annuity->LastPaidDay() < today;
}

std::int32_t AnnuitiesSaveData::ConsumeGemsAnnuity(std::string_view id, Engine::DateTime currentDate) {
    GemsAnnuitySaveData* annuity = annuities_.Find(id);
    if (!annuity) {
        Logging::LogErrorFormat("Trying to consume gems annuity which is not present in save data, id {0}.", id);
        return 0;
    }
    const Engine::DateTime lastPaid = annuity->LastPaidDay();
    if (currentDate <= lastPaid) {
        Logging::LogErrorFormat(
            "Trying to consume gems annuity with latest consume day date {0} greater or equal current date {1}.",
            lastPaid.ToDateText(), currentDate.ToDateText());
        return 0;
    }
    // Missed days are paid together: last paid on the 4th and now the 9th gives 5, but only 3 if 3
    // days are left.
    const std::int64_t elapsed = (currentDate - lastPaid).Ticks() / Engine::TimeSpan::TicksPerDay;
    const auto due = static_cast<std::int32_t>(std::min<std::int64_t>(elapsed, annuity->DaysLeft()));
    annuity->Consume(due);
    // A used up annuity leaves the save. Its pointer is invalid from here on, so the result comes
    // from the local value.
    if (annuity->DaysLeft() <= 0) annuities_.Remove(id);
    TriggerGemsAnnuitiesModified();
    return due;
}

void AnnuitiesSaveData::TriggerGemsAnnuitiesModified() {
    modified_();
    GlobalNotifier::Instance().TriggerAndReport(GemsAnnuitiesChangedEvent());
}

void MerchantSaveData::Fields(JsonFields& f) { f("Generation", generation_)("SlotCounts", slotCounts_); }

// After the server's clock was ahead, what the player has bought counts for today.
void MerchantSaveData::SetGeneration(std::int32_t generation) {
    if (generation >= generation_) slotCounts_.clear();
    generation_ = generation;
}

std::int32_t MerchantSaveData::GetCountForSlot(std::int32_t slot) const {
    const auto index = static_cast<std::size_t>(slot);
    // The list is only as long as the highest slot bought from, so a slot beyond it has no
    // purchases.
    return slot >= 0 && index < slotCounts_.size() ? slotCounts_[index] : 0;
}

void MerchantSaveData::IncrementCountForSlot(std::int32_t slot) {
    const auto index = static_cast<std::size_t>(slot);
    // The gap is filled with zeros: a first purchase in slot 3 makes an empty list 0, 0, 0, 1.
    if (index >= slotCounts_.size()) slotCounts_.resize(index + 1);
    ++slotCounts_[index];
    modified_();
}

void VipSaveData::Fields(JsonFields& f) {
    f.Required("LastVipGiftTimestamp", lastGift_)("VipPointsCompensation", pointsCompensation_);
}

void VipSaveData::SetLastVipDailyAutomatonTimestamp(Engine::DateTime date) {
    lastGift_ = date;
    modified_();
}

void VipSaveData::SetVipPointsCompensation(std::int32_t points) {
    pointsCompensation_ = points;
    modified_();
}

void VideoAdData::Fields(JsonFields& f) {
    f.Required("CooldownVideoAdChest", cooldownEnd_)("GdprConsent", gdprConsent);
}

// The end is a point in time, so the wait also runs while the game is closed.
bool VideoAdData::GetCooldown() const { return cooldownEnd_ > Now(); }

void VideoAdData::BeginCooldown(float seconds) { cooldownEnd_ = Now() + Engine::TimeSpan::FromSeconds(seconds); }

}  // namespace Qarn
