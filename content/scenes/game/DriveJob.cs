using Streethaul.Ui;
using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>The job's part of the drive: the trailers, the two points, and the small map.</summary>
static class DriveJob
{
    const float MapHeight = 300, MapHalfSide = 150;

    static readonly Mesh mapDot = MapDot();
    static readonly Template pickup = Point(CityTemplates.PickupPoint, MinimapMaterials.Pickup),
        destination = Point(CityTemplates.DestinationPoint, MinimapMaterials.Destination);

    public static void Add(Scene scene, SceneObject truck, SimulationManager simulation, DriveBootstrap city)
    {
        var car = truck.Get<PalloweCarController>()!;
        var views = DriveViews.Of(scene.Host);
        var map = AddMap(scene, truck.Transform, views.Map);
        var job = scene.Create("Job");
        var (route, points) = (scene.Create("Route", job), scene.Create("Points", job));
        job.Add<MissionVisualizationManager>(m =>
        {
            (m.configuration, m.pools) = (CityRecords.Look, scene.Host.Find("City")!.Get<VisualizationPools>()!);
            (m.simulationManager, m.missionPickupPoint, m.missionDestinationPoint) = (simulation, pickup, destination);
            (m._carController, m._truckBody, m._fifthWheel) = (car, truck.Get<Body>()!, truck.Child(PlayerTruck.FifthWheelName)!.Transform);
            (m.movingTransform, m.routeParent, m.detectorParent) = (truck.Transform, route.Transform, points.Transform);
            (m.minimapCamera, m.minimapCanvasTransform, m.guidingArrow) = (map, views.MapCanvas, views.GuidingArrow);
            (m.timerText, m.distanceText) = (views.TimerText, views.DistanceText);
            (m.isCityAlive, m.areStreetsComing) = (() => city.CityLives, () => city.roads.InProgress);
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
    static Template Point(Template marker, Material onMap) => new(marker.Name, o =>
    {
        o.Scene.Create(marker, o);
        Parts.Bodiless(o, mapDot, onMap).Layer = Layers.Minimap;
        o.Add<BoxCollider>(c => (c.IsTrigger, c.Center, c.Size) = (true, new(0, 3, 0), new(14, 8, 14)));
        o.Add<MissionPointTrigger>();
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
        eye.Add<HangsOver>(h => (h.Target, h.Height) = (truck, MapHeight));
        var map = eye.Add<Camera>(c =>
        {
            (c.IsOrthographic, c.OrthographicSize, c.Far, c.LayerMask) = (true, MapHalfSide, MapHeight + 50, 1 << Layers.Minimap);
            (c.Target, c.Background, c.DrawsEveryFrame) = (picture, MinimapMaterials.Ground, false);
        });
        eye.Add<KeepsLineInSight>(k => (k.Map, k.Truck, k.HalfSide) = (map, truck, MapHalfSide));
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
        if (++frame % FramesPerPicture == 0) Get<Camera>()!.DrawOnce();
    }
}
