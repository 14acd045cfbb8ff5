/*
 * Maps features to the grid cells that their outlines touch, and cells back to features, in flat
 * arrays built once by the constructor. Each segment is sampled at points, and each point marks
 * one cell. The pairs are then regrouped by cell, with the features of a cell in ascending order.
 * Neighbors walks a feature's cells with CellCount and InCell, and drops repeats with
 * ShareEarlierCell.
 */
using System.Numerics;

namespace Streethaul.Tiles;

/// <summary>
/// A grid over a tile that knows through which cells the outline of each feature passes. Features in a common cell are neighbours.
/// </summary>
sealed class NeighborGrid
{
    const int MostSamplesPerSegment = 10;
    const float SampleSpacing = 0.1f;

    readonly int cellsPerSide;
    readonly float cellSide, west, south;
    /// <summary>
    /// Feature f owns cellOfPair from featureStart[f] up to featureStart[f + 1]; cell c owns
    /// featuresOfCells from cellStart[c] up to cellStart[c + 1].
    /// </summary>
    readonly int[] cellOfPair, featureStart, featuresOfCells, cellStart;

    public NeighborGrid(Feature[] features, int cellsPerSide, Vector3 tileCenter)
    {
        // The size and the south-western corner must be set before FindCells, whose result
        // CollectFeaturesOfCells reads in turn.
        this.cellsPerSide = cellsPerSide;
        cellSide = 2 * MappingConstants.HalfTileSize / cellsPerSide;
        west = tileCenter.X - MappingConstants.HalfTileSize;
        south = tileCenter.Z - MappingConstants.HalfTileSize;
        (cellOfPair, featureStart) = FindCells(features);
        (featuresOfCells, cellStart) = CollectFeaturesOfCells();
    }

    // ---- features to cells ----

    (int[] Cells, int[] Start) FindCells(Feature[] features)
    {
        var cells = new List<int>(features.Length * 2);
        var start = new int[features.Length + 1];
        var lastFeatureInCell = new int[cellsPerSide * cellsPerSide];
        for (var i = 0; i < features.Length; i++)
        {
            // Numbers begin at 1 because 0 in the fresh array means that no feature has touched
            // the cell.
            AddCells(features[i], i + 1, lastFeatureInCell, cells);
            start[i + 1] = cells.Count;
        }
        return ([.. cells], start);
    }

    void AddCells(Feature feature, int featureNumber, int[] lastFeatureInCell, List<int> cells)
    {
        var points = feature.featureWorldPoints;
        if (points.Length == 0)
            throw new ArgumentException($"A {feature.GetType().Name} without points can't be placed.");
        // Added apart from the loop, so that a feature with a single point gets a cell too.
        AddCell(points[0].X, points[0].Z, featureNumber, lastFeatureInCell, cells);
        for (var j = 1; j < points.Length; j++)
        {
            var from = points[j - 1];
            var to = points[j];
            var (dx, dz) = (to.X - from.X, to.Z - from.Z);
            var wanted = MathF.Ceiling(MathF.Sqrt(dx * dx + dz * dz) / (cellSide * SampleSpacing));
            // At least 1, because t divides by it and two equal points give 0. The upper limit
            // bounds the work: a segment three cells long wants 30 samples but gets 10, so they
            // lie 0.3 cells apart.
            var samples = float.IsFinite(wanted) ? Math.Clamp((int)wanted, 1, MostSamplesPerSegment) : 1;
            for (var k = 0; k <= samples; k++)
            {
                var t = (float)k / samples;
                AddCell(from.X + dx * t, from.Z + dz * t, featureNumber, lastFeatureInCell, cells);
            }
        }
        if (feature is Line line)
            AddEndBuffers(line, featureNumber, lastFeatureInCell, cells);
        else if (feature is PolygonalSpawnPositionFeature thing)
            foreach (var corner in thing.Footprint)
                AddCell(corner.X, corner.Z, featureNumber, lastFeatureInCell, cells);
    }

    /// <summary>
    /// Adds the cells of the line's extended ends. A street that ends just before another one is joined to it, and a border between two
    /// cells may lie in that gap.
    /// </summary>
    void AddEndBuffers(Line line, int featureNumber, int[] lastFeatureInCell, List<int> cells)
    {
        var start = line.bufferedStartEdge.start;
        var end = line.bufferedEndEdge.end;
        AddCell(start.X, start.Z, featureNumber, lastFeatureInCell, cells);
        AddCell(end.X, end.Z, featureNumber, lastFeatureInCell, cells);
    }

    void AddCell(float x, float z, int featureNumber, int[] lastFeatureInCell, List<int> cells)
    {
        // Cells are numbered column by column from the south-west: with 4 cells per side, column 2
        // and row 1 give 9.
        var cell = CellIndex(z - south) + CellIndex(x - west) * cellsPerSide;
        if (lastFeatureInCell[cell] == featureNumber)
            return;
        lastFeatureInCell[cell] = featureNumber;
        cells.Add(cell);
    }

    /// <summary>
    /// A position outside the tile counts as the nearest border cell, so the index stays within the
    /// arrays.
    /// </summary>
    int CellIndex(float metres) => float.IsFinite(metres) ? (int)Math.Clamp(MathF.Floor(metres / cellSide), 0, cellsPerSide - 1) : 0;

    // ---- cells to features ----

    (int[] Features, int[] Start) CollectFeaturesOfCells()
    {
        var start = new int[cellsPerSide * cellsPerSide + 1];
        foreach (var cell in cellOfPair)
            start[cell + 1]++;
        // Turns counts into starts: cells with 2, 0 and 1 features give 0, 2, 2, 3.
        for (var i = 1; i < start.Length; i++)
            start[i] += start[i - 1];
        var features = new int[cellOfPair.Length];
        // A copy, because the loop advances it while start must stay as it is. Visiting features
        // by rising index keeps each cell's list sorted, which InCell needs.
        var next = start.AsSpan().ToArray();
        for (var feature = 0; feature < featureStart.Length - 1; feature++)
            for (var i = featureStart[feature]; i < featureStart[feature + 1]; i++)
                features[next[cellOfPair[i]]++] = feature;
        return (features, start);
    }

    // ---- neighbours ----

    public int CellCount(int feature) => featureStart[feature + 1] - featureStart[feature];

    /// <summary>Those features from <paramref name="range"/> that pass through the feature's nth cell, in ascending order.</summary>
    public ReadOnlySpan<int> InCell(int feature, int nthCell, SlotRange range)
    {
        var cell = cellOfPair[featureStart[feature] + nthCell];
        ReadOnlySpan<int> all = featuresOfCells.AsSpan(cellStart[cell]..cellStart[cell + 1]);
        return all[FirstIndexAtLeast(all, range.Start)..FirstIndexAtLeast(all, range.End)];
    }

    static int FirstIndexAtLeast(ReadOnlySpan<int> ascending, int value)
    {
        // A missing value gives the complement of the place where it would stand: in 2, 5, 9 a
        // search for 3 gives index 1. AddCell keeps duplicates out of a cell, so a hit is the
        // first one.
        var index = ascending.BinarySearch(value);
        return index >= 0 ? index : ~index;
    }

    /// <summary>
    /// True if the other feature was already met in a previous cell: if both pass through cells 4
    /// and 7, it is reported at 4 and skipped at 7.
    /// </summary>
    public bool ShareEarlierCell(int feature, int nthCell, int other) =>
        nthCell > 0
        && cellOfPair.AsSpan(featureStart[feature], nthCell).ContainsAny(cellOfPair.AsSpan(featureStart[other]..featureStart[other + 1]));
}
