using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets game code take over the pedestrian whom this object shows, and return him to the city.</summary>
public sealed class PedestrianInteractable : SceneComponent
{
    IHybridEntityRef? hybridEntityRef;
    Entity taken;

    /// <summary>
    /// Whether game code leads the pedestrian. That ends when he is returned to the city or gets another leader, for example in a fall.
    /// </summary>
    public bool Activated => taken != Entity.Null && taken == hybridEntityRef!.RelatedEntity && PedestrianInteractUtils.IsTaken(taken);

    protected override void Wake() => hybridEntityRef = Get<IHybridEntityRef>();

    /// <summary>
    /// From now on the scene object moves the pedestrian. Returns false if it already did, or if he can't be taken over now.
    /// </summary>
    public bool Activate()
    {
        if (Activated || !PedestrianInteractUtils.RemoveFromSimulation(hybridEntityRef!.RelatedEntity))
            return false;
        taken = hybridEntityRef.RelatedEntity;
        return true;
    }

    public bool Deactivate() => Activated && PedestrianInteractUtils.RestoreToSimulation(taken);
}
