/*
 * Sets up what a job needs in the drive scene. Add builds the minimap camera first, then a job
 * object whose mission manager receives the truck's parts, the views, the two point templates and
 * one inactive trailer for each cargo. The truck must already carry its car controller, its body
 * and the fifth wheel child, since all three are taken from it. JobPoint joins arrival at a point
 * to a phase of the delivery through DrivePhases. MapCamera moves the minimap camera and tells it
 * when to draw.
 */
using Streethaul.Ui;
using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>Adds what a job needs to the drive: the trailers, the pickup and delivery points, and the minimap.</summary>
static class DriveJob
{
    /// <summary>
    /// The camera and KeepsRouteInSight both take MapHalfSide, so they agree on how much the
    /// picture covers. MapHeight also sets the far plane: 300 + 50 = 350, so the view ends 50 below
    /// the ground point under the camera.
    /// </summary>
    const float MapHeight = 300, MapHalfSide = 150;

    static readonly Mesh dotMesh = BuildDot();
    static readonly Template pickup = JobPoint(CityTemplates.PickupPoint, MinimapMaterials.Pickup, TruckState.Pickup),
        destination = JobPoint(CityTemplates.DestinationPoint, MinimapMaterials.Destination, TruckState.CargoDropoff);

    public static void Add(Scene scene, SceneObject truck, SimulationManager simulation, DriveBootstrap city, VisualizationPools pools)
    {
        var car = truck.Get<PalloweCarController>()!;
        var views = DriveViews.Of(scene.Host);
        var map = AddMap(scene, truck.Transform, views.Map);
        var job = scene.Create("Job");
        var route = scene.Create("Route", job);
        var points = scene.Create("Points", job);
        job.Add<MissionVisualizationManager>(m =>
        {
            m.configuration = CityRecords.Look;
            m.pools = pools;
            m.simulationManager = simulation;
            m.missionPickupPoint = pickup;
            m.missionDestinationPoint = destination;
            m._carController = car;
            m._truckBody = truck.Get<Body>()!;
            m._fifthWheel = truck.Child(PlayerTruck.FifthWheelName)!.Transform;
            m.movingTransform = truck.Transform;
            m.routeParent = route.Transform;
            m.detectorParent = points.Transform;
            m.minimapCamera = map;
            m.minimapCanvasTransform = views.MapCanvas;
            m.guidingArrow = views.GuidingArrow;
            m.timerText = views.TimerText;
            m.distanceText = views.DistanceText;
            // These two are functions so that the manager gets the state at the moment it asks,
            // not the one while the scene is being filled.
            m.hasTraffic = () => city.HasFirstCars;
            m.areStreetsBeingBuilt = () => city.roads.InProgress;
            // Each cargo gets its own trailer up front. Both lookups are filled under the same
            // cargo key, so a transform and its traffic entity belong to the same trailer.
            foreach (var (cargo, template) in Trailers.ByCargo)
            {
                var trailer = CreateInactive(scene, template);
                m.trailers[cargo] = trailer.Transform;
                m.trailerTrafficLogicLookup[cargo] = PlayerVehicleEntities.AddTrailer(trailer);
            }
        });
    }

    static SceneObject CreateInactive(Scene scene, Template trailer)
    {
        var o = scene.Create(trailer);
        o.SetActive(false);
        return o;
    }

    /// <summary>A marker on the street and a dot on the minimap, with the box in which the truck counts as arrived.</summary>
    static Template JobPoint(Template marker, Material onMap, TruckState phase) => new(marker.Name, o =>
    {
        o.Scene.Create(marker, o);
        // The map camera draws the Minimap layer only, so without this layer the dot would be
        // missing from the map.
        Parts.AddShadowless(o, dotMesh, onMap).Layer = Layers.Minimap;
        o.Add<BoxCollider>(c =>
        {
            // As a trigger, the box lets the truck drive in instead of stopping it. With its
            // centre at 3 and a height of 8 it spans -1 to 7, so it also reaches a little below
            // the street.
            c.IsTrigger = true;
            c.Center = new(0, 3, 0);
            c.Size = new(14, 8, 14);
        });
        DrivePhases.StartAt(o.Add<MissionPointTrigger>(), phase);
    });

    static Mesh BuildDot()
    {
        // The dot lies 5 above the route's line, so the camera, which looks down from above, sees
        // it on top of the line. Its width of 30 is a tenth of the map's side of 300.
        const float radius = 15, height = MinimapRouteVisualization.Height + 5;
        var dot = new MeshBuilder();
        dot.Rod(new(0, height, 0), new(0, height + 1, 0), radius, 0, 16, Color.White);
        return dot.ToMesh("MapDot");
    }

    static Camera AddMap(Scene scene, Transform truck, Texture picture)
    {
        var camera = scene.Create("Map camera");
        camera.Add<MapCamera>(c =>
        {
            c.Target = truck;
            c.Height = MapHeight;
        });
        var map = camera.Add<Camera>(c =>
        {
            c.IsOrthographic = true;
            c.OrthographicSize = MapHalfSide;
            c.Far = MapHeight + 50;
            c.LayerMask = 1 << Layers.Minimap;
            c.Target = picture;
            c.Background = MinimapMaterials.Ground;
            // MapCamera asks for each picture with DrawOnce. If this were true, its limit to every
            // third frame would have no effect.
            c.DrawsEveryFrame = false;
        });
        camera.Add<KeepsRouteInSight>(k =>
        {
            k.Map = map;
            k.Truck = truck;
            k.HalfSide = MapHalfSide;
        });
        return map;
    }
}

/// <summary>
/// Looks straight down on its target and turns with it. Its camera draws every third frame only, which is enough for a map.
/// </summary>
public sealed class MapCamera : SceneComponent
{
    const int FramesPerPicture = 3;

    public Transform Target = null!;
    public float Height;

    int frame;

    public override int Order => 1000;

    protected override void LateFrame()
    {
        // A view straight down has no natural upper side, so the truck's level forward direction
        // is given as one. A truck heading east therefore has east at the top of the map.
        Transform.Place(Target.Position.OnGround() + new Vector3(0, Height, 0), Rotations.Look(-Vector3.UnitY, Target.Forward.OnGround()));
        if (++frame % FramesPerPicture == 0)
            Get<Camera>()!.DrawOnce();
    }
}
