namespace Streethaul.Sim.Culling;

/// <summary>
/// Takes bodies that never move out of the culling for good. For cities in which such bodies stay in the physics wherever the player is.
/// </summary>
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
