using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets a game take over the person whom this object shows, and give him back to the city.</summary>
public sealed class PedestrianInteractable : SceneComponent
{
    IHybridEntityRef? hybridEntityRef;
    Entity taken;

    /// <summary>Until he is given back, or something else takes him, such as a fall. The object may show somebody else by then.</summary>
    public bool Activated => taken != Entity.Null && taken == hybridEntityRef!.RelatedEntity && PedestrianInteractUtils.IsTaken(taken);

    protected override void Wake() => hybridEntityRef = Get<IHybridEntityRef>();

    /// <summary>From now on the scene object leads. False if it did already.</summary>
    public bool Activate()
    {
        if (Activated || !PedestrianInteractUtils.RemoveFromSimulation(hybridEntityRef!.RelatedEntity))
            return false;
        taken = hybridEntityRef.RelatedEntity;
        return true;
    }

    public bool Deactivate() => Activated && PedestrianInteractUtils.RestoreToSimulation(taken);
}
