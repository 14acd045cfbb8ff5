/*
 * Compares simulated props with their baked place, chunk by chunk in parallel, and marks those
 * that moved, which keeps them out of the query until both damage tags are off again.
 */
namespace Streethaul.Sim.Hybrid;

/// <summary>Marks props that were pushed away, turned or knocked over.</summary>
[CreatedOnRequest]
[RunsIn<EarlyJobGroup>]
public sealed class PropsDamageSystem : EntitySystem, IChunkJob
{
    /// <summary>
    /// The limit is about 0.32 metres, since 0.32 squared is about 0.1.
    /// </summary>
    const float MaxDistanceSq = 0.1f; // square metres
    const int MaxAngle = 5; // degrees

    Query intact = null!;

    protected override void OnCreate()
    {
        intact = Entities.Query()
            .All<PropsComponent, LocalTransform>()
            .Off<PropsDamagedTag, PropsProcessDamageTag>()
            .Valued(PhysicsWorldIndex.Simulated);
        RunsOnlyWith(intact);
    }

    protected override void OnUpdate() => intact.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var placed = chunk.Read<PropsComponent>();
        var transforms = chunk.Read<LocalTransform>();
        var isHit = chunk.Enabled<PropsProcessDamageTag>();
        foreach (var i in chunk)
            if (HasMoved(placed[i], transforms[i]))
                isHit[i] = true;
    }

    static bool HasMoved(in PropsComponent placed, in LocalTransform now)
    {
        if (Vector3.DistanceSquared(placed.InitialPosition, now.Position) > MaxDistanceSq)
            return true;
        var cosine = Vector3.Dot(Vector3.Transform(Vector3.UnitZ, now.Rotation), placed.InitialForward);
        // Rounding can take the cosine of a half turn below -1, where Acos gives NaN. No
        // comparison with NaN is true, so the prop would seem unmoved.
        return Rotations.Degrees(MathF.Acos(Math.Clamp(cosine, -1, 1))) > MaxAngle;
    }
}
