/*
 * Draws the outline in each frame and, if wanted, the buildings that fit into it and the chosen
 * footprint. Fit gets the models from GetFittingBand, hands them to PremadeBuildingFitting with
 * the outline's world edges, and keeps the outcome in one list and in LastCoverage and
 * LastReplaces. Both values describe the latest call of Fit, so they stay unchanged while nothing
 * calls it.
 */
using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>A tool for changing the sizes of ready-made buildings: it fits them into an outline and draws the result.</summary>
public sealed class PremadeBuildingTestBench : SceneComponent
{
    public PremadeBuildingConfiguration? configuration;

    /// <summary>The outline on the ground, relative to the object.</summary>
    public Vector3[] polygonPoints = [new(0, 0, 0), new(40, 0, 0), new(40, 0, 18), new(22, 0, 18), new(22, 0, 40), new(0, 0, 40)];

    /// <summary>
    /// If true, the buildings of the height band at <see cref="bandIndex"/> are used, otherwise those for <see cref="testBuildingHeight"/>.
    /// </summary>
    public bool fitSelectedBand = true;
    public float testBuildingHeight = 12;
    public int bandIndex, footprintIndex;
    public Vector3 currentFootprintPreviewOffset = new(-25, 0, 0);
    public bool drawFitting = true, drawCurrentFootprint = true;
    readonly List<PremadeBuildingFitting.FittedFootprint> fitted = [];

    public float LastCoverage { get; private set; }
    public bool LastReplaces { get; private set; }

    public PremadeBuildingHeightBand? CurrentBand => Chosen(configuration?.heightBands, ref bandIndex);
    public PremadeBuildingFootprint? CurrentFootprint => Chosen(CurrentBand?.footprints, ref footprintIndex);

    /// <summary>
    /// Writes the clamped index back, so merely reading CurrentBand or CurrentFootprint can change
    /// the field: with 3 entries, 7 becomes 2 and -1 becomes 0. Without entries the index stays and
    /// the result is null.
    /// </summary>
    static T? Chosen<T>(List<T>? from, ref int index) where T : class
    {
        if (from is not { Count: > 0 })
            return null;
        index = Math.Clamp(index, 0, from.Count - 1);
        return from[index];
    }

    public Vector3 GetWorldPoint(int i) => Transform.ToWorld(polygonPoints[i].OnGround());

    public Edge[] GetWorldEdges() => polygonPoints.Length < 3 ? [] : Rings.Edges(WorldPoints);

    public float GetPolygonArea() => PremadeBuildingFitting.GetArea(WorldPoints);

    Vector3[] WorldPoints => [.. Enumerable.Range(0, polygonPoints.Length).Select(GetWorldPoint)];

    public PremadeBuildingFitting.Band? GetFittingBand(out PremadeBuildingFitting.Settings? settings)
    {
        settings = PremadeBuildingFitting.Settings.From(configuration);
        if (!fitSelectedBand)
            return settings?.GetBand(testBuildingHeight);
        // CurrentBand is read first, which also brings bandIndex into the range of the configured
        // bands before it is used here.
        return CurrentBand is null ? null : settings?.bands[bandIndex];
    }

    /// <summary>
    /// Returns the shared list, which the next call empties and refills. Copy it to keep a result.
    /// </summary>
    public List<PremadeBuildingFitting.FittedFootprint> Fit()
    {
        fitted.Clear();
        LastCoverage = 0;
        LastReplaces = false;
        if (GetFittingBand(out var settings) is not { } band)
            return fitted;
        // A band can only come from settings that aren't null, hence the exclamation mark.
        PremadeBuildingFitting.Fit(GetWorldEdges(), band.footprints, settings!.edgeBuffer, settings.edgeStep, fitted, 0);
        LastCoverage = PremadeBuildingFitting.GetCoverage(fitted, 0, GetPolygonArea());
        // The count is tested too, since an empty result could otherwise pass with a minimum
        // coverage of 0.
        LastReplaces = fitted.Count > 0 && LastCoverage >= settings.minimumCoverage;
        return fitted;
    }

    public Template? GetTemplate(SpawnClass spawnClass) =>
        configuration?.AllFootprints.FirstOrDefault(f => f.spawnClass == spawnClass)?.template;

    /// <summary>Each class has its own colour. The colours of classes with neighbouring numbers differ clearly.</summary>
    public static Color GetSpawnClassColor(SpawnClass spawnClass)
    {
        const float saturation = 0.75f;
        // Each number moves the hue on by 0.161 of the colour circle, scaled to 0 to 6. Class 0
        // gives (1, 0.25, 0.25), a red, and class 1 about (1, 0.97, 0.25), a yellow.
        var hue = (int)spawnClass * 0.161f % 1 * 6;
        return new Color(Channel(5), Channel(3), Channel(1));

        float Channel(int shift)
        {
            var place = (shift + hue) % 6;
            return 1 - saturation * Math.Clamp(MathF.Min(place, 4 - place), 0, 1);
        }
    }

    protected override void EachFrame()
    {
        if (!DebugDraw.IsOn)
            return;
        Draw(WorldPoints, Color.White);
        if (drawFitting)
            foreach (var building in Fit())
                Draw(building.corners, GetSpawnClassColor(building.footprint.spawnClass));
        if (!drawCurrentFootprint || CurrentFootprint is not { } current)
            return;
        var width = Vector3.UnitX * current.width;
        var depth = Vector3.UnitZ * current.depth;
        Draw([.. new[] { Vector3.Zero, width, width + depth, depth }.Select(p => Transform.ToWorld(currentFootprintPreviewOffset + p))],
            GetSpawnClassColor(current.spawnClass));
    }

    static void Draw(Vector3[] ring, Color color)
    {
        foreach (var edge in Rings.Edges(ring))
            DebugDraw.Line(edge.start, edge.end, color);
    }
}
