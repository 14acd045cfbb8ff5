using Streethaul.Driving;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>The part of a lane that a vehicle covers.</summary>
readonly record struct LaneOverlap(Vector3 Middle, Vector3 Direction, float HalfLength)
{
    /// <summary>Distance in metres from the middle of a lane within which a car on it would touch an obstacle.</summary>
    const float CarHalfWidth = 1.05f;

    /// <summary>Distance in metres between the points along the vehicle's sides that are checked.</summary>
    const float Step = 1.5f;

    /// <summary>Returns null if a car could drive past the vehicle.</summary>
    public static LaneOverlap? Of(PathGraphSystem.Singleton graph, int path, Body vehicle)
    {
        var box = VehicleBox.Of(vehicle);
        var middle = vehicle.Transform.ToWorld(box.Center).OnGround();
        graph.GetClosestPoint(path, middle, out var segment);
        Vector3 start = graph.GetStartPosition(path), direction = graph.GetDirection(path, segment);
        var first = float.MaxValue;
        var last = float.MinValue;
        var covered = middle;
        var steps = (int)MathF.Ceiling(box.Size.Z / Step);
        for (var i = 0; i <= steps; i++)
            foreach (var side in (ReadOnlySpan<float>)[box.Min.X, box.Max.X])
            {
                var place = vehicle.Transform.ToWorld(new(side, 0, box.Min.Z + box.Size.Z * i / steps)).OnGround();
                var onLane = graph.GetClosestPoint(path, place, out _);
                if (Vector3.DistanceSquared(onLane.OnGround(), place) > CarHalfWidth * CarHalfWidth)
                    continue;
                var along = Vector3.Dot(onLane - start, direction);
                if (along < first)
                    covered = onLane;
                first = MathF.Min(first, along);
                last = MathF.Max(last, along);
            }
        return first > last ? null : new(covered + direction * ((last - first) / 2), direction, (last - first) / 2);
    }
}
