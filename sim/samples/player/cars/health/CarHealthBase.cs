namespace Streethaul.Sim.Samples;

/// <summary>Shows what happens to a car that is hit.</summary>
public interface IHitReaction
{
    void HandleHitReaction(Vector3 hitPosition, Vector3 forceDirection);
    void ActivateDeathVFX();
}

/// <summary>Of a car that is a scene object. When it dies, everybody is thrown out, and doesn't survive that.</summary>
public abstract class CarHealthBase : HealthBaseWithDelay, IFactionProvider
{
    const float ThrownUp = 70; // degrees above the way he faces
    const int Deadly = 9999;

    IHitReaction? hitReaction;
    ICarSlots? carSlots;

    public FactionType factionType;

    public FactionType FactionType { get => factionType; set => factionType = value; }

    protected override void Wake()
    {
        base.Wake();
        hitReaction = Get<IHitReaction>();
        carSlots = Get<ICarSlots>();
    }

    protected override void HandleHitReaction(Vector3 position, Vector3 forceDirection) =>
        hitReaction?.HandleHitReaction(position, forceDirection);

    protected override void ActivateDeathVFX()
    {
        // A car that the player has taken got its seats after this component woke.
        carSlots ??= Get<ICarSlots>();
        carSlots?.ExitCarAll(includeDrive: true, KillOccupant);
        hitReaction?.ActivateDeathVFX();
        base.ActivateDeathVFX();
    }

    static void KillOccupant(SceneObject? npc, bool drove)
    {
        if (npc is null)
            return;
        var up = Quaternion.CreateFromAxisAngle(npc.Transform.Right, float.DegreesToRadians(-ThrownUp));
        npc.Get<IHealth>()?.TakeDamage(Deadly, npc.Transform.Position, Vector3.Transform(npc.Transform.Forward, up).Normalized());
    }
}
