using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Pedestrians;

/// <summary>On a scene object that shows one of the city's people. When its death effect is over, the person leaves the city.</summary>
public sealed class PedestrianEntityRef : NpcHybridEntityRef
{
    public Animator? Animator { get; private set; }

    protected override void Wake()
    {
        Animator = Object.GetInChildren<Animator>().FirstOrDefault();
        if (Get<INpcHitReaction>() is { } reaction)
            reaction.OnDeathEffectFinished += DestroyEntity;
    }
}
