namespace Streethaul.Content;

/// <summary>
/// Moves a ragdoll to the front of the vehicle that hit the person. The city notices a hit a few frames late. By then the front of a fast
/// vehicle has passed the person, and limbs that appeared inside the vehicle would be trapped there.
/// </summary>
sealed class FallsInFront : SceneComponent
{
    /// <summary>
    /// Longest time in seconds from a hit until the city notices it. A person who is farther behind the vehicle's front than it drives in
    /// this time wasn't hit by the front.
    /// </summary>
    const float Latency = 0.15f;

    const float ChestHeight = 1.1f; // metres
    const float Reach = 0.3f; // metres round the chest within which vehicles are found

    readonly List<Collider> vehicles = [];
    bool isFirstStep;

    protected override void TurnedOn() => isFirstStep = true;

    /// <summary>Runs in the first fixed step of a fall, before anything has touched a limb.</summary>
    protected override void FixedStep()
    {
        if (!isFirstStep)
            return;
        isFirstStep = false;
        PhysicsWorld.Of(Host).FindInBall(
            Transform.Position + new Vector3(0, ChestHeight, 0),
            Reach,
            vehicles,
            Layers.Mask(Layers.Vaduv, Layers.Traffic));
        var offset = Vector3.Zero;
        foreach (var collider in vehicles)
        {
            var found = collider is BoxCollider box ? OffsetToFront(box) : Vector3.Zero;
            if (found.LengthSquared() > offset.LengthSquared())
                offset = found;
        }
        Transform.Position += offset;
    }

    Vector3 OffsetToFront(BoxCollider box)
    {
        if (box.Body is not { } vehicle)
            return Vector3.Zero;
        var forward = box.Transform.Forward;
        var front = box.Center.Z + box.Size.Z / 2 + Reach;
        var distance = front - Vector3.Dot(Transform.Position - box.Transform.Position, forward);
        return distance > 0 && distance < Vector3.Dot(vehicle.Velocity, forward) * Latency + Reach ? forward * distance : Vector3.Zero;
    }
}
