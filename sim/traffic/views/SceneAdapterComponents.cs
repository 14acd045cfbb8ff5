using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Traffic;

// In view, a car's hull drives and its entity follows. Farther away, the entity drives and the hull follows.

/// <summary>The data by which the hull or the entity follows the other. Written by the systems that synchronise them.</summary>
public struct SceneAdapterComponent
{
    /// <summary>The pose that the hull was last given while the entity drives.</summary>
    public Vector3 Position;
    public Quaternion Rotation;

    /// <summary>If false, the hull jumps to the entity the next time, instead of moving there smoothly.</summary>
    public bool Synced;

    /// <summary>Whether the hull follows the entity smoothly.</summary>
    public bool Interpolate;

    /// <summary>Where the entity was when its speed was last measured.</summary>
    public Vector3 PreviousPosition;

    /// <summary>How many positions in a row have come from the hull, up to 2. Its speed can't be measured from fewer.</summary>
    public int HullPositions;

    /// <summary>Moves the hull's pose a share of the distance towards the entity's, or all of it if it doesn't follow smoothly.</summary>
    /// <param name="ahead">Offset by which the entity will have moved when the hull is drawn.</param>
    public void Follow(in LocalTransform entity, Vector3 ahead, float share)
    {
        var isSmooth = Synced && Interpolate;
        Synced = true;
        Position = isSmooth ? Vector3.Lerp(Position, entity.Position + ahead, share) : entity.Position;
        Rotation = isSmooth ? Quaternion.Slerp(Rotation, entity.Rotation, share) : entity.Rotation;
    }
}

/// <summary>The cull state that was last passed on to the hull.</summary>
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

/// <summary>Enabled when the cull state has changed and has to be passed on to the hull.</summary>
public struct UpdateCullStateTag;

/// <summary>Enabled when the input has changed and has to be passed on to the hull.</summary>
public struct UpdateInputTag;

/// <summary>Enabled while the entity moves the car instead of its hull.</summary>
public struct TrafficSceneMovementDisabled;
