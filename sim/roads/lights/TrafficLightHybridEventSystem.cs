namespace Streethaul.Sim.Roads;

/// <summary>
/// Tells scene objects what the light handlers show, once for each change and in the frame in which cars begin to obey it.
/// </summary>
[RunsIn<SimulationSystemGroup>]
[RunsAfter<SimulationGroup>]
public sealed class TrafficLightHybridEventSystem : SimpleSystemBase
{
    readonly List<(int Id, LightState State)> changes = [];
    TrafficLightHybridService? trafficLightHybridService;
    Query changed = null!;

    public void Initialize(TrafficLightHybridService trafficLightHybridService)
    {
        this.trafficLightHybridService = trafficLightHybridService;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        changed = Entities.Query().All<LightHandlerComponent, LightHandlerID, LightHandlerStateUpdateTag>();
        RunsOnlyWith(changed);
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        if (!trafficLightHybridService.Exists())
        {
            Enabled = false;
            return;
        }
        foreach (var chunk in changed)
        {
            var handlers = chunk.Read<LightHandlerComponent>();
            var ids = chunk.Read<LightHandlerID>();
            var tags = chunk.Enabled<LightHandlerStateUpdateTag>();
            foreach (var i in chunk)
            {
                tags[i] = false;
                changes.Add((ids[i].Value, handlers[i].State));
            }
        }
        // Listeners may change entities, which they couldn't while the query is walked.
        foreach (var (id, state) in changes)
            trafficLightHybridService.UpdateState(id, state);
        changes.Clear();
    }
}
