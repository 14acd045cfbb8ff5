namespace Streethaul.Sim.Roads;

/// <summary>Finds the lane of a node that is nearest to a point. Of two equally near lanes, the first one counts.</summary>
struct NearestLane(Vector3 point)
{
    float distanceSquared = float.MaxValue;

    /// <summary>-1 before the first lane is compared.</summary>
    public int Lane { get; private set; } = -1;
    public bool IsExternal { get; private set; }
    public Vector3 Position { get; private set; }

    public void Compare(int lane, bool isExternal, Vector3 position)
    {
        var distance = Vector3.DistanceSquared(position, point);
        if (distance >= distanceSquared)
            return;
        distanceSquared = distance;
        Lane = lane;
        IsExternal = isExternal;
        Position = position;
    }
}
