using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Traffic;

/// <summary>On a car template: its cars carry from the start what they need to be sent somewhere.</summary>
public sealed class TrafficPathfindingAuthoring : SceneComponent
{
    /// <summary>The city finds their way. Otherwise somebody else fills their route.</summary>
    public bool builtInPathfinding = true;
}

sealed class TrafficPathfindingAuthoringBaker : Baker<TrafficPathfindingAuthoring>
{
    protected override void Bake(TrafficPathfindingAuthoring authored)
    {
        Entity entity = GetEntity();
        Entities.AddDisabled<TrafficFixedRouteTag>(entity);
        AddComponent<TrafficFixedRouteComponent>(entity);
        AddBuffer<FixedRouteNodeElement>(entity);
        AddComponent<PathAgentComponent>(entity);
        Entities.AddDisabled<PathAgentUpdateState>(entity);
        if (authored.builtInPathfinding)
            Entities.AddDisabled<TrafficPathfindingSystem.PathRequest>(entity);
    }
}
