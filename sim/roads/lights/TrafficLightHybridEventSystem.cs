namespace Streethaul.Sim.Roads;

/// <summary>
/// Tells scene objects once about each change of a light handler, in the frame in which cars start to obey it.
/// </summary>
[RunsIn<SimulationSystemGroup>]
[RunsAfter<SimulationGroup>]
public sealed class TrafficLightHybridEventSystem : SimpleSystemBase
{
    /// <param name="Id">The id of the light handler.</param>
    readonly record struct Change(int Id, LightState State);

    readonly List<Change> changes = [];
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
                changes.Add(new Change(ids[i].Value, handlers[i].State));
            }
        }
        // Listeners may change entities, which isn't allowed in the loop over the query.
        foreach (var (id, state) in changes)
            trafficLightHybridService.UpdateState(id, state);
        changes.Clear();
    }
}
