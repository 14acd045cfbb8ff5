using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Links a scene object to the pedestrian it shows. The pedestrian is removed when the object's death effect ends.</summary>
public sealed class PedestrianEntityRef : NpcHybridEntityRef
{
    public Animator? Animator { get; private set; }

    protected override void Wake()
    {
        Animator = Object.GetInChildren<Animator>().FirstOrDefault();
        if (Get<INpcHitReaction>() is { } reaction)
            reaction.OnDeathEffectFinished += DestroyEntity;
    }

    public override void Initialize(Entity entity, EntityManager entityManager)
    {
        base.Initialize(entity, entityManager);
        // A character whom a scene has placed keeps his clothes when he gets another entity.
        if (Get<IPlacedByScene>() is null)
            Get<SkinRenderer>()?.TintFor(entity.Index);
    }
}
