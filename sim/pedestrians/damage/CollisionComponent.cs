namespace Streethaul.Sim.Pedestrians;

/// <summary>The car that touches somebody. All zero for none.</summary>
public struct CollisionComponent
{
    /// <summary>The car's place.</summary>
    public Vector3 CollidablePosition;
    public Vector3 Position;

    /// <summary>The push on the person.</summary>
    public Vector3 Force;

    // Seconds on the world's clock.
    public float LastCollisionTimestamp;
    public float FirstCollisionTime;
    public int LastDamageDealerID;

    /// <summary>For how long they have touched, in seconds.</summary>
    public readonly float CollideTime => LastCollisionTimestamp - FirstCollisionTime;
    public readonly bool HasCollision => Position != Vector3.Zero;
}

/// <summary>Enabled while a car touches somebody.</summary>
public struct HasCollisionTag;
