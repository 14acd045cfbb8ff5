using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Base of everything that a tile contains: streets, buildings, water, positions of objects. The constructor and the processing steps
/// compute its data on a worker task. After that, only the main thread changes a feature.
/// </summary>
public abstract class Feature
{
    public const int NoLodLevel = -1;

    /// <summary>Null for a feature that is a single point.</summary>
    Vector3[]? worldPoints = [];

    public Vector3 featureCenter;

    /// <summary>The centre of the tile in scene space; zero for a single point, and for a feature that is created without it.</summary>
    public Vector3 tileCenter;

    /// <summary>Latitude and longitude of the points, as they are on the map.</summary>
    public Vector2d[]? featurePoints2d;

    /// <summary>The point in the middle of the list <see cref="featurePoints2d"/>.</summary>
    public Vector2d featureCenter2d;

    /// <summary>The points relative to the tile's centre.</summary>
    public Vector3[] tileSpacePoints = [];
    public long id;

    protected Feature() { }

    /// <summary>Uses the array itself, not a copy.</summary>
    protected Feature(Vector3[] worldPoints)
    {
        featureWorldPoints = worldPoints;
        CalculateCenter();
    }

    protected Feature(Vector3 point)
    {
        worldPoints = null;
        featureCenter = point;
    }

    protected Feature(Vector3 point, long id) : this(point) => this.id = id;

    protected Feature(Vector3 point, Vector3 tileCenter) : this(point) => tileSpacePoints = [point - tileCenter];

    protected Feature(IReadOnlyList<Vector3> points, Vector2d[]? coordinates, Vector3 tileCenter)
    {
        this.tileCenter = tileCenter;
        featurePoints2d = coordinates;
        if (coordinates is { Length: > 0 })
            featureCenter2d = coordinates[coordinates.Length / 2];
        featureWorldPoints = new Vector3[points.Count];
        tileSpacePoints = new Vector3[points.Count];
        for (var i = 0; i < points.Count; i++)
        {
            featureWorldPoints[i] = points[i];
            tileSpacePoints[i] = points[i] - tileCenter;
        }
        CalculateCenter();
    }

    /// <summary>
    /// The points in scene space. PERF: for a feature that is a single point, each call creates a new array. A dense tile has over ten
    /// thousand of them, and few are read after the last processing step.
    /// </summary>
    public Vector3[] featureWorldPoints
    {
        get => worldPoints ?? [featureCenter];
        set => worldPoints = value;
    }

    public abstract FeatureType GetFeatureType { get; }

    /// <summary>Null for a feature without edges, such as a single point.</summary>
    public abstract Edge[]? GetFeatureEdges();

    /// <summary>True while a scene object shows the feature. The visualization sets it.</summary>
    public virtual bool IsVisualized { get; set; }

    /// <summary>True if the visualization must not show the feature.</summary>
    public bool IsSkipped { get; set; }

    public virtual int CurrentLodLevel { get; set; } = NoLodLevel;

    public void CalculateCenter()
    {
        var sum = Vector3.Zero;
        foreach (var point in featureWorldPoints)
            sum += point;
        featureCenter = featureWorldPoints.Length > 0 ? sum / featureWorldPoints.Length : Vector3.Zero;
    }
}
