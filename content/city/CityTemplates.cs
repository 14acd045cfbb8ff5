namespace Streethaul.Content;

/// <summary>
/// Templates of the objects of which the map's city consists. The copies of most templates share their meshes and materials, so that they
/// are drawn together. Fronts face +z.
/// </summary>
public static class CityTemplates
{
    // These have several looks each, so that a street doesn't look uniform.
    public static readonly Template[] LampPosts = Looks("LampPost", climate => climate.Lamps, (lamp, o) => lamp.Fill(o));
    public static readonly Template[] BirchTrees = Looks("BirchTree", climate => climate.Trees, (tree, o) => tree.Fill(o));

    public static readonly Template
        RoadSign = Upright("RoadSign", Props.SpeedSign),
        BusStop = Upright("BusStop", FillBusStop), TrafficLight = Upright("TrafficLight", FillTrafficLight);

    public static readonly Template
        PineTree = Upright("PineTree", o => Climate.OfMap.Evergreen.Fill(o)),
        BirchTreeBunch = Upright("BirchTreeBunch", Props.BirchBunch),
        PineTreeBunch = Upright("PineTreeBunch", o => Climate.OfMap.Evergreens.Fill(o));

    public static readonly Template
        BuildingEntrance = OnWall("BuildingEntrance", HouseParts.Entrance, HouseParts.RoofEdge, HouseParts.Door),
        Balcony = OnWall("Balcony", HouseParts.Balcony, HouseParts.BalconyEdge, rest: null),
        GardenFence = Upright("GardenFence", new Prop(HouseParts.Fence, new(0.1f, 1.1f, 4)));

    public static readonly Template
        Barrier = Upright("Barrier", new Prop(MotorwayModels.GuardRail, new(0.2f, 0.8f, 4))),
        BarrierEnd = Upright("BarrierEnd", new Prop(MotorwayModels.GuardRailEnd)),
        SoundProofBarrier = Upright("SoundProofBarrier", new Prop(MotorwayModels.NoiseBarrier, new(0.2f, 3, 8))),
        SoundProofBarrierEnd = Upright("SoundProofBarrierEnd", new Prop(MotorwayModels.NoiseBarrierEnd, new(0.2f, 1.5f, 8))),
        Pavement = Upright("Pavement", new Prop(MotorwayModels.Shoulder));

    public static readonly Template
        BridgeRailing = Upright("BridgeRailing", new Prop(BridgeModels.Railing, BridgeModels.Solid)),
        QuayRailing = Upright("QuayRailing", new Prop(BridgeModels.QuayRailing, BridgeModels.Solid)),
        BridgePier = Upright(
            "BridgePier",
            new Prop(BridgeModels.Pier, BridgeModels.Solid, StreetLampModel.SharedPool, StreetLampModel.Halo));

    // These lie flat on the ground.
    public static readonly Template StreetPiece = Flat("StreetPiece", StreetPieces.Straight); // bent along its street
    public static readonly Template JunctionT = Flat("JunctionT", JunctionPieces.T);
    public static readonly Template JunctionCross = Flat("JunctionCross", JunctionPieces.Cross);

    /// <summary>An object with a mesh made from the map, and a collider. Most of them are houses.</summary>
    public static readonly Template Solid = new("CollidingMesh", o =>
    {
        o.Add<MeshRenderer>();
        o.Add<MeshCollider>();
        o.Add<HouseTrim>();
    });

    /// <summary>The name of a street, painted on the right-hand lane as seen by the reader.</summary>
    public static readonly Template StreetName = new("Text", o =>
        o.Add<WorldText>(t =>
        {
            t.Material = CityMaterials.StreetName;
            t.Shift = new(0, -1.6f);
            t.Color = Color.Hex("f4e7b8");
        }));

    // Markers of the places where a load is picked up and delivered.
    public static readonly Template PickupPoint = JobMarker("PickupPoint", MinimapMaterials.PickupColor);
    public static readonly Template DestinationPoint = JobMarker("DestinationPoint", MinimapMaterials.DestinationColor);

    static Template Upright(string name, Prop prop) => Upright(name, prop.Fill);

    static Template Upright(string name, Action<SceneObject> fill) => new(name, o =>
    {
        o.Layer = Layers.Props;
        fill(o);
    });

    static Template OnWall(string name, Mesh mesh, (Vector3 From, Vector3 To) edge, Mesh? rest) => Upright(name, o =>
    {
        new Prop(mesh).Fill(o);
        o.Add<HangsOnWall>(h =>
        {
            (h.From, h.To) = edge;
            h.Rest = rest;
        });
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
        o.Add<SignalPost>(p => p.blinking = Parts.AddShadowless(o, TrafficLightModel.Amber, CityMaterials.Signal));
    }

    /// <summary>Makes a template for each look. The looks depend on the climate, which is only known when an object is created.</summary>
    static Template[] Looks<T>(string name, Func<Climate, T[]> of, Action<T, SceneObject> fill) =>
        [.. of(Climate.Cold).Select((_, i) => Upright(name, o => fill(of(Climate.OfMap)[i], o)))];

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
        arrow.Add<TurnsAndFloats>();
    });
}
