namespace Streethaul.Sim.Samples;

// The steps of an explosion: CarExplodeRequestedTag asks for it, the next fixed step starts it, and the following frame shows it.

/// <summary>The explosion of a car, which starts when the car's health runs out. A car without this component is just removed.</summary>
public struct CarStartExplodeComponent
{
    /// <summary>1 after the explosion has started.</summary>
    public int ExplodeIsEnabled;

    /// <summary>1 after the explosion's effects were created.</summary>
    public int VfxIsCreated;

    /// <summary>When the explosion started, in seconds on the world's clock.</summary>
    public float EnableTimeStamp;

    /// <summary>
    /// Set when the explosion starts. <see cref="TrafficPoolSystem"/> then removes the car after a while. If this is set without an
    /// explosion, it removes the car at once.
    /// </summary>
    public bool IsPooled;

    internal void Start(float now)
    {
        IsPooled = true;
        ExplodeIsEnabled = 1;
        EnableTimeStamp = now;
    }
}

/// <summary>Added to a car that has to explode. It isn't removed again.</summary>
public struct CarExplodeRequestedTag;

/// <summary>Added to a car when its explosion is shown.</summary>
public struct CarExplodeVfxProcessedTag;

/// <summary>Asks for the camera to shake if it is near this position. It is on an entity of its own.</summary>
public struct CameraShakeEventData
{
    public Vector3 Position;
}
