namespace Streethaul.Driving;

/// <summary>
/// Lets a prop that was knocked over fall to the street if the truck or its trailer carries it along. The prop passes through them then;
/// otherwise it could lean on the cab or lie on the frame for the rest of the drive.
/// </summary>
sealed class FallsOffTruck : SceneComponent
{
    const float Patience = 1; // seconds
    const float Rolling = 2; // metres a second

    static readonly int carriers = Layers.Mask(Layers.Vaduv, Layers.Trailer);

    readonly List<Contact> touching = [];
    readonly List<(Collider Own, Collider Other)> passed = [];
    float carriedSeconds;

    public Body Prop = null!;

    protected override void FixedStep()
    {
        if (!Prop.IsSimulated)
        {
            Prop.IsSimulated = true;
            return;
        }
        var carrier = FindCarrier();
        // A prop that leans on the truck jumps a little, so it doesn't touch the truck in every step.
        carriedSeconds = MathF.Max(0, carriedSeconds + (carrier is null ? -1 : 1) * Host.Time.FixedDelta);
        if (carrier is null || carriedSeconds < Patience)
            return;
        carriedSeconds = 0;
        PassThrough(carrier);
    }

    Body? FindCarrier()
    {
        if (Prop.Velocity.Length() < Rolling)
            return null;
        PhysicsWorld.Of(Host).FindTouching(Prop, touching);
        return touching.Find(static contact => (1 << contact.Other.Object.Layer & carriers) != 0).Other?.Body;
    }

    void PassThrough(Body vehicle)
    {
        foreach (var other in vehicle.Object.GetInChildren<Collider>())
            foreach (var own in Object.GetInChildren<Collider>())
            {
                own.Ignore(other);
                passed.Add((own, other));
            }
        // For one step, the prop is taken out of the simulation. Otherwise the contacts that hold it would last as long as it lies still.
        Prop.IsSimulated = false;
    }

    /// <summary>Lets vehicles hit the prop again when it has been put up.</summary>
    protected override void Removed()
    {
        foreach (var (own, other) in passed)
            own.Ignore(other, ignore: false);
    }
}
