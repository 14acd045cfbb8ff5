namespace Streethaul.Sim.Hybrid;

// A prop is intact, then hit (process damage), then damaged. Once it is out of view it is put back where it stood (reset). Traffic
// lights and hydrants then restore their lamps or water (custom reset).

/// <summary>The prop's original position and direction, in world space.</summary>
public struct PropsComponent
{
    public Vector3 InitialPosition;
    public Vector3 InitialForward;
}

/// <summary>Enabled by <see cref="PropsDamageSystem"/> on a prop that was moved, until the system for its kind has handled it.</summary>
public struct PropsProcessDamageTag;

/// <summary>Enabled by <see cref="PropsCullSystem"/> on a damaged prop that is out of view, until the prop is put back.</summary>
public struct PropsResetTag;

/// <summary>On props that have more to restore than their position; enabled while that is due.</summary>
public struct PropsCustomResetTag;

[BakingOnly]
public struct PropsBakingData
{
    public Vector3 InitialPosition;
    public Vector3 InitialForward;
    public bool HasCustomPropReset;
}
