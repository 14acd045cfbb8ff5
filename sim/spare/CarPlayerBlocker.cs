namespace Streethaul.Sim.Vehicles;

/// <summary>Keeps the player out of a car with a box that doesn't collide with the car itself.</summary>
public sealed class CarPlayerBlocker : SceneComponent
{
    public PhysicsSwitcher? physicsSwitcher;
    public BoxCollider? createdCollider;

    protected override void Wake()
    {
        if (createdCollider is null)
        {
            Log.Info($"CarPlayerBlocker. Vehicle '{Object.Name}' blocker collider is missing");
            return;
        }
        var own = physicsSwitcher?.Colliders ?? [.. Object.GetInChildren<Collider>(includeInactive: true)];
        foreach (var collider in own)
            if (collider.Exists() && collider != createdCollider)
                createdCollider.Ignore(collider);
    }
}
