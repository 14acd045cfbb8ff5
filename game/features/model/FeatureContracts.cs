using System.Numerics;

namespace Streethaul.Features;

/// <summary>A feature that is shown or hidden by its distance from the player.</summary>
public interface IProximityActor
{
    /// <summary>Called when the floating origin is moved. Features keep their positions, so their implementations do nothing.</summary>
    void OffsetPosition(Vector3 offset);

    /// <summary>The squared distance from the position to the feature, in square metres.</summary>
    float ProximityCheck(Vector3 referencePosition);

    void CalculateBounds();
    bool IsInProximity { get; set; }
}

public interface ILODActor
{
    int CurrentLodLevel { get; set; }
}

/// <summary>A feature that has a flat mesh for the minimap.</summary>
public interface IFlatMeshInfo
{
    PolygonMeshInfo? PolygonMeshInfoFlat { get; }
}

public interface VisualizedObject
{
    bool IsVisualized { get; set; }
    Bounds MeshBounds { get; set; }
}

/// <summary>A feature whose generated mesh is shown by a pooled scene object.</summary>
public interface MeshedObject : VisualizedObject
{
    ProceduralMeshObject? MeshObject { get; set; }
}
