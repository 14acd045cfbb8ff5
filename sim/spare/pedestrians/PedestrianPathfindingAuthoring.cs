using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Gives the pedestrians of a template the components that they need to be sent to a node, as soon as they spawn.</summary>
public sealed class PedestrianPathfindingAuthoring : SceneComponent
{
    /// <summary>Whether the city finds the routes. If not, game code has to do it.</summary>
    public bool builtInPathfinding = true;
}

sealed class PedestrianPathfindingAuthoringBaker : Baker<PedestrianPathfindingAuthoring>
{
    protected override void Bake(PedestrianPathfindingAuthoring authored)
    {
        var entity = GetEntity();
        PedestrianCustomPathStructuralSystem.Add(Entities, entity, follows: false);
        if (!authored.builtInPathfinding)
            Entities.Remove<PedestrianPathfindingSystem.PathRequest>(entity);
    }
}
