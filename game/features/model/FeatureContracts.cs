using System.Numerics;

namespace Streethaul.Features;

/// <summary>A feature that is shown or hidden by its distance from the player.</summary>
public interface IProximityActor
{
    /// <summary>Takes the shift of the floating origin; features keep their positions.</summary>
    void OffsetPosition(Vector3 offset);

    /// <summary>The squared distance to the feature in square metres.</summary>
    float ProximityCheck(Vector3 referencePosition);

    void CalculateBounds();
    bool IsInProximity { get; set; }
}

public interface ILODActor
{
    int CurrentLodLevel { get; set; }
}

/// <summary>A feature with a mesh that lies flat on the ground, as the minimap shows it.</summary>
public interface IFlatMeshInfo
{
    PolygonMeshInfo? PolygonMeshInfoFlat { get; }
}

public interface VisualizedObject
{
    bool IsVisualized { get; set; }
    Bounds MeshBounds { get; set; }
}

/// <summary>A feature whose generated mesh is shown by a scene object out of the visualization's pools.</summary>
public interface MeshedObject : VisualizedObject
{
    ProceduralMeshObject? MeshObject { get; set; }
}
