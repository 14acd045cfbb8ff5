using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Computes the steering and push forces on each pedestrian in a crowd.</summary>
struct AvoidanceJob : IChunkJob
{
    const float MaxHeightDifference = 2; // metres
    const float LeastForceSq = 1e-12f;

    /// <summary>The force that keeps a walker from entering somebody.</summary>
    const float StepRound = 20;

    /// <summary>
    /// The force on somebody who stands and lets a walker pass. It is so weak that he takes no steps, unless the walker presses into him.
    /// </summary>
    const float LetPass = 1.6f;

    public EntityManager Entities;
    public PedestrianCrowdAvoidanceBlob Config;
    public CarAvoidance Cars;
    public OccupiedCells CellsWithCars;
    public WallAvoidance Walls;
    public MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> NpcMap;

    public void Execute(Chunk chunk)
    {
        var forces = chunk.Write<AvoidanceSteeringData>();
        var collisions = chunk.Write<CollisionComponent>();
        var hasCollision = chunk.Enabled<HasCollisionTag>();
        var agents = chunk.Read<CrowdAgent>();
        var intents = chunk.Read<CrowdIntent>();
        var queries = chunk.Read<NavQueryIndexComponent>();
        foreach (var i in chunk)
        {
            Fade(ref forces[i].SteeringForce, Config.SteeringDamping);
            Fade(ref forces[i].PushForce, Config.PushDamping);
            forces[i].TargetY = 0;
            ref readonly var intent = ref intents[i];
            var walker = new Walker(chunk.Entities[i], intent.Position, agents[i].Radius, intent.Target)
            {
                // The old steering of a pedestrian who stands is dropped, or he would set out to pass a car that is long gone.
                Steering = intent.Stands ? Vector3.Zero : forces[i].SteeringForce,
                Stands = intent.Stands,
                IsLed = intent.IsLed,
                Forward = intent.Forward,
            };
            // Those who stand at their target, such as a bus stop, still make room for each other.
            var arrival = walker.Stands ? 1 : Math.Clamp(walker.Distance / Config.ArrivalFadeDist, 0, 1);
            if (arrival < 0.01f)
            {
                hasCollision[i] = false;
                continue;
            }
            Vector3 steer = default, push = default;
            hasCollision[i] = Avoid(walker, ref collisions[i], ref steer, ref push, out var passesCar);
            // The car may also be a hole in the navigation mesh. If the walls of this hole led the pedestrian round the other side, he
            // would turn to and fro. So they only push him.
            if (!queries.IsEmpty)
                forces[i].TargetY = Walls.Avoid(queries[i].Value, walker, onlyPushes: passesCar, ref steer, ref push);
            if (Config.MoveInsidePath)
                KeepInsidePath(walker, intent, ref steer, ref push);
            Renew(ref forces[i].SteeringForce, Limited(steer, Config.MaxSteeringForce) * arrival, Config.SteeringDamping);
            Renew(ref forces[i].PushForce, Limited(push, Config.MaxPushForce) * arrival, Config.PushDamping);
        }
    }

    /// <summary>Adds the forces from cars and pedestrians nearby. Returns whether a car has hit the pedestrian.</summary>
    /// <param name="passesCar">Whether the pedestrian is steered round a car.</param>
    readonly bool Avoid(in Walker walker, ref CollisionComponent collision, ref Vector3 steer, ref Vector3 push, out bool passesCar)
    {
        // Only the strongest force of all cars counts, so that many parked cars don't throw a pedestrian into the air.
        StrongestForce carSteer = default, carPush = default;
        var isHit = false;
        var (first, last) = walker.CellsWithin(Config.EffectiveRadius);
        foreach (var cell in CellsWithCars.Between(first, last))
            isHit |= Cars.Avoid(HashMapHelper.GetHashMapPositionWithCell(cell), walker, ref carSteer, ref carPush, ref collision);

        var reach = 2 * walker.Radius;
        var group = new StandingGroup(stackalloc float[StandingGroup.Most], reach + Config.SkinPedestrian);
        var farthest = MathF.Max(Config.LookAheadPedestrian, reach + Config.SeparationBuffer);
        (first, last) = walker.CellsWithin(farthest);
        for (var x = first.X; x <= last.X; x++)
            for (var z = first.Z; z <= last.Z; z++)
            {
                var key = HashMapHelper.GetHashMapPositionWithCell(new HashCell(x, 0, z));
                AvoidPeople(key, walker, reach, farthest, ref group, ref steer, ref push);
            }
        steer += SteerPast(group, walker);
        passesCar = carSteer.Value != Vector3.Zero;
        steer += carSteer.Value;
        push += carPush.Value;
        return isHit;
    }

    /// <param name="reach">Distance at which two pedestrians touch.</param>
    /// <param name="farthest">Pedestrians beyond this distance are ignored.</param>
    readonly void AvoidPeople(
        int key,
        in Walker walker,
        float reach,
        float farthest,
        ref StandingGroup group,
        ref Vector3 steer,
        ref Vector3 push)
    {
        foreach (ref readonly var other in NpcMap[key])
        {
            var toOther = other.Position - walker.Position;
            if (MathF.Abs(toOther.Y) > MaxHeightDifference)
                continue;
            toOther.Y = 0;
            var distanceSq = toOther.LengthSquared();
            // Pedestrians moved by a leader, for example to a bench, don't make room, so others walk through them.
            if (distanceSq >= farthest * farthest || other.Entity == walker.Entity || !other.IsInTheWay)
                continue;
            var distance = MathF.Sqrt(distanceSq);
            if (distanceSq < Config.LookAheadPedestrianSq && Vector3.Dot(walker.Direction, toOther) > 0)
            {
                var left = walker.Direction.X * toOther.Z - walker.Direction.Z * toOther.X;
                var nearness = 1 - Math.Clamp(distance / Config.LookAheadPedestrian, 0, 1);
                if (other.Walks)
                    steer += SteerPast(left, nearness, walker.Direction, reach);
                else
                    group.Add(left, nearness);
            }
            if (distance < reach + Config.SeparationBuffer)
                push += KeepApart(walker, other, distance, reach);
        }
    }

    /// <summary>Returns the push on the walker from another pedestrian who is too close.</summary>
    readonly Vector3 KeepApart(
        in Walker walker,
        in NpcHashMapSystem.NpcHashEntityComponent other,
        float distance,
        float reach)
    {
        var depth = 1 - distance / reach;
        // A pedestrian who stands lets others come closer. Otherwise he would slide aside without moving his legs.
        if (walker.Stands && depth <= 0)
            return Vector3.Zero;
        var away = TouchingPeople.AwayFrom(other, walker.Entity, walker.Position);
        if (walker.Stands && other.Walks)
            return TouchingPeople.LetPass(away, depth, other) * LetPass;
        var separation = walker.Stands ? reach : reach + Config.SeparationBuffer;
        var push = away * ((separation - distance) * Config.PushIntensityPedestrian);
        return walker.Stands || depth <= 0 ? push : push + TouchingPeople.StepRound(away, depth, walker.Forward, other) * StepRound;
    }

    /// <summary>Returns the force that steers past a group that stands, on the side with more room.</summary>
    readonly Vector3 SteerPast(in StandingGroup group, in Walker walker)
    {
        if (group.Nearness <= 0)
            return Vector3.Zero;
        var left = walker.Direction.LeftOnGround();
        return left * (group.StepToLeft(Vector3.Dot(walker.Steering, left)) * group.Nearness * Config.ForceIntensityPedestrian);
    }

    /// <summary>Returns the force that steers past another walker ahead, on the side with more room.</summary>
    /// <param name="left">Metres to the left of the line on which the pedestrian walks.</param>
    readonly Vector3 SteerPast(float left, float nearness, Vector3 direction, float reach)
    {
        if (MathF.Abs(left) >= reach + Config.SkinPedestrian)
            return Vector3.Zero;
        var bias = MathF.Abs(left) < 0.1f ? Config.SideBiasIntensity : 0;
        var strength = left + bias < 0 ? Config.ForceIntensityPedestrian : -Config.ForceIntensityPedestrian;
        return direction.LeftOnGround() * (strength * nearness);
    }

    /// <summary>
    /// Steers a pedestrian back who has left his path, and removes steering that leads farther out. Removes such pushes only if the
    /// settings ask for it.
    /// </summary>
    readonly void KeepInsidePath(in Walker walker, in CrowdIntent intent, ref Vector3 steer, ref Vector3 push)
    {
        if (!Entities.TryRead(intent.Node, out NodeSettingsComponent node))
            return;
        var along = (intent.PathEnd - intent.PathStart).Flat().Normalized();
        if (along == Vector3.Zero)
            return;
        var width = node.MaxPathWidth;
        if (Config.ApplyCrosswalkOffset && intent.CrossesRoad)
            width += Config.CrosswalkOffset;
        var halfWidth = MathF.Max(0.05f, width * 0.5f - walker.Radius - 0.05f);
        var side = along.LeftOnGround();
        var offset = Vector3.Dot((walker.Position - intent.PathStart).Flat(), side);
        RemoveOutward(ref steer, side, offset, halfWidth);
        if (Config.ApplyBorderForce)
            RemoveOutward(ref push, side, offset, halfWidth);
        var beyond = offset - Math.Clamp(offset, -halfWidth, halfWidth);
        steer -= side * (beyond * Config.SpringMultiplier);
    }

    static void RemoveOutward(ref Vector3 force, Vector3 side, float offset, float halfWidth)
    {
        if (force.LengthSquared() <= 0.001f)
            return;
        var sideways = Vector3.Dot(force, side);
        if (offset >= halfWidth && sideways > 0 || offset <= -halfWidth && sideways < 0)
            force -= side * sideways;
    }

    /// <summary>PERF: sets tiny forces to zero, because the processor is about a hundred times slower with denormal numbers.</summary>
    static void Fade(ref Vector3 force, float damping)
    {
        force *= 1 - damping;
        if (force.LengthSquared() < LeastForceSq)
            force = Vector3.Zero;
    }

    static void Renew(ref Vector3 force, Vector3 wanted, float damping) => force += (wanted - force) * damping;

    static Vector3 Limited(Vector3 force, float limit) => Vector3.Clamp(force, new Vector3(-limit), new Vector3(limit));
}
