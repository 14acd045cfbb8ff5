namespace Streethaul.Sim.Pedestrians;

/// <summary>Keeps pedestrians at the height of the navigation mesh and off its walls.</summary>
struct WallAvoidance
{
    const float TouchDistance = 0.05f; // metres
    const float Ahead = 0.05f; // metres to the side within which a place counts as straight ahead

    /// <summary>Null in cities without a navigation mesh.</summary>
    public NavigationQuery[]? Queries;
    public PedestrianCrowdAvoidanceBlob Config;

    /// <summary>Returns the height of the mesh under the pedestrian; 0 if he has no query or isn't on the mesh.</summary>
    /// <param name="onlyPushes">
    /// Whether walls only push the pedestrian and don't steer him, because he is already steered round a car.
    /// </param>
    public readonly float Avoid(int index, in Walker walker, bool onlyPushes, ref Vector3 steer, ref Vector3 push)
    {
        if (Queries is null || (uint)index >= (uint)Queries.Length)
            return 0;
        var place = Queries[index].MapLocation(walker.Position, Config.Extents, Config.NavAgentIndex, Config.AreaMask);
        if (!place.IsValid)
            return 0;
        if (Config.AvoidNavmeshObstacles)
            ProcessNavMeshWalls(place, walker, onlyPushes, ref steer, ref push);
        return place.Position.Y;
    }

    readonly void ProcessNavMeshWalls(NavigationLocation place, in Walker walker, bool onlyPushes, ref Vector3 steer, ref Vector3 push)
    {
        if (walker.Distance <= 0.001f)
            return;
        var look = MathF.Min(Config.LookAheadNavmesh, walker.Distance);
        if (!FindWall(place, walker, look, out var wall, out var nearest))
            return;
        var away = wall.Normal.Flat().Normalized();
        if (away == Vector3.Zero)
            return;

        var reach = walker.Radius + TouchDistance;
        if (nearest < reach)
        {
            var depth = 1 - nearest / reach;
            push += away * (depth * depth * Config.ForceIntensityCar);
        }
        if (onlyPushes)
            return;
        var nearness = Math.Clamp(1 - wall.Distance / look, 0, 1);
        var along = away.LeftOnGround();
        if (SideOf(wall.Position, walker) * Vector3.Dot(away, walker.Direction) < 0)
            along = -along;
        steer += (away * Config.WallWeight + along * Config.ByPassWeight).Normalized() * (nearness * Config.ForceIntensityNavmesh);
    }

    /// <summary>
    /// Casts a ray to a point ahead, and then to points right and left of it. Returns the wall that the first successful ray hits, and the
    /// distance to the nearest wall.
    /// </summary>
    readonly bool FindWall(NavigationLocation place, in Walker walker, float look, out NavigationHit wall, out float nearest)
    {
        var ahead = walker.Position + walker.Direction * look;
        var side = walker.Direction.RightOnGround() * (walker.Radius + Config.NavMeshSidePadding);
        wall = default;
        nearest = float.MaxValue;
        ReadOnlySpan<Vector3> ends = [ahead, ahead + side, ahead - side];
        foreach (var end in ends)
        {
            if (!NavigationQuery.Raycast(place, end, Config.AreaMask, out var hit))
                continue;
            if (nearest == float.MaxValue)
                wall = hit;
            nearest = MathF.Min(nearest, hit.Distance);
        }
        return nearest < float.MaxValue;
    }

    /// <summary>
    /// Returns 1 if the pedestrian passes the place on its left, or -1 on its right. If it is straight ahead, the index of his entity
    /// decides.
    /// </summary>
    static int SideOf(Vector3 place, in Walker walker)
    {
        var offset = walker.Position - place;
        var side = walker.Direction.X * offset.Z - walker.Direction.Z * offset.X;
        return MathF.Abs(side) > Ahead ? MathF.Sign(side) : walker.Entity.Index % 2 == 0 ? 1 : -1;
    }
}
