using System.Numerics;

namespace Streethaul.Driving;

/// <summary>A mesh of objects beside the street without the crown of one tree, and that crown.</summary>
/// <param name="Crown">Null if no tree stands there.</param>
sealed record PartedTree(Mesh Bare, Mesh? Crown);

/// <summary>
/// Parts trees: gives the mesh of an object beside the street without the leaves above one of its trunks, and the leaves as another one.
/// </summary>
sealed class TreeCrowns
{
    /// <summary>Height in metres above which leaves begin to block a view, and the farthest that they reach from their trunk.</summary>
    const float LowestLeaves = 1.2f, Reach = 3.5f;

    /// <summary>A triangle that is narrower, in metres, belongs to a trunk or a post, and what is narrower as a whole is a sign.</summary>
    const float LeafWidth = 0.35f, CrownWidth = 1.8f;

    readonly Dictionary<(Mesh, Vector3), PartedTree> parted = [];

    /// <param name="trunk">The middle of the trunk's collider, in the mesh's own coordinates.</param>
    public PartedTree Part(Mesh trees, Vector3 trunk)
    {
        if (!parted.TryGetValue((trees, trunk), out var known))
            parted[(trees, trunk)] = known = Split(trees, trunk);
        return known;
    }

    static PartedTree Split(Mesh trees, Vector3 trunk)
    {
        List<int> rest = [], leaves = [];
        for (var i = 0; i + 2 < trees.Triangles.Length; i += 3)
        {
            var corners = trees.Triangles.AsSpan(i, 3);
            Vector3 a = trees.Positions[corners[0]], b = trees.Positions[corners[1]], c = trees.Positions[corners[2]];
            var isOfCrown = IsLeaf(a, b, c) && ((a + b + c) / 3 - trunk).OnGround().Length() < Reach;
            (isOfCrown ? leaves : rest).AddRange(corners);
        }
        var around = Bounds.Around(leaves.ConvertAll(corner => trees.Positions[corner]).ToArray());
        return MathF.Min(around.Size.X, around.Size.Z) < CrownWidth
            ? new PartedTree(trees, null)
            : new PartedTree(Some(trees, rest, trees.Bounds), Some(trees, leaves, around));
    }

    static Mesh Some(Mesh trees, List<int> triangles, Bounds bounds) => new()
    {
        Name = trees.Name,
        Positions = trees.Positions,
        Normals = trees.Normals,
        Colors = trees.Colors,
        Triangles = [.. triangles],
        Bounds = bounds,
    };

    static bool IsLeaf(Vector3 a, Vector3 b, Vector3 c)
    {
        var low = Vector3.Min(a, Vector3.Min(b, c));
        var high = Vector3.Max(a, Vector3.Max(b, c));
        return high.Y > LowestLeaves && (high - low).OnGround().Length() > LeafWidth;
    }

    public void Destroy()
    {
        foreach (var (bare, crown) in parted.Values)
            if (crown is not null)
            {
                bare.Destroy();
                crown.Destroy();
            }
        parted.Clear();
    }
}
