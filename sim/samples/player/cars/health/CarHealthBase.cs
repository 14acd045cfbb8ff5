namespace Streethaul.Sim.Samples;

/// <summary>Shows the hits and the explosion of a car.</summary>
public interface IHitReaction
{
    void HandleHitReaction(Vector3 hitPosition, Vector3 forceDirection);
    void ActivateDeathVFX();
}

/// <summary>The health of a car that is a scene object. When the car explodes, its occupants are thrown out and die.</summary>
public abstract class CarHealthBase : HealthBaseWithDelay, IFactionProvider
{
    const float ThrowAngle = 70; // angle in degrees at which the occupants are thrown upwards
    const int DeadlyDamage = 9999;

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
        // A car of the traffic only gets its seats when the player takes it, which is after this component woke.
        carSlots ??= Get<ICarSlots>();
        carSlots?.ExitCarAll(includeDrive: true, KillOccupant);
        hitReaction?.ActivateDeathVFX();
        base.ActivateDeathVFX();
    }

    static void KillOccupant(SceneObject? npc, bool wasDriver)
    {
        if (npc is null)
            return;
        var up = Quaternion.CreateFromAxisAngle(npc.Transform.Right, float.DegreesToRadians(-ThrowAngle));
        npc.Get<IHealth>()?.TakeDamage(DeadlyDamage, npc.Transform.Position, Vector3.Transform(npc.Transform.Forward, up).Normalized());
    }
}
