namespace Streethaul.Content;

/// <summary>
/// Everything that the city puts beside its streets, onto its lawns and against its houses. One mesh and one shared
/// material each, so that copies are drawn together. Things turn their front to +z.
/// </summary>
public static class CityTemplates
{
    /// <summary>Several looks each, so that no street looks like a comb.</summary>
    public static readonly Template[]
        LampPosts = Looks("LampPost", climate => climate.Lamps, (lamp, o) => lamp.Fill(o)),
        BirchTrees = Looks("BirchTree", climate => climate.Trees, (tree, o) => tree.Fill(o));

    public static readonly Template
        RoadSign = Standing("RoadSign", Props.SpeedSign),
        BusStop = Standing("BusStop", FillBusStop), TrafficLight = Standing("TrafficLight", FillTrafficLight);

    public static readonly Template
        PineTree = Standing("PineTree", o => Climate.Here.Evergreen.Fill(o)),
        BirchTreeBunch = Standing("BirchTreeBunch", Props.BirchBunch),
        PineTreeBunch = Standing("PineTreeBunch", o => Climate.Here.Evergreens.Fill(o));

    public static readonly Template
        BuildingEntrance = Standing("BuildingEntrance", new Prop(HouseParts.Entrance)),
        Balcony = Standing("Balcony", new Prop(HouseParts.Balcony)),
        GardenFence = Standing("GardenFence", new Prop(HouseParts.Fence, new(0.1f, 1.1f, 4)));

    public static readonly Template
        Barrier = Standing("Barrier", new Prop(MotorwayModels.GuardRail, new(0.2f, 0.8f, 4))),
        BarrierEnd = Standing("BarrierEnd", new Prop(MotorwayModels.GuardRailEnd)),
        SoundProofBarrier = Standing("SoundProofBarrier", new Prop(MotorwayModels.NoiseBarrier, new(0.2f, 3, 8))),
        SoundProofBarrierEnd = Standing("SoundProofBarrierEnd", new Prop(MotorwayModels.NoiseBarrierEnd, new(0.2f, 1.5f, 8))),
        Pavement = Standing("Pavement", new Prop(MotorwayModels.Shoulder));

    public static readonly Template
        BridgeRailing = Standing("BridgeRailing", new Prop(BridgeModels.Railing, BridgeModels.Solid)),
        QuayRailing = Standing("QuayRailing", new Prop(BridgeModels.QuayRailing, BridgeModels.Solid)),
        BridgePier = Standing(
            "BridgePier",
            new Prop(BridgeModels.Pier, BridgeModels.Solid, StreetLampModel.SharedPool, StreetLampModel.Halo));

    /// <summary>Shown flat on the ground; the first is bent along its street.</summary>
    public static readonly Template
        StreetPiece = Flat("StreetPiece", StreetPieces.Straight), JunctionT = Flat("JunctionT", JunctionPieces.T),
            JunctionCross = Flat("JunctionCross", JunctionPieces.Cross);

    /// <summary>Carries a mesh made from the map that one can bump into: mostly a house.</summary>
    public static readonly Template Solid = new("CollidingMesh", o =>
    {
        o.Add<MeshRenderer>();
        o.Add<MeshCollider>();
        o.Add<HouseTrim>();
    });

    /// <summary>Lies in the reader's lane, clear of the lines.</summary>
    public static readonly Template StreetName = new("Text", o =>
        o.Add<WorldText>(t =>
        {
            t.Material = CityMaterials.StreetName;
            t.Shift = new(0, -1.6f);
            t.Color = Color.Hex("f4e7b8");
        }));

    /// <summary>Markers over the places where a load is fetched and brought to.</summary>
    public static readonly Template
        PickupPoint = JobMarker("PickupPoint", MinimapMaterials.PickupColor),
        DestinationPoint = JobMarker("DestinationPoint", MinimapMaterials.DestinationColor);

    static Template Standing(string name, Prop prop) => Standing(name, prop.Fill);

    static Template Standing(string name, Action<SceneObject> fill) => new(name, o =>
    {
        o.Layer = Layers.Props;
        fill(o);
    });

    static void FillBusStop(SceneObject o)
    {
        Props.BusStop.Fill(o);
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = BusStopModel.Apron;
            r.Material = CityMaterials.Forecourt;
            r.CastsShadow = false;
        });
    }

    static void FillTrafficLight(SceneObject o)
    {
        Props.TrafficLight.Fill(o);
        var blinking = o.Add<MeshRenderer>(r =>
        {
            r.Mesh = TrafficLightModel.Amber;
            r.Material = CityMaterials.Signal;
            r.CastsShadow = false;
        });
        o.Add<SignalPost>(p => p.blinking = blinking);
    }

    /// <summary>Every climate has as many of them; which one holds is known only when a copy is made.</summary>
    static Template[] Looks<T>(string name, Func<Climate, T[]> of, Action<T, SceneObject> fill) =>
        [.. of(Climate.Cold).Select((_, i) => Standing(name, o => fill(of(Climate.Here)[i], o)))];

    static Template Flat(string name, Mesh mesh) => new(name, o =>
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = CityMaterials.Street;
            r.CastsShadow = false;
        }));

    static Template JobMarker(string name, Color color) => new(name, o =>
    {
        var paint = new PropertyBlock();
        paint.SetColor("_Color", color);
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = JobMarkerModels.Ring;
            r.Material = CityMaterials.JobRing;
            r.Properties = paint;
            r.CastsShadow = false;
        });
        var arrow = o.Scene.Create("Arrow", o);
        arrow.Transform.LocalPosition = new(0, 5, 0);
        arrow.Add<MeshRenderer>(r =>
        {
            r.Mesh = JobMarkerModels.Arrow;
            r.Material = CityMaterials.JobArrow;
            r.Properties = paint;
        });
        arrow.Add<TurnsAndBobs>();
    });
}
