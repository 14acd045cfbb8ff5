/*
 * Adds the player's behaviours to the truck and collects them in a PlayerController, which the
 * simulation works with. Wear, collision penalties, rescue and the optional autopilot are attached
 * first, then the behaviours proper are gathered in one array. The flag for a prepared route swaps
 * the street name announcer, adds TileUnderTruck and stops the breakable roadside from taking new
 * tiles. The truck's template must already supply the car controller, the body, the rescue and the
 * two behaviours that are only looked up here.
 */
using Streethaul.Ui;
using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>Gives the truck the behaviours of the player's vehicle. The simulation switches them on.</summary>
static class DrivingPlayer
{
    const float KillZoneTop = -20; // metres

    /// <summary>In metres. The zone is so thick that a truck can't fall through it between two steps, however fast it is.</summary>
    const float KillZoneThickness = 200;

    public static PlayerController Add(Scene scene, SceneObject truck, Camera camera, bool isPrepared)
    {
        var place = truck.Transform;
        var controls = DriveControls.Of(scene.Host);
        // Created before the rest because it is used twice: the speed relay below calls it, and it
        // is also one of the behaviours.
        var wear = truck.Add<TruckWearController>();
        truck.Add<TruckSpeedChangedPeriodical>(p =>
        {
            p.binaryResponse = false;
            p.onTruckSpeedChangedValuePeriod = wear.CalculateWear;
        });
        truck.Add<CollisionPenaltyHandler>(c =>
        {
            c.carController = truck.Get<PalloweCarController>();
            // The mask is inverted, so hits count on every layer except these two. Otherwise
            // contact with the ground the truck drives on would count as well.
            c.penaltyLayers = ~Layers.Mask(Layers.Ground, Layers.Vaduv);
            // Hits cost nothing more once this share of the payment is lost. With a lower limit, that would be so after a bump or two with
            // a delicate load.
            c.maxTotalPenaltyPercent = 0.6f;
        });
        AddRescue(truck);
        if (PilotSettings.Of(scene.Host).IsOn)
            AddPilot(truck);
        if (isPrepared)
            truck.Add<TileUnderTruck>(t => t.truck = place);
        // Evaluating this array is what adds most of the components, from top to bottom. An entry
        // removed here is missing from the truck too, not just from the list.
        PlayerBehavior[] behaviors =
        [
            PlayerVehicleEntities.AddTruck(truck),
            truck.Add<MissionVisualization>(),
            truck.Add<PlayerRouteOrientation>(b =>
            {
                // This offset is a quarter of the whole asphalt's width, the middle of its right
                // half. With a half width of 4, the truck would stand 2 to the right of the centre
                // line.
                b.playerTransform = place;
                b.toTheRight = StreetPieces.HalfAsphalt / 2;
            }),
            truck.Add<PlayerTileStream>(b => b.playerTransform = place),
            truck.Add<MissionPOIController>(),
            truck.Add<TruckInputInitialization>(b =>
            {
                b.playerInput = controls.Actions;
                b.actionsSimple = controls.Simple;
                b.actionsAdvanced = controls.Advanced;
            }),
            truck.Get<TruckCameraFunctions>()!,
            truck.Get<TruckVisualStateController>()!,
            isPrepared ? truck.Add<FullMapStreetNameAnnouncement>(b => b.truckTransform = place) : truck.Add<StreetNameAnnouncement>(b =>
                b.truckTransform = place),
            truck.Add<TruckHUDNotificationsController>(b =>
            {
                b.truckTransform = place;
                b.truckCamera = camera;
                b.hudCanvasRectTransform = DriveViews.Of(scene.Host).NameCanvas;
                b.hudTextObject = CrossingNames.Name;
            }),
            truck.Add<TruckAudioStart>(b => b.truckTransform = place),
            wear,
            AddKillZone(scene),
            AddStreaks(truck),
            truck.Add<PlayerBreakableRoadSide>(b =>
            {
                b.playerTransform = place;
                b.settings = Breakables.Settings;
                b.takesNewTiles = !isPrepared;
            }),
        ];
        return scene.Create("Player").Add<PlayerController>(p =>
        {
            // The truck has to stay first, because DriveSimulations finds it at index 0.
            p.playerRequiredSceneObjects = [truck];
            p._playerBehaviors = behaviors;
        });
    }

    static void AddRescue(SceneObject truck)
    {
        var rescue = truck.Get<BackOnTheRoad>()!;
        rescue.WasPutBack += static () =>
        {
            // The pattern fails both when there is no mission manager and when it is terminating,
            // so no message appears while a mission is being ended.
            if (MissionVisualizationManager.instance is { terminating: false })
                Game.Instance.Alert("Your truck had to be towed back. Drive on!");
        };
        // At 300 particles a second and a lifetime of 1.1 seconds, about 330 are alive at once.
        // With the burst of 120 that makes 450, which stays below the limit of 500. Raise the
        // limit along with the rate or the lifetime.
        var splash = truck.Scene.Create("Splash", truck).Add<Particles>(p =>
        {
            p.StartColor = new Color(0.9f, 0.97f, 1, 0.7f);
            p.Rate = 300;
            p.Burst = 120;
            p.Lifetime = 1.1f;
            p.MaxCount = 500;
            p.Box = new(3.4f, 0.2f, 7);
            p.Velocity = new(0, 5, 2);
            p.VelocitySpread = new(5, 3, 3);
            p.Gravity = 9.8f;
            p.Size = 0.15f;
            p.EndSize = 0.5f;
        });
        truck.Add<WaterStopsTruck>(w =>
        {
            w.body = truck.Get<Body>()!;
            w.rescue = rescue;
            w.splash = splash;
        });
    }

    static void AddPilot(SceneObject truck)
    {
        // JobPilot and DriveWatch must share this one autopilot, so it is created before them.
        var pilot = truck.Add<Autopilot>(a => a.truck = truck.Get<PalloweCarController>()!);
        truck.Add<JobPilot>(p => p.pilot = pilot);
        truck.Add<DriveWatch>(w => w.pilot = pilot);
    }

    /// <summary>Adds streaks at the edges of the picture, which grow with the truck's speed.</summary>
    static ScreenStreakController AddStreaks(SceneObject truck)
    {
        var streaks = truck.Add<ScreenStreakController>(s =>
        {
            // Without a game instance the whole chain is skipped and the material is null.
            s.postProcessMaterial = Game.Instance?.mainRendererData_truck.Pass;
            // There are no streaks up to 0.3. From there the strength climbs to 0.35 at 1, a slope
            // of 0.35 / 0.7 = 0.5, which equals the tangents given, so the rise is a straight
            // line: 0.65 gives 0.175.
            s.streakStrengthCurve = new(new CurveKey(0, 0), new CurveKey(0.3f, 0, 0, 0.5f), new CurveKey(1, 0.35f, 0.5f));
        });
        truck.Add<TruckSpeedChangedFast>(p =>
        {
            p.binaryResponse = false;
            p.onTruckSpeedChangedValuePeriod = streaks.SetStreakStrength;
        });
        return streaks;
    }

    static TruckFollowingKillZone AddKillZone(Scene scene)
    {
        var zone = scene.Create("Kill zone");
        // The position is the middle of the box, so half the thickness is subtracted: -20 - 100 =
        // -120. The zone then reaches from -20 down to -220.
        zone.Transform.Position = new(0, KillZoneTop - KillZoneThickness / 2, 0);
        zone.Add<BoxCollider>(c =>
        {
            c.IsTrigger = true;
            c.Size = new(400, KillZoneThickness, 400);
        });
        var killZone = zone.Add<TerminateMissionKillZone>();
        // The zone is only 400 wide, so it has to move along with the truck to stay beneath it.
        return scene.Create("Kill zones").Add<TruckFollowingKillZone>(b => b.killZones = [killZone]);
    }
}
