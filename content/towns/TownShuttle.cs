/*
 * Lays a straight track with a platform on its right and puts a tram on it, whose ShuttleDriver
 * gets the two ends of the track. The constructor creates the road nodes and the paths between
 * them, from which the waiting place follows. The caller then joins that place to the walkways and
 * hands the position found there to Show, which creates the visible track, the platform, the
 * station's trigger and the tram. Both stages take their geometry from the two ends and the
 * direction from the first to the second.
 */
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>Builds a straight track with a station in its middle, and a tram that drives to and fro on it.</summary>
sealed class TownShuttle
{
    const float SpeedLimit = 30; // km/h
    /// <summary>
    /// Measured sideways from the middle of the track, the platform reaches from 1.9 m to 1.9 + 3.2
    /// = 5.1 m. Clearance is the height at which the tram's collider begins.
    /// </summary>
    const float FromTrack = 1.9f, PlatformWidth = 3.2f, PlatformLength = 24, Clearance = 0.4f;
    const int Seats = 40;

    /// <summary>Distance in metres from the station within which the tram notices that it has to stop.</summary>
    const float StationReach = 18;

    readonly Vector3 from, to;

    /// <summary>The node at which the tram stops.</summary>
    public TrafficNode Node { get; }

    public TownShuttle(RoadParent roads, Vector3 from, Vector3 to)
    {
        // Along reads both fields, so they must be set before the first node is added.
        this.from = from;
        this.to = to;
        var segment = roads.Object.Scene.Create("Shuttle track", roads.Object);
        Node = LoosePaths.AddNode(segment, (from + to) / 2, Along);
        Node.TrafficNodeType = TrafficNodeType.TrafficPublicStop;
        var end = LoosePaths.AddNode(segment, to, Along);
        var crossroad = segment.Add<TrafficLightCrossroad>(c => c.HasLights = false);
        Node.TrafficLightCrossroad = crossroad;
        end.TrafficLightCrossroad = crossroad;
        crossroad.Initialize([Node, end]);
        // A call joins the nodes in one direction only, hence the second one. These paths cover
        // just the half of the track from the stop to the far end.
        AddRails(Node, end);
        AddRails(end, Node);
        Node.Bake();
        end.Bake();
    }

    Vector3 Along => (to - from).Normalized();

    public Vector3 WaitingPlace => Node.Transform.Position + Along.RightOnGround() * (FromTrack + 1);

    static void AddRails(TrafficNode from, TrafficNode to) =>
        LoosePaths.AddRails(from, to, [from.Transform.Position, to.Transform.Position], SpeedLimit);

    /// <param name="street">Position from which a footpath leads to the platform.</param>
    public void Show(SceneObject parent, Vector3 street)
    {
        var m = new MeshBuilder();
        TrackShape.Add(m, [from, to]);
        var middle = Node.Transform.Position;
        var right = Along.RightOnGround();
        var half = Along * (PlatformLength / 2);
        var near = middle + right * FromTrack - half;
        var far = middle + right * (FromTrack + PlatformWidth) + half;
        // Which corner has the smaller X or Z depends on the track's direction, so Min and Max
        // sort them. The box has the platform's width and length only if the track runs along the
        // X or Z axis.
        m.Box(Vector3.Min(near, far), Vector3.Max(near, far) + new Vector3(0, 0.12f, 0), Color.Hex("b9b3a8"), 0.03f);
        TownRailway.AddFootway(m, street, WaitingPlace);
        parent.Scene.Create("Shuttle track", parent).Add<MeshRenderer>(r =>
        {
            r.Mesh = m.ToMesh("ShuttleTrack");
            r.Material = CityMaterials.Plain;
        });
        AddStation(parent);
        AddTram(parent);
    }

    void AddStation(SceneObject parent)
    {
        var station = parent.Scene.Create("Station", parent);
        station.Transform.Place(Node.Transform.Position + Vector3.UnitY, Rotations.Look(Along));
        station.Add<BoxCollider>(zone =>
        {
            // The object looks along the track, so Z covers 18 m on either side of the stop, 36 m
            // in all.
            zone.Size = new Vector3(1, 1, 2 * StationReach);
            zone.IsTrigger = true;
        });
        station.Add<TrainStation>(s => s.trainStationNode = new EntityWeakRef { Id = Node.Lanes[0].UniqueID });
    }

    void AddTram(SceneObject parent)
    {
        const float half = RailModels.TramLength / 2;
        var tram = parent.Scene.Create("Shuttle", parent);
        tram.Layer = Layers.Traffic;
        tram.Transform.Place(from, Rotations.Look(Along));
        Parts.AddMesh(tram, RailModels.TramCab, CityMaterials.Plain, new(0, 0, half));
        Parts.AddMesh(tram, RailModels.TramCab, CityMaterials.Plain, new(0, 0, -half)).Transform.LocalRotation = Rotations.Yaw(180);
        var shown = RailModels.TramCab.Bounds;
        // The cabs stand back to back, with their origins half a TramLength from the middle, so
        // the box reaches a whole TramLength both ways.
        Parts.AddBox(tram, Bounds.FromMinMax(shown.Min with { Y = Clearance, Z = -2 * half }, shown.Max with { Z = 2 * half }));
        tram.Add<Body>(body => body.IsKinematic = true);
        tram.Add<CarCapacityRuntimeAuthoring>(seats =>
        {
            seats.maxCapacity = Seats;
            seats.CreateEntries(2);
            // Entry 0 lies at the rear cab and entry 1 at the front one, both on the right, where
            // the platform is.
            for (var i = 0; i < 2; i++)
                seats.EntryPoints[i]!.Transform.LocalPosition = new(shown.Max.X + LineVehicles.FromDoor, 0, (2 * i - 1) * half);
        });
        tram.Add<TrafficCarRuntimeAuthoring>();
        tram.Add<TrafficPublicRuntimeEntityAuthoring>();
        tram.Add<TrainRuntimeAuthoring>();
        tram.Add<CopyTransformFromSceneObjectAuthoring>();
        tram.Add<HybridEntityRuntimeAuthoring>();
        tram.Add<ShuttleDriver>(driver =>
        {
            driver.from = from;
            driver.to = to;
        });
    }
}
