using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// A roadside object that a truck can knock over. It has a physics body only while it is armed; when it is disarmed, it stands
/// upright in its original place again.
/// </summary>
public sealed class BreakableProp : SceneComponent, IBreakable
{
    const float Standstill = 0.01f; // metres a second

    BreakablePropSettings.Profile? profile;
    Body? body;
    FallsOffTruck? fall;
    bool broken;
    (Vector3 Position, Quaternion Rotation) uprightPose;

    public SpawnPositionFeature? Feature { get; private set; }
    public bool IsArmed => body is not null;
    public bool IsBroken => broken;

    BreakablePropSettings.Profile? Profile
    {
        get
        {
            if (profile is null && Feature is { } feature)
                BreakablePropSettings.Active?.TryGetProfile(feature.spawnClass, out profile);
            return profile;
        }
    }

    float Height => Object.GetInChildren<BoxCollider>().Select(box => box.Center.Y + box.Size.Y / 2).DefaultIfEmpty().Max();

    /// <summary>Must be called after the object was placed: its present position becomes the one to which it returns.</summary>
    public void Bind(SpawnPositionFeature feature)
    {
        Feature = feature;
        profile = null;
        uprightPose = (Transform.LocalPosition, Transform.LocalRotation);
    }

    public void ResetForPool()
    {
        Disarm();
        Feature = null;
        profile = null;
    }

    public void Arm()
    {
        if (IsArmed || broken || Profile is not { } ownProfile)
            return;
        body = Object.Add<Body>(b =>
        {
            b.Mass = ownProfile.mass;
            b.SleepsAtFirst = true;
            b.CenterOfMass = new Vector3(0, Height / 2, 0);
        });
        fall = Object.Add<FallsOffTruck>(f => f.Prop = body);
    }

    /// <summary>
    /// Puts the prop upright, even if it was only pushed over and hasn't broken. Without a body, a fallen prop would be an immovable
    /// obstacle in the street.
    /// </summary>
    public void Disarm()
    {
        if (body is null)
            return;
        fall?.DestroyNow();
        fall = null;
        body.DestroyNow();
        body = null;
        broken = false;
        (Transform.LocalPosition, Transform.LocalRotation) = uprightPose;
        foreach (var collider in Object.GetInChildren<Collider>())
            collider.Changed();
    }

    protected override void CollisionBegan(Contact contact)
    {
        if (broken || body is null || Profile is not { } ownProfile || BreakablePropSettings.Active is not { } settings)
            return;
        if (contact.Other.Body is not { } car || (Layers.Mask(contact.Other.Object.Layer) & settings.carLayers) == 0)
            return;
        if (contact.RelativeVelocity.Length() < ownProfile.minBreakSpeed)
            return;
        broken = true;
        KickAway(ownProfile, settings, car, contact);
    }

    void KickAway(BreakablePropSettings.Profile ownProfile, BreakablePropSettings settings, Body car, Contact contact)
    {
        var speed = car.Velocity.Length();
        if (speed <= Standstill)
            return;
        var direction = car.Velocity / speed;
        var headOn = MathF.Abs(Vector3.Dot(direction, contact.Normal));
        var impulse = MathF.Min(headOn * ownProfile.breakImpulse, speed * headOn * car.Mass * settings.maxSnapSpeedFraction);
        car.AddImpulse(-direction * impulse, contact.Point);
        body!.Velocity += direction * (speed * headOn * ownProfile.kick);
    }
}
