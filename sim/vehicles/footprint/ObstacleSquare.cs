namespace Streethaul.Sim.Vehicles;

/// <summary>The rectangle that a car covers, given by its left and right sides, both from rear to front.</summary>
public struct ObstacleSquare
{
    public VectorExtensions.Square Square { get; set; }

    public ObstacleSquare(Vector3 position, Quaternion rotation, Vector3 extents)
        : this(new ObstacleLayout(position, rotation, extents, calcLimits: false)) { }

    public ObstacleSquare(in ObstacleLayout layout) => Square = new VectorExtensions.Square(
        new VectorExtensions.Line(layout.LeftBottomPoint, layout.LeftTopPoint),
        new VectorExtensions.Line(layout.RightBottomPoint, layout.RightTopPoint));
}
