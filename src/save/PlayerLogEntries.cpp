/*
 * Converts log entries to and from JSON and passes new ones to a save document, which numbers and
 * dates them. Add goes to the game's current save, while a snapshot goes to the document that the
 * caller names.
 */
#include "save/PlayerLogEntries.h"

#include <utility>

#include "data/json/JSONObjectUtils.h"
#include "data/json/JsonText.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {

Json PlayerLogEntry::Save() const {
    Json json =
        Json::Object("Id", id, "ClientCreated", JSONObjectUtils::SaveDateTime(clientCreated), "Command", command);
    if (!target1.empty()) json.Add("Target1", target1);
    if (!target2.empty()) json.Add("Target2", target2);
    if (amount != 0) json.Add("Amount", amount);
    if (!extra.empty()) json.Add("Extra", extra);
    return json;
}

PlayerLogEntry PlayerLogEntry::Load(const Json& json) {
    using JSONObjectUtils::GetField;
    PlayerLogEntry entry;
    GetField(json, entry.id, "Id");
    GetField(json, entry.clientCreated, "ClientCreated");
    GetField(json, entry.command, "Command");
    GetField(json, entry.target1, "Target1");
    GetField(json, entry.target2, "Target2");
    GetField(json, entry.amount, "Amount");
    GetField(json, entry.extra, "Extra");
    return entry;
}

void PlayerLogEntries::Add(PlayerLogEntry entry) {
    if (PlayerSaveData* document = GameManager::PlayerSave()) document->AddLogEntry(std::move(entry));
}

void PlayerLogEntries::AddSnapshotOfCurrentState(PlayerSaveData& document) {
    // Save() resets the dirtiness to NotDirty, so the old value is read first.
    const auto dirtiness = document.DataDirtiness();
    std::string json = PrintJson(document.Save());
    document.SetDataDirtiness(dirtiness);  // this JSON isn't stored
    // The JSON was printed before this entry is added, so the snapshot doesn't contain itself.
    document.AddLogEntry({.command = "Snapshot", .extra = std::move(json)});
}

}  // namespace Qarn
