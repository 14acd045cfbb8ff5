using System.Numerics;

namespace Streethaul.Driving;

/// <summary>A mesh with several objects beside the street, split into one of its trees and all the rest.</summary>
/// <param name="Tree">
/// Its second texture coordinate tells how solid a corner stays while the tree is see-through: from 1 at the trunk's foot to 0 in the
/// crown.
/// </param>
/// <param name="Leaves">The corners of the crown. There are none if no tree stands there.</param>
sealed record PartedTree(Mesh Rest, Mesh Tree, Vector3[] Leaves)
{
    public Bounds Size { get; } = Bounds.Around(Leaves);
}

/// <summary>Takes single trees out of the meshes of objects beside the street.</summary>
sealed class TreeCrowns
{
    /// <summary>Leaves below this height, in metres, block no view.</summary>
    const float LowestLeaves = 1.2f;

    /// <summary>The farthest that leaves reach from their trunk, in metres.</summary>
    const float Reach = 3.5f;

    /// <summary>A triangle that is narrower than this, in metres, belongs to a trunk or a post.</summary>
    const float LeafWidth = 0.35f;

    /// <summary>What is narrower than this, in metres, is a sign instead of a crown.</summary>
    const float CrownWidth = 1.8f;

    /// <summary>The farthest that a trunk reaches from the middle of its collider, in metres.</summary>
    const float TrunkReach = 0.7f;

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
        List<int> rest = [], leaves = [], wood = [];
        for (var i = 0; i + 2 < trees.Triangles.Length; i += 3)
        {
            var corners = trees.Triangles.AsSpan(i, 3);
            Vector3 a = trees.Positions[corners[0]], b = trees.Positions[corners[1]], c = trees.Positions[corners[2]];
            var distance = ((a + b + c) / 3 - trunk).OnGround().Length();
            var isHigh = MathF.Max(a.Y, MathF.Max(b.Y, c.Y)) > LowestLeaves;
            var isWide = WidthOf(a, b, c) > LeafWidth;
            var part = isHigh && isWide && distance < Reach ? leaves
                : !isWide && distance < TrunkReach ? wood
                : rest;
            part.AddRange(corners);
        }
        var crown = leaves.ConvertAll(corner => trees.Positions[corner]).ToArray();
        var size = Bounds.Around(crown).Size;
        if (MathF.Min(size.X, size.Z) < CrownWidth)
            return new PartedTree(trees, trees, []);
        var tree = Some(trees, [.. leaves, .. wood]);
        tree.Uvs[1] = StaysSolid(trees.Positions, wood);
        return new PartedTree(Some(trees, rest), tree, crown);
    }

    static float WidthOf(Vector3 a, Vector3 b, Vector3 c) =>
        (Vector3.Max(a, Vector3.Max(b, c)) - Vector3.Min(a, Vector3.Min(b, c))).OnGround().Length();

    static Mesh Some(Mesh trees, List<int> triangles) => new()
    {
        Name = trees.Name,
        Positions = trees.Positions,
        Normals = trees.Normals,
        Colors = trees.Colors,
        Triangles = [.. triangles],
        Bounds = trees.Bounds,
    };

    /// <summary>A trunk fades out towards its top. Otherwise one would see a flat cut where the crown was.</summary>
    static Vector2[] StaysSolid(Vector3[] positions, List<int> wood)
    {
        var shares = new Vector2[positions.Length];
        var top = wood.Count == 0 ? 1 : wood.Max(corner => positions[corner].Y);
        foreach (var corner in wood)
            shares[corner] = new(Math.Clamp(1 - positions[corner].Y / top, 0, 1), 0);
        return shares;
    }

    public void Destroy()
    {
        foreach (var (rest, tree, leaves) in parted.Values)
            if (leaves.Length > 0)
            {
                rest.Destroy();
                tree.Destroy();
            }
        parted.Clear();
    }
}
