using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Distributes random points with a minimum distance (Poisson disk sampling). It starts with one point. Then new points are tried at one to
/// two radii from the existing ones, until no more fit. The points are stored in a grid whose cells are so small that each contains one
/// point at most.
/// </summary>
sealed class BlueNoise
{
    const int FirstTries = 1000, TriesPerPoint = 30, CellsToLookAt = 2, Empty = -1;
    const float sqrt2 = 1.4142135f;

    readonly float radius, minX, maxX, minZ, maxZ, cellSize;
    readonly Predicate<Vector3> isInside;
    readonly int gridWidth, gridHeight;
    readonly int[] grid;
    readonly Random random;
    readonly List<Vector3> result = [];
    readonly List<int> active = [];

    public BlueNoise(float radius, float minX, float maxX, float minZ, float maxZ, Predicate<Vector3> isInside)
    {
        this.radius = radius;
        this.minX = minX;
        this.maxX = maxX;
        this.minZ = minZ;
        this.maxZ = maxZ;
        this.isInside = isInside;
        cellSize = radius / sqrt2;
        gridWidth = (int)MathF.Ceiling((maxX - minX) / cellSize);
        gridHeight = (int)MathF.Ceiling((maxZ - minZ) / cellSize);
        grid = new int[gridWidth * gridHeight];
        Array.Fill(grid, Empty);

        // The seed depends only on the size of the area, so the same area always gets the same points, on any thread.
        random = new Random((int)(maxX - minX) * 73856093 ^ (int)(maxZ - minZ) * 19349663);
    }

    public List<Vector3> Sample()
    {
        if (!PlaceFirst())
            return result;
        while (active.Count > 0)
        {
            var chosen = random.Next(active.Count);
            if (TryPlaceNear(result[active[chosen]]))
                continue;
            active[chosen] = active[^1];
            active.RemoveAt(active.Count - 1);
        }
        return result;
    }

    bool PlaceFirst()
    {
        for (var tries = 0; tries < FirstTries; tries++)
        {
            var point = new Vector3(Between(minX, maxX), 0, Between(minZ, maxZ));
            if (!isInside(point))
                continue;
            Add(point);
            return true;
        }
        return false;
    }

    bool TryPlaceNear(Vector3 point)
    {
        for (var tries = 0; tries < TriesPerPoint; tries++)
        {
            var (sin, cos) = MathF.SinCos(Between(0, MathF.Tau));
            var candidate = point + new Vector3(cos, 0, sin) * Between(radius, 2 * radius);
            if (candidate.X < minX || candidate.X > maxX || candidate.Z < minZ || candidate.Z > maxZ)
                continue;
            if (!IsValidPoint(candidate) || !isInside(candidate))
                continue;
            Add(candidate);
            return true;
        }
        return false;
    }

    void Add(Vector3 point)
    {
        var (x, z) = CellOf(point);
        grid[z * gridWidth + x] = result.Count;
        active.Add(result.Count);
        result.Add(point);
    }

    /// <summary>A point on the upper border would lie outside the grid, so it belongs to the last cell.</summary>
    (int x, int z) CellOf(Vector3 point) =>
        (Math.Min((int)((point.X - minX) / cellSize), gridWidth - 1), Math.Min((int)((point.Z - minZ) / cellSize), gridHeight - 1));

    bool IsValidPoint(Vector3 point)
    {
        var (cellX, cellZ) = CellOf(point);
        for (var z = Math.Max(cellZ - CellsToLookAt, 0); z <= Math.Min(cellZ + CellsToLookAt, gridHeight - 1); z++)
            for (var x = Math.Max(cellX - CellsToLookAt, 0); x <= Math.Min(cellX + CellsToLookAt, gridWidth - 1); x++)
            {
                var other = grid[z * gridWidth + x];
                if (other != Empty && Vector3.Distance(result[other], point) < radius)
                    return false;
            }
        return true;
    }

    float Between(float low, float high) => low + (high - low) * random.NextSingle();
}
