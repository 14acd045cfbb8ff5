namespace Streethaul.Sim.Vehicles;

/// <summary>The rectangle that a car covers, seen from above. Bottom is its rear, top its front.</summary>
public readonly struct ObstacleLayout
{
    public readonly Vector3 LeftBottomPoint;
    public readonly Vector3 LeftTopPoint;
    public readonly Vector3 RightBottomPoint;
    public readonly Vector3 RightTopPoint;

    /// <summary>Smallest x, largest x, smallest z, largest z; all zero if the constructor wasn't told to calculate them.</summary>
    public readonly Vector4 Limits;

    public ObstacleLayout(Vector3 position, Quaternion rotation, Vector3 extents, bool calcLimits)
        : this(position, rotation, extents, 0, calcLimits) { }

    /// <param name="offset">Metres by which the rectangle grows on every side.</param>
    public ObstacleLayout(Vector3 position, Quaternion rotation, Vector3 extents, float offset, bool calcLimits)
    {
        var right = Vector3.Transform(new Vector3(extents.X + offset, 0, 0), rotation);
        var forward = Vector3.Transform(new Vector3(0, 0, extents.Z + offset), rotation);
        LeftBottomPoint = position - right - forward;
        LeftTopPoint = position - right + forward;
        RightBottomPoint = position + right - forward;
        RightTopPoint = position + right + forward;
        if (calcLimits)
            Limits = CornerLimits;
    }

    Vector4 CornerLimits => ObstacleLayoutHelper.GetBoundEdges(LeftBottomPoint, RightBottomPoint, LeftTopPoint, RightTopPoint);

    public Vector3 GetPosition() => (LeftBottomPoint + RightTopPoint) / 2;

    public Quaternion GetRotation() => Rotations.Look(Vector3.Normalize(LeftTopPoint - LeftBottomPoint));

    /// <summary>Half the width and half the length.</summary>
    public Vector3 GetStaticExtents() =>
        new(Vector3.Distance(RightTopPoint, LeftTopPoint) / 2, 0, Vector3.Distance(LeftTopPoint, LeftBottomPoint) / 2);

    public Bounds GetStaticBounds() => new(Vector3.Zero, GetStaticExtents() * 2);

    /// <summary>Half the size of the box along the world's axes that encloses the rectangle.</summary>
    public Vector3 GetCurrentExtents()
    {
        var limits = CornerLimits;
        return new Vector3((limits.Y - limits.X) / 2, 0, (limits.W - limits.Z) / 2);
    }
}
