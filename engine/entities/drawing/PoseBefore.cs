using System.Numerics;

namespace Streethaul.Entities;

/// <summary>
/// An entity's position before the last fixed step. Every visible entity that moves in fixed steps needs it to move smoothly: with 50 steps
/// and 60 frames a second, it would otherwise stand still in every sixth frame. Written by <see cref="RememberPosesSystem"/>.
/// </summary>
public struct PoseBefore
{
    /// <summary>
    /// Nothing moves this far in one step, in metres. An entity that has moved farther was placed there, so its movement isn't smoothed.
    /// </summary>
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
        foreach (var i in chunk)
        {
            before[i].Position = now[i].Position;
            before[i].Rotation = now[i].Rotation;
        }
    }
}
