namespace Streethaul.Sim.Culling;

/// <summary>Excludes static bodies from culling for good. For cities in which their physics is always on.</summary>
[CreatedOnRequest]
[RunsIn<EarlyJobGroup>]
public sealed class CleanStaticPhysicsSystem : EntitySystem, IChunkJob
{
    Query culled = null!;

    protected override void OnCreate()
    {
        culled = Entities.Query().All<CullPhysicsTag, Static, CullStateComponent>();
        RunsOnlyWith(culled);
    }

    protected override void OnUpdate() => culled.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var culling = chunk.Enabled<CullStateComponent>();
        foreach (var i in chunk)
            culling[i] = false;
    }
}
