namespace Streethaul.Sim.Pedestrians;

/// <summary>The contact of a pedestrian with a car. It is valid while <see cref="HasCollisionTag"/> is enabled.</summary>
public struct CollisionComponent
{
    /// <summary>Position of the car.</summary>
    public Vector3 CollidablePosition;

    /// <summary>
    /// The point of contact if the pedestrian has a physics body. Otherwise, it is his own position in cities with crowd avoidance, and the
    /// position of the car in others.
    /// </summary>
    public Vector3 Position;

    /// <summary>Force on the pedestrian, or the impulse if he has a physics body.</summary>
    public Vector3 Force;

    /// <summary>World time in seconds at which the car last touched him.</summary>
    public float LastCollisionTimestamp;

    /// <summary>World time in seconds at which the contact began.</summary>
    public float FirstCollisionTime;
    public int LastDamageDealerID;

    /// <summary>Duration of the contact, in seconds.</summary>
    public readonly float CollideTime => LastCollisionTimestamp - FirstCollisionTime;
    public readonly bool HasCollision => Position != Vector3.Zero;
}

/// <summary>Enabled while a car touches the pedestrian.</summary>
public struct HasCollisionTag;
