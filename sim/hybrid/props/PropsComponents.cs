namespace Streethaul.Sim.Hybrid;

// A prop's way: intact, hit (process damage), damaged, and once nobody sees it back to where it stood (reset). Lights and
// hydrants then mend what else they have (custom reset).

/// <summary>Where the prop was put, in the world: a prop has no parent.</summary>
public struct PropsComponent
{
    public Vector3 InitialPosition;
    public Vector3 InitialForward;
}

/// <summary>Enabled by <see cref="PropsDamageSystem"/> on a prop that was pushed away, until its kind has dealt with it.</summary>
public struct PropsProcessDamageTag;

/// <summary>Enabled by <see cref="PropsCullSystem"/> on a damaged prop that nobody sees, until it stands again.</summary>
public struct PropsResetTag;

/// <summary>On props that have more to mend than their place; enabled while that is due.</summary>
public struct PropsCustomResetTag;

[BakingOnly]
public struct PropsBakingData
{
    public Vector3 InitialPosition;
    public Vector3 InitialForward;
    public bool HasCustomPropReset;
}

/// <summary>Names the node that a scene object stands for.</summary>
public sealed class MirrorPhysicsObject : SceneComponent
{
    public int SourceNodeHash { get; set; }
}
