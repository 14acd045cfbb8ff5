namespace Streethaul.Splines;

public enum SplineObjectType
{
    /// <summary>The object's meshes are bent along the spline.</summary>
    DEFORMATION,

    /// <summary>The object is placed and rotated on the spline, but not bent.</summary>
    FOLLOWER,
    NONE,
    NOT_SET,
}

/// <summary>How an object gets its bent meshes.</summary>
public enum MeshMode
{
    SAVE_IN_BUILD,
    SAVE_IN_SCENE,
    GENERATE,

    /// <summary>The object uses the meshes that it already has.</summary>
    DO_NOTHING,
    CREATED_AT_RUNTIME,
}

/// <summary>How the normals of a bent mesh are computed.</summary>
public enum NormalType
{
    /// <summary>The normals are bent with the mesh.</summary>
    SPLINE_SPACE,

    /// <summary>The normals point away from the spline.</summary>
    CYLINDER_BASED,

    /// <summary>The normals are computed from the triangles.</summary>
    VANTREL_CALCULATED,

    /// <summary>The normals are computed from the triangles, and are smooth across seams of the texture.</summary>
    VANTREL_CALCULATED_SEAMLESS,
    DO_NOT_CALCULATE,
}
