using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>On a pedestrian template: its people carry from the start what they need to be sent somewhere.</summary>
public sealed class PedestrianPathfindingAuthoring : SceneComponent
{
    /// <summary>The city finds their way. Otherwise somebody else does.</summary>
    public bool builtInPathfinding = true;
}

sealed class PedestrianPathfindingAuthoringBaker : Baker<PedestrianPathfindingAuthoring>
{
    protected override void Bake(PedestrianPathfindingAuthoring authored)
    {
        Entity entity = GetEntity();
        PedestrianCustomPathStructuralSystem.Add(Entities, entity, follows: false);
        if (!authored.builtInPathfinding)
            Entities.Remove<PedestrianPathfindingSystem.PathRequest>(entity);
    }
}
