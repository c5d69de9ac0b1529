/*
 * Runs the screen of a world map: it draws the map of location_, reveals what the player's
 * progress has opened and starts battles. Prepare makes mini maps ahead, then ShowMenu creates the
 * camera once and calls CreateWorld when ProgressText differs from drawnProgress_. CreateWorld
 * draws the known state, lets Reveal open new roads, and sets up the camera, clouds and hero. Taps
 * arrive as events of the camera, go through FocusMapNode and end in HandleMapNodeSelected, which
 * the main button and nodes that open by themselves use too.
 */
#include "screens/worldmap/WorldMapGameStateController.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>

#include "audio/AudioManager.h"
#include "combat/units/UnitType.h"
#include "config/LibCampaignsData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "engine/base/Errors.h"
#include "engine/base/Text.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "levels/LevelAssetContainer.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/CampaignBattleLocation.h"
#include "localization/LocalizationManager.h"
#include "map/MapEvents.h"
#include "map/WorldMapData.h"
#include "notifications/BadgeUtils.h"
#include "save/AvatarSaveData.h"
#include "save/PlayerSaveData.h"
#include "screens/preparation/LevelPreparationPopup.h"
#include "screens/worldmap/CampaignUtils.h"
#include "screens/worldmap/MapCloudView.h"
#include "screens/worldmap/MapEdgeView.h"
#include "screens/worldmap/MapNodeView.h"
#include "screens/worldmap/MilestoneProgressView.h"
#include "screens/worldmap/MilestoneRewardPopup.h"
#include "screens/worldmap/StarProgressView.h"
#include "screens/worldmap/TutorialLockUtils.h"
#include "screens/worldmap/WorldMapCameraController.h"
#include "screens/worldmap/WorldMapLocationHolder.h"
#include "screens/worldmap/WorldMapReveal.h"
#include "screens/worldmap/WorldMapTeaserController.h"
#include "screens/worldmap/WorldMapTimerController.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "ui/PopupManager.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"

namespace Qarn {

using Engine::Vec2, Engine::Vec3;

ENGINE_COMPONENT(WorldMapGameStateController);

namespace {

constexpr Vec2 CloudGridSize{64, 48};
constexpr float InitialDelay = 0.5f;  // before anything is revealed

}  // namespace

MenuViewConfig WorldMapGameStateController::ViewConfig() const {
    // Beginners have no other home screen.
    return TutorialLockUtils::IsDashboardLocked() ? ConfigOf(MenuViewPreset::Dashboard)
                                                  : MenuGameStateController::ViewConfig();
}

void WorldMapGameStateController::ObtainData(const std::shared_ptr<IGameStateData>& data) {
    const auto map = std::dynamic_pointer_cast<WorldMapGameStateData>(data);
    // Data of another type, or none, leaves the present map as it is.
    if (!map) return;
    // May be null, in which case Prepare and ShowMenu fall back to the last played campaign.
    location_ = map->battleLocation;
    // Forces a new drawing even if the progress of the new map should read the same as that of the
    // old one.
    drawnProgress_.clear();
}

Engine::Promise<> WorldMapGameStateController::Prepare() {
    if (!location_) ObtainData(CampaignUtils::Visit(CampaignUtils::GetLastPlayedCampaign()));
    // Without a window, or with a map that is drawn and up to date, there is nothing to wait for.
    if (!Engine::Window::Exists() || drawnProgress_ == ProgressText()) return Engine::Promise<>::Resolved();
    Engine::Promise<> done;
    StartRoutine(DrawMiniMaps(done));
    return done;
}

// The map opens levels only when it is shown, so this looks ahead.
Engine::Routine WorldMapGameStateController::DrawMiniMaps(Engine::Promise<> done) {
    const WorldMapData& map = *location_->WorldMapData();
    // Works on a copy that is made through Save and Load. Opening roads in the real progress here
    // would leave Reveal with nothing new to show.
    WorldProgress progress([] {});
    progress.Load(location_->WorldProgress()->Save());
    // CreateWorld does the same to the real progress, so the copy opens the same roads on a first
    // visit.
    progress.GetOrCreateMapNodeProgress(map.RootMapNodeTag()).SetIsShown(true);
    WorldMapReveal::Open(map, progress);
    for (const MapNodeData& node : map.MapNodes()) {
        const MapNodeProgress* played = progress.GetMapNodeProgress(node.tag);
        // Leaves the battles that are open but not yet won.
        if (!node.HasBattle() || !played || !played->IsShown() || played->IsPassed()) continue;
        // Load works from the current node of location_, so this comes first. location_ is shared
        // and ends on the last node drawn, which is why later users set their node again.
        location_->SetMapNode(node);
        try {
            Engine::Picture picture;
            co_await miniMaps_->Load(location_, picture);
        } catch (...) {
            // Ends the matter for this level alone: the loop goes on and done is still resolved,
            // or those who wait for Prepare would hang.
            Engine::ReportError(std::current_exception());  // the player can choose other levels
        }
    }
    done.Resolve();
}

void WorldMapGameStateController::ShowMenu() {
    if (!location_) ObtainData(CampaignUtils::Visit(CampaignUtils::GetLastPlayedCampaign()));
    SetTitle(location_->MapTitle());
    MenuGameStateController::ShowMenu();
    // The camera and its world object outlive HideMenu, so their events are connected just once.
    if (!world_) CreateCamera();
    world_->Object().SetActive(true);
    // CreateWorld also makes hero_, so it has to come before the hero gets his looks below. The
    // printed progress is never empty, hence a cleared drawnProgress_ always leads here.
    if (drawnProgress_ != ProgressText()) CreateWorld();
    ShowGoal();  // the player may have got shards on another screen
    hero_->Animatable().ApplyCharacterMapsInstantly(PlayerSave().GetAvatarSaveData().GetAvatarUnitType().basicMapping);
    Part<StarProgressView>("StarChest").Show();
    Part<WorldMapTimerController>("Countdown").StartTimer(*location_);
    Part<WorldMapTeaserController>("HomeTeaser").Init(*location_);
    Part<InvasionWorldMapTeaserController>("InvasionTeaser").Init(*location_);
    CheckBackButtonAttentionGrabber();
}

void WorldMapGameStateController::CheckBackButtonAttentionGrabber() const {
    const bool hasNewRaid =
        GameManager::Instance()->CanEnterState(GameStateId::Raid) && BadgeUtils::CheckForTutorialRaidBadge();
    // The way to a new raid or a new campaign begins with the back button.
    PanelsManager::Instance()->TopPanel().DrawBackButtonAttentionGrabber(hasNewRaid || FindNewCampaign());
}

void WorldMapGameStateController::HideMenu() {
    // The world is kept, so ShowMenu can bring it back without drawing it again.
    world_->Object().SetActive(false);
    // Prompts mustn't stay on hold on other screens until the reveal ends.
    holdPrompts_.reset();
    MenuGameStateController::HideMenu();
}

void WorldMapGameStateController::HandleEscKey() {
    // Beginners have nowhere to go back to, so for them the key offers to leave the game.
    if (!TutorialLockUtils::IsDashboardLocked()) return MenuGameStateController::HandleEscKey();
    UI::OpenAppExitPopup();
}

void WorldMapGameStateController::OnUpdate(float dt) {
    if (!location_) return;
    const WorldMapData& map = *location_->WorldMapData();
    if (!map.HasClouds()) return;
    if (cloudyArea_ != camera_->ViewableScreenBoundary()) DrawClouds();  // the window may have been resized
    if (clouds_.UpdateTick(dt)) {
        cloudView_->Redraw(clouds_, Configuration().WorldMapData());
    }
    // The clouds are nearer to the player than the land, so they move more.
    const float scale = map.CloudsParallaxScale();
    cloudView_->Object().SetLocalScale({scale, scale, 1});
    // Together with the scale this stretches the clouds around the camera's position. With a scale
    // of 1.2 and the camera at x 100, the clouds' origin is at -20: their point 100 lands on 100 *
    // 1.2 - 20 = 100, still in the centre, while others pass 1.2 times as fast as the land.
    cloudView_->Object().SetLocalPosition(camera_->Object().LocalPosition() * Vec3(1 - scale, 1 - scale, 0));
}

// --- The map

void WorldMapGameStateController::OnCreate() {
    // The mini maps and the level builder of CreateWorld share spriteObjects_, so it is made
    // first.
    miniMaps_.emplace(spriteObjects_.emplace());
    Part<Engine::Button>("Milestone").Clicked.Add(this, [this] { OpenMilestoneRewardPopup(*location_); });
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    for (const std::string_view changed : {WorldMilestoneCompletedEvent::Name, ShardsUpdatedEvent::Name}) {
        evtSlot_.SubscribeOn(changed, {this, [this](const auto&) {
                                           // A hidden screen can skip this, because ShowMenu calls
                                           // ShowGoal anyway.
                                           if (Object().IsActive()) ShowGoal();
                                       }});
    }
    LocalizationManager::Instance().OnLocalizationUpdated.Add(this, [this] {
        if (location_) ShowGoal();  // it has the name of a place
    });
}

void WorldMapGameStateController::CreateCamera() {
    world_ = &Instantiate(worldPrefab_);
    cloudView_ = world_->Object().GetInChildren<MapCloudView>();
    camera_ = world_->Object().GetInChildren<WorldMapCameraController>();
    camera_->WorldMapPressedAction.Add(this, &WorldMapGameStateController::HandleWorldMapPressed);
    camera_->WorldMapReleasedAction.Add(this, &WorldMapGameStateController::HandleWorldMapReleased);
    camera_->WorldMapCancelledAction.Add(this, [this] { FocusMapNode(nullptr); });
    // Looks up levelBuilder_ at each event, since CreateWorld replaces the builder while the
    // camera stays.
    camera_->WorldMapPanPinchedAction.Add(this, [this](float zoom) { levelBuilder_->HandleMapZoomed(zoom); });
}

std::string WorldMapGameStateController::ProgressText() const {
    const GameConfigs::LibCampaign* campaign = FindNewCampaign();  // the main button leads there
    // Stands for all that the drawing depends on. Code that changes the progress and updates the
    // view by itself must store this text again, or the next ShowMenu rebuilds the map.
    return PrintJson(location_->WorldProgress()->Save()) + (campaign ? campaign->campaignId : "");
}

void WorldMapGameStateController::CreateWorld() {
    const WorldMapData& map = *location_->WorldMapData();
    WorldProgress& progress = *location_->WorldProgress();
    // On a first visit no road has led to the root, so it is opened here, before the nodes are
    // drawn.
    if (MapNodeProgress& root = progress.GetOrCreateMapNodeProgress(map.RootMapNodeTag()); !root.IsShown()) {
        root.SetIsShown(true);
        root.SetIsNew(true);
    }
    // The callbacks of the last reveal would move the camera and the hero for a drawing that is
    // about to go.
    reveal_.Kill();
    const LevelAssetContainer& assets = *GameManager::Instance()->LevelAssetContainer();
    levelController_.emplace(*world_, assets, false);
    levelBuilder_.emplace(assets, *spriteObjects_);
    levelBuilder_->RenderLevel(map, *world_, *levelController_);

    LocalPlayerSaveData& local = PlayerSave().GetLocalPlayerSaveData();
    // The node that was just played comes first, then an unpassed one, then the root. This must be
    // settled before ResetTwinkleMapNodeInfo forgets the tag and before Reveal opens further
    // nodes.
    const MapNodeView* focus = levelBuilder_->GetMapNodeByTag(local.twinkleMapNodeTag);
    if (!focus) focus = levelBuilder_->GetFirstUnpassedNode(*location_->WorldProgress(), true);
    if (!focus) focus = levelBuilder_->GetMapNodeByTag(map.RootMapNodeTag());

    float delay = InitialDelay;
    // The delay is handed from here to Reveal, so that the roads start after whatever time the
    // stars have added. DrawNodes also reads the info that is reset next.
    DrawNodes(delay);
    local.ResetTwinkleMapNodeInfo();
    Reveal(delay);
    // Has to precede AddCloudMesh, which asks the camera for the area to cover.
    camera_->Init(map, world_->Object(), *levelBuilder_->GetMapNodesBounds(), focus->Position());
    AddCloudMesh();
    const MapNodeView* next = levelBuilder_->GetFirstUnpassedNode(progress, false);
    // The hero starts at the focus and later walks to the next battle. Where no visible road joins
    // the two he would cross open land, so he stands at the goal from the start.
    PlaceHero(next && !HasRoad(*focus, *next) ? next->Position() : focus->Position());
    ShowWayOnward();
    // Comes last, because opening the root and the roads has changed the progress. An earlier text
    // would make the next ShowMenu draw it all again.
    drawnProgress_ = ProgressText();
}

bool WorldMapGameStateController::HasRoad(const MapNodeView& from, const MapNodeView& to) const {
    return std::ranges::any_of(levelBuilder_->MapEdges(), [&](const MapEdgeView* view) {
        const MapEdgeData& road = view->MapEdgeData();
        // Sorting both pairs makes the direction irrelevant: a road from 7 to 3 and a walk from 3
        // to 7 both give (3, 7).
        const bool connects = std::minmax(road.fromTag, road.toTag) == std::minmax(from.tag, to.tag);
        return connects && view->Object().IsActiveSelf();
    });
}

void WorldMapGameStateController::PlaceHero(const Vec2& position) {
    constexpr float Size = 1.25f;
    // Each CreateWorld makes a new hero among the new nodes.
    hero_ = &Instantiate(GameManager::Instance()->LevelAssetContainer()->ScmlNodePrefab(), &world_->MapNodesParent());
    hero_->Init("unit/avatar.scml", "avatar", true);
    hero_->Object().SetLocalScale(Vec3(Size));
    hero_->SetPosition(position);
}

// Figures face left, away from the sign that a node is new.
void WorldMapGameStateController::WalkHeroTo(const Vec2& position) {
    constexpr float Speed = 130;
    const Vec2 way = position - hero_->Position();
    // He is already there, for instance when PlaceHero put him at the goal. Starting the walk
    // would only make him twitch.
    if (glm::length(way) < 1) return;
    hero_->SetFlip(way.x > 0, false);
    hero_->Animatable().PlayAnimation("walk", true);
    // The time follows from the distance: 260 units at a speed of 130 take 2 s.
    MoveLocalTo(hero_->Object(), Vec3(position, hero_->Object().LocalPosition().z), glm::length(way) / Speed)
        .SetEase(Engine::Ease::Linear)
        .OnComplete({&*hero_, [hero = hero_.Get()] {
                         hero->SetFlip(false, false);
                         hero->Animatable().PlayAnimation("idle", true);
                     }});
}

// --- The controls

void WorldMapGameStateController::ShowGoal() {
    auto& view = Part<MilestoneProgressView>("Milestone");
    const std::optional<MapGoal> goal = location_->NextGoal();
    // Without a further goal the whole board disappears.
    view.Object().SetActive(goal.has_value());
    if (goal) view.Init(*goal);
}

const GameConfigs::LibCampaign* WorldMapGameStateController::FindNewCampaign() const {
    // Other kinds of maps never lead to a new campaign, so their main button knows just the next
    // battle.
    return location_->Type() == BattleLocationType::Campaign ? CampaignUtils::FindNewCampaign() : nullptr;
}

void WorldMapGameStateController::ShowWayOnward() {
    const GameConfigs::LibCampaign* campaign = FindNewCampaign();
    const MapNodeView* next = levelBuilder_->GetFirstUnpassedNode(*location_->WorldProgress(), false);
    Engine::SceneObject& button = Part("NextBattle");
    // A new campaign goes before the next battle. GoOnward uses the same order, and the two must
    // agree, or the button would do something other than it says.
    button.SetActive(campaign || next);
    button.Part<Engine::Image>("Icon").SetSprite(
        Engine::Sprite::Find(campaign ? "map/" + campaign->standard : "ui/battle"));
    if (campaign) {
        // The lands have the same names at each difficulty.
        const bool isHarder = campaign->difficulty != PlayerSave().GetCampaignModeProgress().currentDifficulty;
        button.Part<Engine::Label>("Text").SetKey(
            {isHarder ? fmt::format("UI_DIFFICULTY_{}", Engine::Enum::Name(campaign->difficulty))
                      : campaign->campaignTitle});
    } else if (next) {
        // LoadLevel reads the node from location_, so the node is set first. The choice doesn't
        // bind: HandleMapNodeSelected sets it again.
        location_->SetMapNode(next->MapNodeData());
        const auto level = LevelDataLoader::LoadLevel(*location_, LevelDataLoadMode::LevelPreparationPopup);
        button.Part<Engine::Label>("Text").SetKey({level->TitleKey()});
    }
}

// --- What has opened

void WorldMapGameStateController::DrawNodes(float& delay) {
    const WorldProgress& progress = *location_->WorldProgress();
    const LocalPlayerSaveData& local = PlayerSave().GetLocalPlayerSaveData();
    for (const MapEdgeView* edge : levelBuilder_->MapEdges()) {
        // Runs before Reveal, so roads that are about to open stay hidden until they are drawn as
        // new.
        edge->Object().SetActive(WorldMapReveal::IsKnown(edge->MapEdgeData(), progress));
    }
    for (MapNodeView* view : levelBuilder_->MapNodes()) {
        const MapNodeProgress* node = progress.GetMapNodeProgress(view->tag);
        const bool isShown = node && node->IsShown();
        view->Object().SetActive(isShown);
        if (!isShown || !view->MapNodeData().HasBattle()) continue;
        const bool wasJustPlayed = view->tag == local.twinkleMapNodeTag;
        // For the node just played the second count comes from the saved twinkle info and may
        // differ from the first. For other nodes the two are equal.
        view->DrawStars(node->StarsEarned(), wasJustPlayed ? local.twinkleMapNodeStarsEarned : node->StarsEarned(),
                        delay);
        view->DrawBlueBadge(node->IsNew());
    }
}

void WorldMapGameStateController::Reveal(float& delay) {
    constexpr float DelayPerRoad = 0.125f, SpeedOfRoads = 300, PauseAtTheEnd = 0.5f;
    Engine::Sequence reveal;
    newlyDiscoveredMapNode_ = nullptr;
    const MapNodeData* revealed = nullptr;  // of several, one that opens by itself
    // Open changes the real progress as well as listing the roads, so a second call wouldn't
    // report the same ones as new.
    for (const auto& road : WorldMapReveal::Open(*location_->WorldMapData(), *location_->WorldProgress())) {
        // Compares addresses, which works because the views refer to the edge data of this same
        // map. The result is used unchecked: each opened road must have a view.
        MapEdgeView& edge = **std::ranges::find(levelBuilder_->MapEdges(), road.edge,
                                                [](const MapEdgeView* view) { return &view->MapEdgeData(); });
        const float duration = edge.CalculateTotalLength() / SpeedOfRoads;
        edge.Object().SetActive(true);
        edge.DrawAsNewEdge(road.isStartNodePassed, delay, duration);
        // The roads are drawn in turn. One of length 150 takes 0.5 s, so with a delay of 0.5 it
        // ends at 1.0, and after a target other than NONE the next begins at 1.125.
        delay += duration;
        if (road.target->type != MapNodeType::NONE) delay += DelayPerRoad;
        // A road between known nodes is drawn too, but the camera doesn't follow it.
        if (!road.isTargetNew) continue;
        // The first new target stays unless a later one opens by itself: of A, B and C, where just
        // B does so, B is kept.
        if (!revealed || road.target->OpensByItself()) revealed = road.target;
        // Ends up as the last new target, which may be another node than revealed. AddCloudMesh
        // parts the clouds over this one slowly.
        newlyDiscoveredMapNode_ = levelBuilder_->GetMapNodeByTag(road.target->tag);
        reveal.InsertCallback(delay,
                              {this, [this, position = road.target->pos] { camera_->ShowNode(position, true); }});
        if (road.target->HasBattle()) newlyDiscoveredMapNode_->PlayDiscoveredTweenAnimation(delay);
    }
    holdPrompts_.reset();
    // The delay has grown only if there is something to watch, and prompts wait for that until
    // HandleRevealed.
    if (delay > InitialDelay) holdPrompts_.emplace();
    // Is added even when no road opens: then it runs after 0.5 + 0.5 = 1 s and still lets the hero
    // walk.
    reveal.InsertCallback(delay + PauseAtTheEnd, {this, [this, revealed] { HandleRevealed(revealed); }});
    reveal_ = reveal;
}

void WorldMapGameStateController::HandleRevealed(const MapNodeData* revealed) {
    holdPrompts_.reset();
    const MapNodeView* next = levelBuilder_->GetFirstUnpassedNode(*location_->WorldProgress(), false);
    if (next) WalkHeroTo(next->Position());
    // If nothing was revealed, the next unpassed node may open instead.
    const MapNodeData* node = revealed ? revealed : next ? &next->MapNodeData() : nullptr;
    const bool isDisturbed = !Object().IsActive() || UI::PopupManager::Instance()->IsPopupVisible();
    if (!node || !node->OpensByItself() || isDisturbed) return;
    // The player may have been quicker and seen what was revealed.
    if (!revealed || location_->WorldProgress()->GetMapNodeProgress(node->tag)->IsNew()) HandleMapNodeSelected(*node);
}

// --- Clouds

void WorldMapGameStateController::AddCloudMesh() {
    constexpr float ClearCloudDelay = 1;
    const WorldMapData& map = *location_->WorldMapData();
    cloudView_->Object().SetActive(map.HasClouds());
    cloudView_->SetHasShadow(map.HasCloudsShadow());
    // Leaves the cloud over the newly discovered node, so that it can be seen parting below.
    DrawClouds();
    ShowNextLandmark();
    if (!newlyDiscoveredMapNode_) return;
    // The call is tied to the node's view, which it uses when it runs.
    Engine::Tween::Call(ClearCloudDelay, &*newlyDiscoveredMapNode_, [this] {
        ClearCloud(*newlyDiscoveredMapNode_, true);
        // From now on DrawClouds treats the node like the others, for instance after a change of
        // the window.
        newlyDiscoveredMapNode_ = nullptr;
    });
}

// Covers all that the camera can show, except what the player has reached.
void WorldMapGameStateController::DrawClouds() {
    // Remembered so that OnUpdate can tell when the area has changed and the grid must be built
    // anew.
    cloudyArea_ = camera_->ViewableScreenBoundary();
    clouds_.Init(cloudyArea_, CloudGridSize);
    for (const MapNodeView* view : levelBuilder_->MapNodes()) {
        const MapNodeProgress* node = location_->WorldProgress()->GetMapNodeProgress(view->tag);
        if (node && node->IsShown() && view != newlyDiscoveredMapNode_.Get()) ClearCloud(*view, false);
    }
}

// The pictures of milestones have the names of their titles.
void WorldMapGameStateController::ShowNextLandmark() {
    const std::vector<MapNodeData>& nodes = location_->WorldMapData()->MapNodes();
    const auto next = std::ranges::find_if(nodes, [&](const MapNodeData& node) {
        const MapNodeProgress* progress = location_->WorldProgress()->GetMapNodeProgress(node.tag);
        // Takes the first milestone in the map's order that isn't shown yet; a node without any
        // progress counts as such.
        return node.HasFlag(MapNodeFlag::MAPNODE_BIT_MILESTONE) && !(progress && progress->IsShown());
    });
    // With no milestone left, an empty sprite removes the last landmark.
    if (next == nodes.end()) return cloudView_->SetLandmark({}, {0, 0});
    cloudView_->SetLandmark(Engine::Sprite::Find("landmarks/" + Engine::ToLower(next->nameKey)), next->pos);
}

void WorldMapGameStateController::ClearCloud(const MapNodeView& view, bool animate) {
    clouds_.ClearPoint(view.Position(), view.MapNodeData().cloudMunchRadius, animate);
}

// --- Choosing a battle

void WorldMapGameStateController::HandleWorldMapPressed(const Vec2& point) {
    MapNodeView* view = levelBuilder_->NodeTest(point);
    // Nodes have priority over other things that can be tapped. A touch on neither gives null and
    // presses nothing.
    FocusMapNode(view ? view : levelBuilder_->TappableTest(point));
}

void WorldMapGameStateController::FocusMapNode(MapNodeView* view) {
    // Releases the old node before the new one is pressed, so at most one looks pressed; null just
    // releases.
    if (tappedMapNode_) tappedMapNode_->PlayReleasedTweenAnimation();
    tappedMapNode_ = view;
    if (view) view->PlayPressedTweenAnimation();
}

void WorldMapGameStateController::HandleWorldMapReleased() {
    // Must be read first, as FocusMapNode(nullptr) clears tappedMapNode_.
    const MapNodeView* view = tappedMapNode_.Get();
    FocusMapNode(nullptr);
    if (view) HandleMapNodeSelected(view->MapNodeData());
}

void WorldMapGameStateController::HandleMapNodeSelected(const MapNodeData& node) {
    Audio().PlaySfx(SFX::BUTTON1);
    location_->SetMapNode(node);
    // GetMapNodeProgress refers to the node set just above.
    location_->GetMapNodeProgress()->SetIsNew(false);
    levelBuilder_->GetMapNodeByTag(node.tag)->DrawBlueBadge(false);
    // Looking at a node has changed the progress. The badge is already updated by hand, so storing
    // the text spares a rebuild of the map.
    drawnProgress_ = ProgressText();
    OpenLevelPreparationPopup(location_, *miniMaps_);
}

std::optional<Vec2> WorldMapGameStateController::GetMapNodeUiPoint(std::int32_t tag) const {
    // There is no builder before the first CreateWorld, and a tag may be unknown; both give no
    // point.
    const MapNodeView* node = levelBuilder_ ? levelBuilder_->GetMapNodeByTag(tag) : nullptr;
    if (!node) return std::nullopt;
    const Engine::Rect screen = Engine::Canvas::Area();
    const Vec2 position(node->Object().Position());
    // The viewport position is a share of the screen: 0.25 on a canvas from 0 to 800 becomes 200.
    return screen.min + camera_->Object().Require<Engine::Camera>().WorldToViewport(position) * screen.Size();
}

// Needs the camera, so ShowMenu must have run once.
void WorldMapGameStateController::SetPanPinchEnabled(bool isEnabled) { camera_->SetPanPinchEnabled(isEnabled); }

void WorldMapGameStateController::GoOnward() {
    if (const GameConfigs::LibCampaign* campaign = FindNewCampaign()) {
        PlayerSave().GetCampaignModeProgress().currentDifficulty = campaign->difficulty;  // the way back leads there
        return CampaignUtils::OpenCampaign(*campaign);
    }
    // Asks again rather than keeping the node from ShowWayOnward, as CreateWorld replaces the
    // views.
    const MapNodeView* next = levelBuilder_->GetFirstUnpassedNode(*location_->WorldProgress(), false);
    if (next) HandleMapNodeSelected(next->MapNodeData());
}

void WorldMapGameStateController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    f.Operation("GoOnward", &WorldMapGameStateController::GoOnward);
    // The prefab must contain a MapCloudView and a WorldMapCameraController, which CreateCamera
    // looks for among its children.
    f("worldPrefab", worldPrefab_);
}

}  // namespace Qarn
