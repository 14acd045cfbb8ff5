namespace Streethaul.Sim.Samples;

// How a car goes after its last hit: CarExplodeRequestedTag asks for the explosion,
// the next fixed step starts it, and the frame after that shows it.

/// <summary>On every car that explodes when its health runs out. Without it such a car just disappears.</summary>
public struct CarStartExplodeComponent
{
    /// <summary>1 once the explosion has started.</summary>
    public int ExplodeIsEnabled;

    /// <summary>1 once it can be seen.</summary>
    public int VfxIsCreated;

    /// <summary>Seconds on the world's clock at which it started.</summary>
    public float EnableTimeStamp;

    /// <summary>The wreck goes when its time is up.</summary>
    public bool IsPooled;

    internal void Start(float now)
    {
        IsPooled = true;
        ExplodeIsEnabled = 1;
        EnableTimeStamp = now;
    }
}

/// <summary>Added to a car that is to explode. It stays.</summary>
public struct CarExplodeRequestedTag;

/// <summary>Added to a car whose explosion is shown.</summary>
public struct CarExplodeVfxProcessedTag;

/// <summary>On an entity of its own: near this place the camera shakes.</summary>
public struct CameraShakeEventData
{
    public Vector3 Position;
}
