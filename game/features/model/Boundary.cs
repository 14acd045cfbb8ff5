/*
 * Holds a border's points, the edges between them and two integers from the map, and presents
 * itself as a line.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>The border of a district or another administrative area.</summary>
public sealed class Boundary : Feature
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<Boundary>();

    public readonly Edge[] edges;
    public readonly int admin_level, maritime;

    public Boundary(Vector3[] boundaryWorldPoints, int admin_level, int maritime) : base(boundaryWorldPoints)
    {
        this.admin_level = admin_level;
        this.maritime = maritime;
        // Computed once from the given points; assigning featureWorldPoints later doesn't update
        // the edges.
        edges = Rings.Edges(boundaryWorldPoints);
    }

    public override FeatureType GetFeatureType => FeatureType.Line;
    public override Edge[] GetFeatureEdges() => edges;
}
