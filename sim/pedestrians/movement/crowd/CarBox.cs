using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>The ground that a car, or a row of cars, covers. In local coordinates, x points to the car's right and y forward.</summary>
readonly record struct CarBox(Vector3 Center, Vector2 HalfSize, Quaternion Rotation)
{
    /// <summary>The ground that a car covers. The drawbar of a trailer counts, because nobody should walk over it.</summary>
    public static CarBox Of(in CarHashEntityComponent car)
    {
        var half = new Vector3(0, 0, car.Drawbar / 2);
        return new CarBox(
            (car.Middle + Vector3.Transform(half, car.Rotation)).Flat(),
            (car.BoundsExtents + half).To2DSpace(),
            car.Rotation);
    }

    public Vector2 ToLocal(Vector3 position) => Turned((position - Center).Flat(), Quaternion.Conjugate(Rotation));

    /// <summary>The result lies on the ground. Otherwise a car that tilts would lift the people who step aside.</summary>
    public Vector3 ToWorld(Vector2 direction) => Vector3.Transform(new Vector3(direction.X, 0, direction.Y), Rotation).Flat();

    /// <summary>Returns the outward direction of the side nearest to a place inside the box.</summary>
    public Vector2 NearestSide(Vector2 place)
    {
        float right = HalfSize.X - place.X, left = place.X + HalfSize.X;
        float front = HalfSize.Y - place.Y, rear = place.Y + HalfSize.Y;
        var least = MathF.Min(MathF.Min(right, left), MathF.Min(front, rear));
        if (right == least)
            return Vector2.UnitX;
        if (left == least)
            return -Vector2.UnitX;
        return front == least ? Vector2.UnitY : -Vector2.UnitY;
    }

    /// <summary>
    /// Returns the outward direction of the side beyond which both places lie, so that the straight line between them doesn't touch the
    /// box. Returns zero if there is none.
    /// </summary>
    public Vector2 CommonSide(Vector2 one, Vector2 other)
    {
        var side = Beyond(HalfSize.X, one.X, other.X);
        return side == 0 ? new Vector2(0, Beyond(HalfSize.Y, one.Y, other.Y)) : new Vector2(side, 0);
    }

    static float Beyond(float limit, float one, float other)
    {
        if (MathF.Min(one, other) > limit)
            return 1;
        return MathF.Max(one, other) < -limit ? -1 : 0;
    }

    /// <summary>Whether a line segment crosses the box when each side is moved outward by the padding.</summary>
    public bool IsSegmentIntersectingExpandedOBB(Vector3 start, Vector3 end, float padding)
    {
        var from = ToLocal(start);
        var to = ToLocal(end);
        float enters = 0, leaves = 1;
        return Narrow(from.X, to.X, HalfSize.X + padding, ref enters, ref leaves)
            && Narrow(from.Y, to.Y, HalfSize.Y + padding, ref enters, ref leaves);
    }

    /// <summary>Cuts the segment to the part between two parallel sides. Returns false if nothing is left.</summary>
    static bool Narrow(float start, float end, float limit, ref float enters, ref float leaves)
    {
        var length = end - start;
        if (MathF.Abs(length) < 1e-5f)
            return MathF.Abs(start) <= limit;
        float one = (-limit - start) / length, other = (limit - start) / length;
        enters = MathF.Max(enters, MathF.Min(one, other));
        leaves = MathF.Min(leaves, MathF.Max(one, other));
        return enters <= leaves;
    }

    static Vector2 Turned(Vector3 offset, Quaternion rotation) => Vector3.Transform(offset, rotation).To2DSpace();
}
