using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Takes the crowns off trees: gives the mesh of an object beside the street without the leaves above one of its trunks. The trunk stays,
/// so that a player sees what stops the truck.
/// </summary>
sealed class TreeCrowns
{
    /// <summary>Height in metres above which leaves begin to block a view, and the farthest that they reach from their trunk.</summary>
    const float LowestLeaves = 1.2f, Reach = 3.5f;

    /// <summary>A triangle that is narrower, in metres, belongs to a trunk or a post, and what is narrower as a whole is a sign.</summary>
    const float LeafWidth = 0.35f, CrownWidth = 1.8f;

    readonly Dictionary<(Mesh, Vector3), (Mesh Bare, Vector3[] Leaves)> found = [];

    /// <param name="trunk">The middle of the trunk's collider, in the mesh's own coordinates.</param>
    /// <returns>The mesh without that crown, and the corners of the crown. There are none if no tree stands there.</returns>
    public (Mesh Bare, Vector3[] Leaves) TakeOff(Mesh trees, Vector3 trunk) =>
        found.TryGetValue((trees, trunk), out var known) ? known : found[(trees, trunk)] = Split(trees, trunk);

    static (Mesh, Vector3[]) Split(Mesh trees, Vector3 trunk)
    {
        var rest = new List<int>();
        var leaves = new List<Vector3>();
        for (var i = 0; i + 2 < trees.Triangles.Length; i += 3)
        {
            var corners = trees.Triangles.AsSpan(i, 3);
            Vector3 a = trees.Positions[corners[0]], b = trees.Positions[corners[1]], c = trees.Positions[corners[2]];
            if (IsLeaf(a, b, c) && ((a + b + c) / 3 - trunk).OnGround().Length() < Reach)
                leaves.AddRange([a, b, c]);
            else
                rest.AddRange(corners);
        }
        var crown = Bounds.Around(leaves.ToArray()).Size;
        if (MathF.Min(crown.X, crown.Z) < CrownWidth)
            return (trees, []);
        var bare = new Mesh
        {
            Name = trees.Name,
            Positions = trees.Positions,
            Normals = trees.Normals,
            Colors = trees.Colors,
            Triangles = [.. rest],
            Bounds = trees.Bounds,
        };
        return (bare, [.. leaves]);
    }

    static bool IsLeaf(Vector3 a, Vector3 b, Vector3 c)
    {
        var low = Vector3.Min(a, Vector3.Min(b, c));
        var high = Vector3.Max(a, Vector3.Max(b, c));
        return high.Y > LowestLeaves && (high - low).OnGround().Length() > LeafWidth;
    }

    public void Destroy()
    {
        foreach (var ((trees, _), (bare, _)) in found)
            if (bare != trees)
                bare.Destroy();
        found.Clear();
    }
}
