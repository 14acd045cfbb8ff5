namespace Streethaul.Sim.Traffic;

/// <summary>Removes all traffic vehicles, once after each call of <see cref="Clear"/>.</summary>
[RunsIn<StructuralSystemGroup>]
public sealed class TrafficCleanerSystem : BeginSimulationSystemBase
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        vehicles = Entities.Query().All<TrafficTag>().Off<PooledEventTag>();
        Enabled = false;
    }

    public void Clear() => Enabled = true;

    protected override void OnUpdate()
    {
        var commands = GetCommandBuffer();
        foreach (var chunk in vehicles)
            foreach (var i in chunk)
                PoolEntityUtils.DestroyEntity(commands, chunk.Entities[i]);
        Enabled = false;
    }
}
