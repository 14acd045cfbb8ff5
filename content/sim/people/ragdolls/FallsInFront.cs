namespace Streethaul.Content;

/// <summary>
/// The city notices a hit a few frames late. By then the front of a fast vehicle has passed whoever it hit, and
/// limbs that appeared inside it would be caught there. So he falls from where the front is now.
/// </summary>
sealed class FallsInFront : SceneComponent
{
    const float Latency = 0.15f; // seconds; whoever is deeper inside was not hit by the front
    const float Chest = 1.1f, Reach = 0.3f; // metres

    readonly List<Collider> vehicles = [];
    bool begins;

    protected override void TurnedOn() => begins = true;

    /// <summary>The first one of a fall, before anything has touched a limb.</summary>
    protected override void FixedStep()
    {
        if (!begins)
            return;
        begins = false;
        PhysicsWorld.Of(Host).FindInBall(
            Transform.Position + new Vector3(0, Chest, 0),
            Reach,
            vehicles,
            Layers.Mask(Layers.Vaduv, Layers.Traffic));
        var way = Vector3.Zero;
        foreach (var collider in vehicles)
            if (collider is BoxCollider box && WayToFront(box) is var found && found.LengthSquared() > way.LengthSquared())
                way = found;
        Transform.Position += way;
    }

    Vector3 WayToFront(BoxCollider box)
    {
        if (box.Body is not { } vehicle)
            return Vector3.Zero;
        var forward = box.Transform.Forward;
        float front = box.Center.Z + box.Size.Z / 2 + Reach;
        float way = front - Vector3.Dot(Transform.Position - box.Transform.Position, forward);
        return way > 0 && way < Vector3.Dot(vehicle.Velocity, forward) * Latency + Reach ? forward * way : Vector3.Zero;
    }
}
