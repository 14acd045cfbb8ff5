namespace Streethaul.Sim.Pedestrians;

/// <summary>Removes all pedestrians from the city, once after each call of <see cref="Clear"/>.</summary>
[RunsIn<StructuralSystemGroup>]
public sealed class PedestrianCleanerSystem : BeginSimulationSystemBase
{
    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query().Present<PedestrianMovementSettings>().Off<PooledEventTag>();
        Enabled = false;
    }

    public void Clear() => Enabled = true;

    protected override void OnUpdate()
    {
        foreach (var chunk in people)
            foreach (var i in chunk)
                PoolEntityUtils.DestroyEntity(GetCommandBuffer(), chunk.Entities[i]);
        Enabled = false;
    }
}
