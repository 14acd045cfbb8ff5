using Streethaul.Driving;

namespace Streethaul.Content;

/// <summary>An object beside a street: its mesh, the size of its collider (none if 0), and its light at night.</summary>
public sealed record Prop(Mesh Mesh, Vector3 Size = default, Mesh? Light = null, Mesh? Halo = null)
{
    /// <summary>Whether a truck can knock the prop over.</summary>
    public bool IsLoose { get; init; }

    /// <summary>A prop that is more than this many times as long as thick gets the collider of a fence.</summary>
    const float FenceShape = 10;

    public SceneObject Place(Scene scene, Vector3 position, float yaw)
    {
        var o = scene.Create(Mesh.Name);
        o.Layer = Layers.Props;
        o.Transform.Place(position, Rotations.Yaw(yaw));
        Fill(o);
        return o;
    }

    public void Fill(SceneObject o)
    {
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = Mesh;
            r.Material = CityMaterials.Plain;
        });
        if (Size.X > FenceShape * Size.Z)
            AddRail(o);
        else if (Size != default)
            o.Add<BoxCollider>(c =>
            {
                c.Center = new(0, Size.Y / 2, 0);
                c.Size = Size;
            });
        if (Light is { } light)
            o.Add<MeshRenderer>(r =>
            {
                r.Mesh = light;
                r.Material = CityMaterials.LightPool;
                r.CastsShadow = false;
            });
        if (Halo is { } halo)
            o.Add<MeshRenderer>(r =>
            {
                r.Mesh = halo;
                r.Material = CityMaterials.Halo;
                r.CastsShadow = false;
            });
    }

    /// <summary>
    /// Adds a collider with round ends. Fences stand in rows, and a truck that
    /// scrapes along a row of boxes would get caught at the end of each box.
    /// </summary>
    void AddRail(SceneObject o)
    {
        var radius = Size.Y / 2;
        o.Add<CapsuleCollider>(c =>
        {
            c.IsLying = true;
            c.Radius = radius;
            c.Height = Size.X + 2 * radius;
            c.Center = new(0, 1.5f * radius, Size.Z / 2 - radius);
        });
        o.Add<CollisionGroup>(g => g.Key = CollisionGroup.Railings);
    }
}

/// <summary>All kinds of objects that can stand beside a street.</summary>
public static class Props
{
    static readonly Vector3 trunk = new(0.4f, 4, 0.4f), post = new(0.2f, 3, 0.2f), bunch = new(3, 4, 3);
    static readonly (Mesh Pool, Mesh Halo) junctionLight = StreetLampModel.LightTurnedBy(TrafficLightModel.ArmYaw);

    public static readonly Prop
        Lamp = new(StreetLampModel.Lamp, new(0.3f, 6, 0.3f), StreetLampModel.Pool, StreetLampModel.Halo) { IsLoose = true },
        TrafficLight = new(TrafficLightModel.OnLamp, post, junctionLight.Pool, junctionLight.Halo),
        PedestrianLight = new(PedestrianLightModel.Post, post),
        Birch = new(TreeModels.Birch, trunk),
        Pine = new(TreeModels.Pine, trunk),
        BirchBunch = new(TreeModels.BirchBunch, bunch),
        PineBunch = new(TreeModels.PineBunch, bunch),
        Bush = new(TreeModels.Bush),
        FlowerBed = new(PavementProps.FlowerBed),
        Palm = new(LocalTreeModels.Palm, trunk),
        PalmBunch = new(LocalTreeModels.PalmBunch, bunch),
        Jacaranda = new(LocalTreeModels.Jacaranda, trunk),
        Poplar = new(LocalTreeModels.Poplar, trunk),
        Maple = new(LocalTreeModels.Maple, trunk),
        SpeedSign = new(SignModels.SpeedLimit, post),
        CrossingSign = new(SignModels.Crossing, post),
        Bench = new(PavementProps.Bench, new(1.8f, 0.9f, 0.5f)) { IsLoose = true },
        Bin = new(PavementProps.Bin, new(0.5f, 0.9f, 0.5f)) { IsLoose = true },
        Hydrant = new(PavementProps.Hydrant, new(0.3f, 0.7f, 0.3f)) { IsLoose = true },
        Planter = new(PavementProps.Planter, new(1.6f, 0.6f, 0.7f)),
        Cone = new(PavementProps.Cone),
        Barrier = new(PavementProps.Barrier, new(2, 1, 0.3f)),
        BusStop = new(BusStopModel.Shelter, new(5, 2.6f, 2));

    public static readonly Prop[] Trees = Array.ConvertAll(TreeModels.Limes, mesh => new Prop(mesh, trunk));
    public static readonly Prop[] SimpleTrees = Array.ConvertAll(TreeModels.SimpleLimes, mesh => new Prop(mesh, trunk));

    /// <summary>Props that may stand near a street tree. Null, which is the most frequent, stands for none.</summary>
    public static readonly Prop?[] BesideTrees = [Bench, null, null, Planter, null, Bin, null];
    public static readonly Prop[] Garden = [Birch, Trees[0], Pine, Bush, Trees[1], Birch];
}
