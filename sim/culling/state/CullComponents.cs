namespace Streethaul.Sim.Culling;

public enum CullState : sbyte
{
    /// <summary>The entity is outside the simulated area.</summary>
    Culled = -1,
    Uninitialized = 0,
    InViewOfCamera = 1,

    /// <summary>The entity isn't visible yet, but near enough to be prepared for that.</summary>
    PreInitInCamera = 2,

    /// <summary>The entity is in range, but not visible.</summary>
    CloseToCamera = 3,
}

/// <summary>The entity's cull state. While this is disabled, the culling systems don't change it.</summary>
public struct CullStateComponent
{
    public CullState State;
}

// After the first change of state, exactly one of these is enabled: the one for the current state.
public struct CulledEventTag;
public struct InPermittedRangeTag;
public struct InViewOfCameraTag;
public struct PreInitInCameraTag;

/// <summary>Marks the entity from which distances are measured.</summary>
public struct CullPointTag;
