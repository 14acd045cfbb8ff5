using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Traffic;

/// <summary>On a car template. Its cars have the components that they need to be sent to a destination, as soon as they spawn.</summary>
public sealed class TrafficPathfindingAuthoring : SceneComponent
{
    /// <summary>If true, the game finds the route. Otherwise other code has to fill it.</summary>
    public bool builtInPathfinding = true;
}

sealed class TrafficPathfindingAuthoringBaker : Baker<TrafficPathfindingAuthoring>
{
    protected override void Bake(TrafficPathfindingAuthoring authored)
    {
        var entity = GetEntity();
        Entities.AddDisabled<TrafficFixedRouteTag>(entity);
        AddComponent<TrafficFixedRouteComponent>(entity);
        AddBuffer<FixedRouteNodeElement>(entity);
        AddComponent<PathAgentComponent>(entity);
        Entities.AddDisabled<PathAgentUpdateState>(entity);
        if (authored.builtInPathfinding)
            Entities.AddDisabled<TrafficPathfindingSystem.PathRequest>(entity);
    }
}
