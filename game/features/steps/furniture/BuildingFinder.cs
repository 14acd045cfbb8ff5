using System.Numerics;

namespace Streethaul.Features;

/// <summary>Finds the building that contains a point.</summary>
sealed class BuildingFinder
{
    readonly NeighborSnapshot snapshot;
    readonly SlotRange buildings;

    // PERF: a point has hundreds of buildings in its neighbourhood. Most of them are excluded by their boxes, without a test of their
    // outline.
    readonly FootprintBox[] boxes;

    public BuildingFinder(NeighborSnapshot snapshot, FeatureSlot buildingSlot)
    {
        this.snapshot = snapshot;
        buildings = snapshot.RangeOf(buildingSlot);
        boxes = new FootprintBox[buildings.Count];
        for (var i = 0; i < boxes.Length; i++)
            boxes[i] = FootprintBox.Of(snapshot[buildings.Start + i]);
    }

    /// <param name="snapshotIndex">The index of the point's feature in the snapshot.</param>
    public Polygon? Find(Vector3 point, int snapshotIndex)
    {
        foreach (var neighbor in snapshot.NeighborsOf(snapshotIndex, buildings))
        {
            if (!boxes[neighbor - buildings.Start].Contains(point))
                continue;
            if (PolygonExtensions.PointsContainPoint(snapshot[neighbor].featureWorldPoints, point))
                return (Polygon)snapshot[neighbor];
        }
        return null;
    }
}
