using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Traffic;

// How a car's entity and its hull in the scene take turns: in view the hull drives, farther away the entity does.

/// <summary>What passes between the two. Written by the systems that hand a car over.</summary>
public struct SceneAdapterComponent
{
    /// <summary>The pose last given to the hull while the entity drives.</summary>
    public Vector3 Position;
    public Quaternion Rotation;

    /// <summary>False has the hull jump to the entity, once.</summary>
    public bool Synced;

    /// <summary>Whether the hull glides after the entity.</summary>
    public bool Interpolate;

    /// <summary>Where the entity was when its speed was last measured.</summary>
    public Vector3 PreviousPosition;

    /// <summary>How many positions in a row have come from the hull, up to 2. Fewer tell nothing of its speed.</summary>
    public int HullPositions;

    /// <summary>Brings the hull's pose a share of the way nearer to the entity's, or all the way where it doesn't glide.</summary>
    /// <param name="ahead">How far the entity will have gone when the hull is seen.</param>
    public void Follow(in LocalTransform entity, Vector3 ahead, float share)
    {
        bool glides = Synced && Interpolate;
        Synced = true;
        Position = glides ? Vector3.Lerp(Position, entity.Position + ahead, share) : entity.Position;
        Rotation = glides ? Quaternion.Slerp(Rotation, entity.Rotation, share) : entity.Rotation;
    }
}

/// <summary>The cull state that was last handed on to the hull.</summary>
public struct SceneAdapterCullStateComponent
{
    public CullState State;
}

/// <summary>The input that the hull was last given.</summary>
public struct SceneAdapterInputComponent
{
    public float LastThrottle;
    public float LastSteering;
    public bool LastHandbrake;
}

/// <summary>Enabled when the cull state has changed and the hull has to follow.</summary>
public struct UpdateCullStateTag;

/// <summary>Enabled when the input has changed and the hull has to get it.</summary>
public struct UpdateInputTag;

/// <summary>Enabled while the entity moves the car, and not its hull.</summary>
public struct TrafficSceneMovementDisabled;
