/*
 * Answers questions about the city around a point and keeps cars off ground that a truck needs.
 * Wake builds the entity queries and registers the object as the ICityTraffic service, so the
 * other methods rely on it having run. The public searches that take a list empty it before they
 * fill it, and without a path graph they find no lanes or stop lines. KeepFree stores places for a
 * short time; ClosedPaths and ClosedTurns read them through KeptFree and use FindPaths to decide
 * where cars must wait. MakeRoom instead removes cars at once.
 */
using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>
/// Tells the player's side of the game about the city's lanes, junctions and pedestrians, and keeps cars away from places that it needs.
/// </summary>
sealed class CityTraffic : SceneComponent, ICityTraffic
{
    /// <summary>
    /// A request lapses after this time, so whoever still needs the ground has to call KeepFree
    /// again sooner than that.
    /// </summary>
    const float KeptFreeSeconds = 0.5f;

    readonly List<Entity> near = [];
    readonly List<Collider> limbs = [];
    readonly List<int> paths = [];
    readonly List<Vector3> keptFree = [];
    double keptFreeUntil;

    Query lanes = null!, cars = null!;
    LanesAround lanesAround = null!;

    EntityWorld World => DefaultWorldHolder.Of(Host);
    EntityManager Entities => World.Entities;

    protected override void Wake()
    {
        lanes = Entities.Query().All<TrafficNodeComponent, LocalTransform, DynamicBuffer<PathConnectionElement>>();
        lanesAround = new LanesAround(Entities);
        cars = Entities.Query().All<TrafficTag, LocalTransform, BoundsComponent>().Present<PooledEventTag>();
        Host.SetService<ICityTraffic>(this);
    }

    protected override void Removed()
    {
        // Another instance may have registered itself since, and its registration must survive the
        // removal of this one.
        if (Host.Service<ICityTraffic>() == this)
            Host.SetService<ICityTraffic>(null);
    }

    public void FindStopLines(Vector3 center, float radius, List<StopLine> found)
    {
        found.Clear();
        foreach (var node in NodesIn(center, radius))
            if (LeadsIntoJunction(node))
                found.Add(StopLineAt(node));
    }

    public void FindLanes(Vector3 center, float radius, List<LanePiece> found)
    {
        found.Clear();
        foreach (var path in FindPaths(center, radius))
        {
            if (Crosses(path))
                continue;
            var points = Graph.GetRouteNodes(path);
            // Each pair of neighbouring points gives one piece, so four points give three. A long
            // path can be near with only some of its pieces, so each one is measured.
            for (var i = 1; i < points.Length; i++)
            {
                var piece = new LanePiece(points[i - 1].Position, points[i].Position);
                if (piece.DistanceTo(center) < radius)
                    found.Add(piece);
            }
        }
    }

    public void FindPeople(Vector3 center, float radius, List<PersonOnFoot> found)
    {
        found.Clear();
        // The search ends here without the map of walkers, so fallen people aren't reported
        // either.
        if (!Entities.HasSingleton<NpcHashMapSystem.Singleton>())
            return;
        var people = Entities.Singleton<NpcHashMapSystem.Singleton>().NpcMultiHashMap;
        // The cells cover a square around the center, and the distance check below drops people in
        // its corners.
        var reach = new Vector3(radius, 0, radius);
        foreach (var key in GroundCells.Between(center - reach, center + reach))
            foreach (ref readonly var person in people[key])
                if (Vector3.DistanceSquared(person.Position, center) < radius * radius)
                    found.Add(new(person.Position, VelocityOf(person.Entity), person.IsObstacle));
        FindFallen(center, radius, found);
    }

    Vector3 VelocityOf(Entity person) =>
        Entities.TryRead(person, out PedestrianMovementSettings walk)
            ? Entities.Read<LocalTransform>(person).Forward * walk.CurrentMovementSpeed
            : default;

    /// <summary>
    /// Finds people who were knocked down. Each limb is reported as one person, which does no harm because there are few.
    /// </summary>
    void FindFallen(Vector3 center, float radius, List<PersonOnFoot> found)
    {
        PhysicsWorld.Of(Host).FindInBall(center, radius, limbs, Layers.Mask(Layers.Ragdolls));
        foreach (var limb in limbs)
            if (limb.Body is { } body)
                found.Add(new(body.Position, default, CrossesRoad: false));
    }

    /// <summary>Returns all paths that may pass within a radius in metres. The next call overwrites the list.</summary>
    public List<int> FindPaths(Vector3 center, float radius)
    {
        // Emptied before the check, so that a missing graph gives no paths instead of those from
        // the last call.
        paths.Clear();
        if (!Entities.HasSingleton<PathGraphSystem.Singleton>())
            return paths;
        lanesAround.Find(center, radius, paths);
        return paths;
    }

    /// <summary>
    /// The singleton must exist. Callers here first need a node or path from NodesIn or FindPaths,
    /// which return none without it.
    /// </summary>
    PathGraphSystem.Singleton Graph => Entities.Singleton<PathGraphSystem.Singleton>();

    List<Entity> NodesIn(Vector3 center, float radius)
    {
        near.Clear();
        if (!Entities.HasSingleton<PathGraphSystem.Singleton>())
            return near;
        foreach (var chunk in lanes)
        {
            var places = chunk.Read<LocalTransform>();
            foreach (var i in chunk)
                if (Vector3.DistanceSquared(places[i].Position, center) < radius * radius)
                    near.Add(chunk.Entities[i]);
        }
        return near;
    }

    bool LeadsIntoJunction(Entity node)
    {
        // One crossing path is enough, so a node gets a stop line even if its other paths cross
        // nothing.
        foreach (ref var path in Entities.Read<DynamicBuffer<PathConnectionElement>>(node))
            if (Graph.Exist(path.GlobalPathIndex) && Crosses(path.GlobalPathIndex))
                return true;
        return false;
    }

    /// <summary>Paths that intersect others lead over a junction.</summary>
    bool Crosses(int path) => Graph.GetIntersectedPaths(path).Length > 0;

    StopLine StopLineAt(Entity node)
    {
        var lane = Entities.Read<LocalTransform>(node);
        var signal = JunctionSignal.None;
        // Stays infinite at a node without a light, where no switch will ever come.
        var secondsLeft = float.PositiveInfinity;
        if (Entities.TryRead(Entities.Read<TrafficNodeComponent>(node).LightEntity, out LightHandlerComponent light))
        {
            signal = light.State switch
            {
                LightState.Green => JunctionSignal.Green,
                LightState.Yellow => JunctionSignal.Yellow,
                LightState.Uninitialized => JunctionSignal.None,
                _ => JunctionSignal.Red,
            };
            // The switch time is on the entity world's clock: a switch at 130 s, seen at 124.5 s,
            // leaves 5.5 s.
            secondsLeft = light.NextSwitchTime - (float)World.Time.ElapsedTime;
        }
        return new(lane.Position, lane.Forward, signal, secondsLeft);
    }

    public void KeepFree(IReadOnlyList<Vector3> places)
    {
        keptFree.Clear();
        // Order matters: ClosedPaths and ClosedTurns search around the first place, as far as the
        // last one and a margin.
        keptFree.AddRange(places);
        keptFreeUntil = Host.Time.Now + KeptFreeSeconds;
    }

    /// <summary>The places that cars keep free for a long vehicle; empty while no vehicle needs room.</summary>
    public List<Vector3> KeptFree
    {
        get
        {
            // Places expire when they are read, not by a timer.
            if (Host.Time.Now > keptFreeUntil)
                keptFree.Clear();
            return keptFree;
        }
    }

    public void MakeRoom(Vector3 center, Vector3 size, Quaternion rotation)
    {
        var inverse = Quaternion.Inverse(rotation);
        foreach (var chunk in cars)
        {
            var places = chunk.Read<LocalTransform>();
            var bounds = chunk.Read<BoundsComponent>();
            foreach (var i in chunk)
            {
                var away = Vector3.Abs(Vector3.Transform(places[i].Position - center, inverse));
                // For a car across the box, this is (1, 0, 0). With a box 4 m wide and 10 m long
                // and a car of half-length 2.5 and half-width 1, the reach is 2 + 2.5 = 4.5
                // sideways and 5 + 1 = 6 lengthwise.
                var turned = Vector3.Abs(Vector3.Transform(places[i].Forward, inverse));

                // Half the box and half the car, measured along the sides of the box.
                var reach = size / 2 + turned * bounds[i].Extents.Z + new Vector3(turned.Z, 0, turned.X) * bounds[i].Extents.X;
                // Both sides must overlap, and height is ignored.
                if (away.X < reach.X && away.Z < reach.Z)
                    PoolEntityUtils.DestroyEntity(Entities, chunk.Entities[i]);
            }
        }
    }
}
