/*
 * Builds the table of sprite objects in its constructor, from three lists. The loader hands the
 * rows to Parse, which stores an object under the first word of the row and then lets the keyword
 * table fill in the rest, so a new keyword needs no change in Parse.
 */
#include "levels/SpriteObjectsData.h"

#include "data/ResourcesPaths.h"
#include "data/rowformat/RowKeywords.h"
#include "data/rowformat/ZothgridFileLoader.h"
#include "framework/Logging.h"

namespace Qarn {

namespace {

const RowKeywords<SpriteObject>& Keywords() {
    using S = SpriteObject;
    // Built once, at the first call. Each entry names the fields that take the keyword's values,
    // in the order of the row, so swapping two of them changes the file format.
    static const RowKeywords<S> keywords = {
        {"wind", &S::windPeriod, &S::windDx},
        {"delay", &S::delay, &S::delayRandom},
        {"glow", &S::hasGlow},
        {"pulse", &S::hasPulse},
        {"wild", &S::isWild},
        {"mapnode", [](S& object, RowReader& row) { object.isLevelNode = row.Word() == "level"; }},
        {"shadow", FileName(&S::shadowSpriteName), &S::shadowAnchor},
        {"flip_shadow", FileName(&S::shadowSpriteName), &S::flipShadowSpriteName, &S::shadowAnchor},
        {"overlay", FileName(&S::overlaySpriteFrame), &S::overlayAnchor},
        {"rotator", FileName(&S::rotatorName), &S::rotatorOffset, &S::rotatorAnchor, &S::rotatorPeriod},
        {"rotator_shadow", FileName(&S::rotatorShadow), &S::rotatorShadowOffset, &S::rotatorShadowAnchor,
         &S::rotatorShadowScale, &S::rotatorShadowSkew},
    };
    return keywords;
}

}  // namespace

SpriteObjectsData::SpriteObjectsData() {
    namespace Paths = Constants::ResourcesPaths;
    for (const auto path : {Paths::SHEET_OBJECTS_PATH, Paths::SCML_OBJECTS_PATH, Paths::SPELL_OBJECTS_PATH}) {
        ZothgridFileLoader::ParseFromResources(path, *this);
    }
}

void SpriteObjectsData::Parse(RowParams row) {
    RowReader words(row, 0);
    std::string_view name = words.Word();
    // The lists have the third flag under the name of the second.
    if (name == "dragonboat_flags2.png" && spriteObjects_.Contains(name)) name = "dragonboat_flags3.png";
    SpriteObject& object = spriteObjects_.Set(name, {});
    object.anchor = words.Vector2();
    while (words.HasMore()) {
        // The Word call for the message also moves the reader on, without which an unknown key
        // could keep the loop going.
        if (!Keywords().Read(object, words)) Brimwick::Logging::LogErrorFormat("Not supported key {0}", words.Word());
    }
}

}  // namespace Qarn
