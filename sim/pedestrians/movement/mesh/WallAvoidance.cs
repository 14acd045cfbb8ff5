namespace Streethaul.Sim.Pedestrians;

/// <summary>How the navigation mesh carries somebody, and keeps him off its walls.</summary>
struct WallAvoidance
{
    const float TouchDistance = 0.05f; // metres
    const float Ahead = 0.05f; // metres beside the line of sight

    /// <summary>Null in a city whose crowds know no mesh.</summary>
    public NavigationQuery[]? Queries;
    public PedestrianCrowdAvoidanceBlob Config;

    /// <summary>Returns the mesh's height under the person; 0 if he has no query or stands nowhere on it.</summary>
    public readonly float Avoid(int index, in Walker walker, ref Vector3 steer, ref Vector3 push)
    {
        if (Queries is null || (uint)index >= (uint)Queries.Length)
            return 0;
        var place = Queries[index].MapLocation(walker.Position, Config.Extents, Config.NavAgentIndex, Config.AreaMask);
        if (!place.IsValid)
            return 0;
        if (Config.AvoidNavmeshObstacles)
            ProcessNavMeshWalls(place, walker, ref steer, ref push);
        return place.Position.Y;
    }

    readonly void ProcessNavMeshWalls(NavigationLocation place, in Walker walker, ref Vector3 steer, ref Vector3 push)
    {
        if (walker.Distance <= 0.001f)
            return;
        float look = MathF.Min(Config.LookAheadNavmesh, walker.Distance);
        if (!FindWall(place, walker, look, out var wall, out float nearest))
            return;
        var away = wall.Normal.Flat().Normalized();
        if (away == Vector3.Zero)
            return;

        float reach = walker.Radius + TouchDistance;
        if (nearest < reach)
        {
            float depth = 1 - nearest / reach;
            push += away * (depth * depth * Config.ForceIntensityCar);
        }
        float nearness = Math.Clamp(1 - wall.Distance / look, 0, 1);
        var along = away.LeftOnGround();
        if (SideOf(wall.Position, walker) * Vector3.Dot(away, walker.Direction) < 0)
            along = -along;
        steer += (away * Config.WallWeight + along * Config.ByPassWeight).Normalized() * (nearness * Config.ForceIntensityNavmesh);
    }

    /// <summary>Looks ahead, and then to the right and left of there. The first wall counts, whichever is the nearest.</summary>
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

    /// <summary>1 or -1: on which side of the place he passes. Those who walk straight at it choose by their numbers.</summary>
    static int SideOf(Vector3 place, in Walker walker)
    {
        var way = walker.Position - place;
        float side = walker.Direction.X * way.Z - walker.Direction.Z * way.X;
        return MathF.Abs(side) > Ahead ? MathF.Sign(side) : walker.Entity.Index % 2 == 0 ? 1 : -1;
    }
}
