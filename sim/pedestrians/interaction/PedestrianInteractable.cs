using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets a game take over the person whom this object shows, and give him back to the city.</summary>
public sealed class PedestrianInteractable : SceneComponent
{
    IHybridEntityRef? hybridEntityRef;

    public bool Activated { get; private set; }

    protected override void Wake() => hybridEntityRef = Get<IHybridEntityRef>();

    /// <summary>From now on the scene object leads. False if it did already.</summary>
    public bool Activate()
    {
        if (Activated || !PedestrianInteractUtils.RemoveFromSimulation(hybridEntityRef!.RelatedEntity))
            return false;
        return Activated = true;
    }

    public bool Deactivate()
    {
        if (!Activated || !PedestrianInteractUtils.RestoreToSimulation(hybridEntityRef!.RelatedEntity))
            return false;
        Activated = false;
        return true;
    }
}
