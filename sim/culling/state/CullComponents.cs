namespace Streethaul.Sim.Culling;

public enum CullState : sbyte
{
    /// <summary>Outside the simulated area.</summary>
    Culled = -1,
    Uninitialized = 0,
    InViewOfCamera = 1,
    PreInitInCamera = 2,

    /// <summary>In range, but not visible.</summary>
    CloseToCamera = 3,
}

/// <summary>How far the entity is from what the player sees. Disabled, the entity keeps the state it has.</summary>
public struct CullStateComponent
{
    public CullState State;
}

// After the first change of state exactly one of these is enabled, the one of the state.
public struct CulledEventTag;
public struct InPermittedRangeTag;
public struct InViewOfCameraTag;
public struct PreInitInCameraTag;

/// <summary>On the entity from which distances are measured.</summary>
public struct CullPointTag;
