using System.Numerics;

namespace Streethaul.Features;

/// <summary>One road of a junction.</summary>
public sealed class JunctionRoad
{
    /// <summary>The index of the road in its tile.</summary>
    public int tileBlockIndex;
    public readonly RoadJunctionConnection roadConnection;

    /// <summary>The direction from the junction into the road.</summary>
    public Vector3 roadDirection;
    public Vector2 roadDirection2D;

    /// <summary>
    /// The lowest dot product of this road's direction and that of another road. It is -1 if another road lies exactly opposite. Only
    /// computed while the junction has four roads or more.
    /// </summary>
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
