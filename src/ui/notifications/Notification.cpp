/*
 * Fills a banner with its texts and picture, then plays its opening animation and a sound. Close
 * only starts the closing animation; when that has finished, OnClosed tells the owner. The owner
 * should therefore add its handler before calling Close, and keep the banner until the event
 * comes.
 */
#include "ui/notifications/Notification.h"

#include "audio/AudioManager.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "shell/Game.h"
#include "ui/popups/PopupAnimEngine.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Brimwick::UI::QuorlPopups::MecanimPopupAnimEngine;

ENGINE_COMPONENT(Notification);

void Notification::OnCreate() {
    Object().Require<MecanimPopupAnimEngine>().OnCloseAnimationFinished.Add(this, [this] { OnClosed(); });
}

void Notification::Open(const NotificationConfig& config) {
    title_->SetKey({config.title.textKey}, config.title.textArgs);
    message_->SetKey({config.message.textKey}, config.message.textArgs);
    item_->Init(config.look, 0, {});
    Object().Require<MecanimPopupAnimEngine>().PlayOpenAnimation();
    Audio().PlaySfx(SFX::NOTIFICATION_TOP);
}

void Notification::Close() { Object().Require<MecanimPopupAnimEngine>().PlayCloseAnimation(); }

void Notification::Fields(Engine::FieldReader& f) { f("title", title_)("message", message_)("item", item_); }

}  // namespace Qarn
