using Streethaul.Ui;
using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>The job's part of the drive: the trailers, the two points, and the small map.</summary>
static class DriveJob
{
    const float MapHeight = 300, MapHalfSide = 150;

    static readonly Mesh mapDot = MapDot();
    static readonly Template pickup = Point(CityTemplates.PickupPoint, MinimapMaterials.Pickup, TruckState.Pickup),
        destination = Point(CityTemplates.DestinationPoint, MinimapMaterials.Destination, TruckState.CargoDropoff);

    public static void Add(Scene scene, SceneObject truck, SimulationManager simulation, DriveBootstrap city)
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
            m.pools = scene.Host.Find("City")!.Get<VisualizationPools>()!;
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
            m.isCityAlive = () => city.CityLives;
            m.areStreetsComing = () => city.roads.InProgress;
            foreach (var (cargo, template) in Trailers.ByCargo)
            {
                var trailer = Parked(scene, template);
                m.trailers[cargo] = trailer.Transform;
                m.trailerTrafficLogicLookup[cargo] = PlayerVehicle.AddTrailer(trailer);
            }
        });
    }

    static SceneObject Parked(Scene scene, Template trailer)
    {
        var o = scene.Create(trailer);
        o.SetActive(false);
        return o;
    }

    /// <summary>The marker as the truck and the map see it, with the room in which it counts as arrived.</summary>
    static Template Point(Template marker, Material onMap, TruckState phase) => new(marker.Name, o =>
    {
        o.Scene.Create(marker, o);
        Parts.Bodiless(o, mapDot, onMap).Layer = Layers.Minimap;
        o.Add<BoxCollider>(c =>
        {
            c.IsTrigger = true;
            c.Center = new(0, 3, 0);
            c.Size = new(14, 8, 14);
        });
        DrivePhases.BeginAt(o.Add<MissionPointTrigger>(), phase);
    });

    static Mesh MapDot()
    {
        const float radius = 15, height = MinimapRouteVisualization.Height + 5;
        var dot = new MeshBuilder();
        dot.Rod(new(0, height, 0), new(0, height + 1, 0), radius, 0, 16, Color.White);
        return dot.ToMesh("MapDot");
    }

    static Camera AddMap(Scene scene, Transform truck, Texture picture)
    {
        var eye = scene.Create("Map camera");
        eye.Add<HangsOver>(h =>
        {
            h.Target = truck;
            h.Height = MapHeight;
        });
        var map = eye.Add<Camera>(c =>
        {
            c.IsOrthographic = true;
            c.OrthographicSize = MapHalfSide;
            c.Far = MapHeight + 50;
            c.LayerMask = 1 << Layers.Minimap;
            c.Target = picture;
            c.Background = MinimapMaterials.Ground;
            c.DrawsEveryFrame = false;
        });
        eye.Add<KeepsLineInSight>(k =>
        {
            k.Map = map;
            k.Truck = truck;
            k.HalfSide = MapHalfSide;
        });
        return map;
    }
}

/// <summary>Looks straight down on something and turns with it. Its camera draws now and then, which is enough for a map.</summary>
public sealed class HangsOver : SceneComponent
{
    const int FramesPerPicture = 3;

    public Transform Target = null!;
    public float Height;

    int frame;

    public override int Order => 1000;

    protected override void LateFrame()
    {
        Transform.Place(Target.Position.OnGround() + new Vector3(0, Height, 0), Rotations.Look(-Vector3.UnitY, Target.Forward.OnGround()));
        if (++frame % FramesPerPicture == 0)
            Get<Camera>()!.DrawOnce();
    }
}
