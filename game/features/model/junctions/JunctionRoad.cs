using System.Numerics;

namespace Streethaul.Features;

/// <summary>One road of a junction, seen from the junction.</summary>
public sealed class JunctionRoad
{
    /// <summary>The caller's index of the road.</summary>
    public int tileBlockIndex;
    public readonly RoadJunctionConnection roadConnection;

    /// <summary>Out of the junction, into the road.</summary>
    public Vector3 roadDirection;
    public Vector2 roadDirection2D;

    /// <summary>Towards the road that lies most nearly opposite: -1 for a perfect continuation.</summary>
    public float roadMinDotProduct;

    public JunctionRoad(int tileBlockIndex, RoadJunctionConnection roadConnection, Vector3 roadDirection)
    {
        this.tileBlockIndex = tileBlockIndex;
        this.roadConnection = roadConnection;
        SetDirection(roadDirection);
    }

    public void SetDirection(Vector3 v)
    {
        roadDirection = v;
        roadDirection2D = new Vector2(v.X, v.Z);
    }

    public void SetDirection2D(Vector2 v)
    {
        roadDirection = new Vector3(v.X, 0, v.Y);
        roadDirection2D = v;
    }
}
