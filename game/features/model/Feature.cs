using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Base of everything that a tile holds: streets, buildings, water, places where something stands. A feature is complete
/// after its constructor, which runs on a worker task; later only processing steps refile it and the visualization sets its flags.
/// </summary>
public abstract class Feature
{
    public const int NoLodLevel = -1;

    /// <summary>Null for a single place.</summary>
    Vector3[]? worldPoints = [];

    public Vector3 featureCenter;

    /// <summary>The centre of the owning tile in scene space, when the constructor was given it.</summary>
    public Vector3 tileCenter;

    /// <summary>Latitude and longitude of the points as they stood on the map.</summary>
    public Vector2d[]? featurePoints2d;

    /// <summary>A vertex near the middle of <see cref="featurePoints2d"/>.</summary>
    public Vector2d featureCenter2d;

    /// <summary>The points relative to the tile's centre.</summary>
    public Vector3[] tileSpacePoints = [];
    public long id;

    protected Feature() { }

    /// <summary>Keeps the array itself.</summary>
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
    /// In scene space. PERF: made anew for a single place: a dense tile has over ten thousand, and few ask after its last step.
    /// </summary>
    public Vector3[] featureWorldPoints
    {
        get => worldPoints ?? [featureCenter];
        set => worldPoints = value;
    }

    public abstract FeatureType GetFeatureType { get; }

    /// <summary>None for a feature that is a single place.</summary>
    public abstract Edge[]? GetFeatureEdges();

    /// <summary>A scene object shows the feature; set by the visualizers.</summary>
    public virtual bool IsVisualized { get; set; }

    /// <summary>The visualizers pass the feature over.</summary>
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
