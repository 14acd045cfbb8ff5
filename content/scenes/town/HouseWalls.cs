namespace Streethaul.Content;

/// <summary>
/// Keeps a flying camera out of houses, which can't be seen from inside: only a roof would hang in the sky. The camera slides along their
/// walls and over their roofs.
/// </summary>
sealed class HouseWalls
{
    /// <summary>Metres from a roof, an awning or a wall to the camera.</summary>
    const float Distance = 0.5f;

    /// <summary>Roofs and awnings reach less than this many metres beyond the walls, which are all that the physics knows.</summary>
    const float Eaves = 4;

    readonly List<Collider> near = [];

    /// <summary>Returns the position that the camera reaches if it moves from one position towards another.</summary>
    public Vector3 Stop(PhysicsWorld physics, Vector3 from, Vector3 to)
    {
        physics.FindInBall(from, Vector3.Distance(from, to) + Eaves, near, Layers.Mask(Layers.Default));
        near.RemoveAll(static solid => solid.Object.Name != TownHouses.Name);
        var free = StopAtEach(from, to);
        // In a corner between two houses, each would push the camera into the other, or to and fro.
        var isFree = Vector3.Distance(free, StopAtEach(from, free)) < 0.001f && Vector3.Dot(free - from, to - from) > 0;
        return isFree ? free : from;
    }

    Vector3 StopAtEach(Vector3 from, Vector3 to)
    {
        foreach (var house in near)
            to = StopAt(house.Transform, house.Object.Get<MeshRenderer>()!.Mesh!.Bounds, from, to);
        return to;
    }

    /// <summary>
    /// The camera stays on the side of the house on which it was. If it was already too close, or inside, it only can't go farther in.
    /// </summary>
    static Vector3 StopAt(Transform house, Bounds shape, Vector3 from, Vector3 to)
    {
        var middle = shape.Center with { Y = 0 };
        var reach = new Vector3(shape.Extents.X, shape.Max.Y, shape.Extents.Z) + new Vector3(Distance);
        var (start, end) = (house.ToLocal(from) - middle, house.ToLocal(to) - middle);
        var inside = reach - Vector3.Abs(end);
        if (MathF.Min(inside.X, MathF.Min(inside.Y, inside.Z)) <= 0)
            return to;
        var outside = Vector3.Abs(start) - reach;
        var side = outside.X > MathF.Max(outside.Y, outside.Z) ? 0 : outside.Y > outside.Z ? 1 : 2;
        var least = MathF.Min(MathF.Abs(start[side]), reach[side]);
        end[side] = MathF.CopySign(MathF.Max(MathF.Abs(end[side]), least), start[side]);
        return house.ToWorld(end + middle);
    }
}
