using System.Collections;
using System.Numerics;

namespace Streethaul.Visual;

// These classes do nothing. They were meant to show streets, junctions and roofs for TileVisualizationManager, which shows whole tiles
// without them. They are kept, because all public names are.

public sealed class JunctionVisualization;
public sealed class RoadConstructorVisualization;
public sealed class RoadVisualization;
public sealed class RoofVisualization;

public sealed class CrossRoadsVisualization : IVisualizationFactory<SceneObject>
{
    public int ObjectsPerFrame => 2;

    public IEnumerator Create(
        Tile tile,
        string tileID,
        Transform parent,
        VisualizationConfiguration configuration,
        List<SceneObject> referenceList)
    {
        yield return null;
    }

    public void Release(List<SceneObject> releasedObjectList, bool destroyImmediate) { }
}

/// <summary>Values for experiments with roofs. Nothing reads them yet.</summary>
public sealed class DebugRoofVisualization : SceneComponent
{
    public static float debugBuildingheight = 10;
    public static readonly List<Vector3> debugPolygonPoints = [], debugRidgePoints = [];

    public float heightToRoofRate = 1.08f, roofRidgeBuffer = 1.2f, ridgePointMinDistance = 1;
    public float outerEaveLengthPercentage = 0.2f, innerEaveLengthPercentage = 0.1f;
    public bool debugPolygon;
    public int debugPolygonIndex, drawIndex;
    public float drawT;
}
