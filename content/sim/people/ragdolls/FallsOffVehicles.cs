namespace Streethaul.Content;

/// <summary>
/// Lets a person who was thrown onto a vehicle fall to the street. The limbs pass through the vehicle then; otherwise it would carry the
/// person along, who would get up on its roof.
/// </summary>
sealed class FallsOffVehicles : SceneComponent
{
    const float Patience = 0.5f; // seconds, in which a person can roll over the bonnet
    const float Height = 1; // metres; a person whose hips are less than this above a vehicle lies on it

    static readonly int vehicles = Layers.Mask(Layers.Vaduv, Layers.Trailer, Layers.Traffic);

    readonly List<Collider> passed = [];
    Collider[] limbs = [];
    Body hips = null!;
    float secondsOnVehicle;

    protected override void Wake()
    {
        limbs = [.. Object.GetInChildren<Collider>(includeInactive: true)];
        hips = Object.GetInChildren<Body>(includeInactive: true).First();
    }

    protected override void FixedStep()
    {
        if (!hips.IsSimulated || !IsOnVehicle(out var vehicle))
        {
            secondsOnVehicle = 0;
            return;
        }
        secondsOnVehicle += Host.Time.FixedDelta;
        if (secondsOnVehicle > Patience)
            PassThrough(vehicle);
    }

    bool IsOnVehicle(out SceneObject vehicle)
    {
        var isOn = PhysicsWorld.Of(Host).Raycast(hips.Position, -Vector3.UnitY, Height, out var below, CanCarry);
        vehicle = isOn ? below.Collider.Body?.Object ?? below.Collider.Object : Object;
        return isOn;
    }

    bool CanCarry(Collider part) => (1 << part.Object.Layer & vehicles) != 0 && !passed.Contains(part);

    void PassThrough(SceneObject vehicle)
    {
        foreach (var part in vehicle.GetInChildren<Collider>())
        {
            passed.Add(part);
            foreach (var limb in limbs)
                limb.Ignore(part);
        }
    }

    /// <summary>Lets the next person with this ragdoll touch all vehicles again.</summary>
    protected override void TurnedOff()
    {
        foreach (var part in passed)
            foreach (var limb in limbs)
                limb.Ignore(part, ignore: false);
        passed.Clear();
        secondsOnVehicle = 0;
    }
}
