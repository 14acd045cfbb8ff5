namespace Streethaul.Splines;

public enum SplineObjectType
{
    /// <summary>Its meshes are bent along the spline.</summary>
    DEFORMATION,

    /// <summary>It is placed and turned on the spline, its meshes stay as they are.</summary>
    FOLLOWER,
    NONE,
    NOT_SET,
}

/// <summary>Where an object's bent meshes come from.</summary>
public enum MeshMode
{
    SAVE_IN_BUILD,
    SAVE_IN_SCENE,
    GENERATE,

    /// <summary>The object keeps the meshes it carries.</summary>
    DO_NOTHING,
    CREATED_AT_RUNTIME,
}

/// <summary>What becomes of the normals of a bent mesh.</summary>
public enum NormalType
{
    /// <summary>They are bent with the mesh.</summary>
    SPLINE_SPACE,

    /// <summary>They point away from the spline.</summary>
    CYLINDER_BASED,

    /// <summary>They are worked out anew from the triangles.</summary>
    VANTREL_CALCULATED,

    /// <summary>The same, and smooth across seams of the texture.</summary>
    VANTREL_CALCULATED_SEAMLESS,
    DO_NOT_CALCULATE,
}
