using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Computes the forces that steer each pedestrian in a crowd past people and round cars, and push him out of cars.
/// <see cref="StepAsideSystem"/> keeps people apart.
/// </summary>
struct AvoidanceJob : IChunkJob
{
    const float MaxHeightDifference = 2; // metres
    const float LeastForceSq = 1e-12f;

    /// <summary>Metres from the middle of a path within which everybody may walk, however narrow it is.</summary>
    const float MiddleOfPath = 0.05f;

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
            forces[i].IsAlone = false;
            ref readonly var intent = ref intents[i];
            var walker = new Walker(chunk.Entities[i], intent.Position, agents[i].Radius, intent.Target)
            {
                // The old steering of a pedestrian who stands is dropped, or he would set out to pass a car that is long gone.
                Steering = intent.Stands ? Vector3.Zero : forces[i].SteeringForce,
                Stands = intent.Stands,
                IsLed = intent.IsLed,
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
            if (!walker.Stands)
                steer += SteerPastPeople(walker, out forces[i].IsAlone);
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

    /// <summary>Adds the forces from cars nearby. Returns whether one has hit the pedestrian.</summary>
    /// <param name="passesCar">Whether the pedestrian is steered round a car.</param>
    readonly bool Avoid(in Walker walker, ref CollisionComponent collision, ref Vector3 steer, ref Vector3 push, out bool passesCar)
    {
        // Only the strongest force of all cars counts, so that many parked cars don't throw a pedestrian into the air.
        StrongestForce carSteer = default, carPush = default;
        var isHit = false;
        var (first, last) = walker.CellsWithin(Config.EffectiveRadius);
        foreach (var cell in CellsWithCars.Between(first, last))
            isHit |= Cars.Avoid(HashMapHelper.GetHashMapPositionWithCell(cell), walker, ref carSteer, ref carPush, ref collision);

        passesCar = carSteer.Value != Vector3.Zero;
        steer += carSteer.Value;
        push += carPush.Value;
        return isHit;
    }

    /// <summary>Returns the force that steers past the people ahead, each on the side with more room.</summary>
    readonly Vector3 SteerPastPeople(in Walker walker, out bool isAlone)
    {
        isAlone = true;
        float toLeft = 0;
        var reach = 2 * walker.Radius + Config.SkinPedestrian;
        // PERF: only the ground is searched on which somebody could matter.
        Vector3 place = walker.Position, end = place + walker.Direction * Config.LookAheadPedestrian;
        var least = Vector3.Min(place - new Vector3(PersonalSpace.Ahead), end - new Vector3(reach));
        var most = Vector3.Max(place + new Vector3(PersonalSpace.Ahead), end + new Vector3(reach));
        foreach (var key in GroundCells.Between(least, most))
            foreach (ref readonly var other in NpcMap[key])
            {
                if (other.Position.X < least.X || other.Position.X > most.X || other.Position.Z < least.Z || other.Position.Z > most.Z)
                    continue;
                var offset = other.Position - place;
                if (MathF.Abs(offset.Y) > MaxHeightDifference
                    || other.Fall != NpcHashMapSystem.FallStage.IsUp
                    || other.Entity == walker.Entity)
                    continue;
                offset.Y = 0;
                var distanceSq = offset.LengthSquared();
                var isAhead = Vector3.Dot(walker.Direction, offset) > 0;
                var near = isAhead ? PersonalSpace.Ahead : PersonalSpace.Beside;
                isAlone &= distanceSq > near * near;
                var left = walker.Direction.X * offset.Z - walker.Direction.Z * offset.X;
                if (distanceSq >= Config.LookAheadPedestrianSq
                    || MathF.Abs(left) >= reach
                    || !isAhead)
                    continue;
                var bias = MathF.Abs(left) < 0.1f ? Config.SideBiasIntensity : 0;
                var nearness = 1 - MathF.Sqrt(distanceSq) / Config.LookAheadPedestrian;
                toLeft += left + bias < 0 ? nearness : -nearness;
            }
        return walker.Direction.LeftOnGround() * (toLeft * Config.ForceIntensityPedestrian);
    }

    /// <summary>
    /// Steers a pedestrian back who has left his path, and removes steering that leads farther out. Removes such pushes only if the
    /// settings ask for it.
    /// </summary>
    readonly void KeepInsidePath(in Walker walker, in CrowdIntent intent, ref Vector3 steer, ref Vector3 push)
    {
        var along = (intent.PathEnd - intent.PathStart).Flat().Normalized();
        if (along == Vector3.Zero)
            return;
        var side = along.LeftOnGround();
        var offset = Vector3.Dot((walker.Position - intent.PathStart).Flat(), side);
        var width = intent.PathWidth;
        if (Config.ApplyCrosswalkOffset && intent.CrossesRoad)
            width += Config.CrosswalkOffset;
        var halfWidth = MathF.Max(MiddleOfPath, width * 0.5f - walker.Radius - 0.05f);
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
