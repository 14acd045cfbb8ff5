using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Hybrid;

/// <summary>The adapter of the scene object that follows the entity's cull state.</summary>
public struct HybridEntityAdapterRef
{
    public HybridEntityAdapter? Value;
}

/// <summary>Passes each entity's cull state on to its adapter, again in each frame until the adapter accepts it.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>]
public sealed class HybridEntityAdapterSyncSystem : EntitySystem
{
    /// <summary>Passed on after the loop, because an adapter's listeners may change entities.</summary>
    readonly List<(HybridEntityAdapter Adapter, CullState State)> offers = [];
    Query bound = null!;

    protected override void OnCreate()
    {
        bound = Entities.Query().All<HybridEntityAdapterRef, CullStateComponent>();
        RunsOnlyWith(bound);
    }

    protected override void OnUpdate()
    {
        offers.Clear();
        foreach (var chunk in bound)
        {
            var adapters = chunk.Read<HybridEntityAdapterRef>();
            var states = chunk.Read<CullStateComponent>();
            foreach (var i in chunk)
                if (adapters[i].Value is { IsDestroyed: false } adapter && adapter.CullState != states[i].State)
                    offers.Add((adapter, states[i].State));
        }
        foreach (var (adapter, state) in offers)
            adapter.CheckCullState(state);
    }
}
