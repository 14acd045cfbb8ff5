using System.Numerics;

namespace Streethaul.Entities;

/// <summary>
/// Where an entity stood before the last fixed step. Whatever moves in fixed steps and is drawn carries it: without it,
/// it would stand still in every sixth frame at 60 a second. Written by <see cref="RememberPosesSystem"/>.
/// </summary>
public struct PoseBefore
{
    /// <summary>Metres. Nothing drives that far in a step: it was put there.</summary>
    const float Jump = 4;

    public Vector3 Position;
    public Quaternion Rotation;

    public readonly LocalTransform Towards(in LocalTransform now, float fraction) =>
        Vector3.DistanceSquared(Position, now.Position) > Jump * Jump
            ? now
            : LocalTransform.At(
                Vector3.Lerp(Position, now.Position, fraction),
                Quaternion.Slerp(Rotation, now.Rotation, fraction),
                now.Scale);
}

[RunsIn<FixedStepSimulationSystemGroup>(OrderFirst = true)]
public sealed class RememberPosesSystem : EntitySystem, IChunkJob
{
    Query moving = null!;

    protected internal override void OnCreate() => moving = Entities.Query().Present<LocalTransform, PoseBefore>();

    protected override void OnUpdate() => moving.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var now = chunk.Read<LocalTransform>();
        var before = chunk.Write<PoseBefore>();
        foreach (int i in chunk)
        {
            before[i].Position = now[i].Position;
            before[i].Rotation = now[i].Rotation;
        }
    }
}
