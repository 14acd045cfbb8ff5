using Streethaul.Driving;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>The part of a lane that a vehicle covers which doesn't drive there.</summary>
readonly record struct LaneOverlap(Vector3 Middle, Vector3 Direction, float HalfLength)
{
    /// <summary>Metres from the middle of the lane to something that a car would touch.</summary>
    const float CarHalfWidth = 1.05f;

    /// <summary>Metres between two places at the vehicle's sides.</summary>
    const float Step = 1.5f;

    /// <summary>Null when a car could drive past.</summary>
    public static LaneOverlap? Of(PathGraphSystem.Singleton graph, int path, Body vehicle)
    {
        var box = VehicleBox.Of(vehicle);
        var middle = vehicle.Transform.ToWorld(box.Center).OnGround();
        graph.GetClosestPoint(path, middle, out int segment);
        Vector3 start = graph.GetStartPosition(path), direction = graph.GetDirection(path, segment);
        var first = float.MaxValue;
        var last = float.MinValue;
        var covered = middle;
        int steps = (int)MathF.Ceiling(box.Size.Z / Step);
        for (int i = 0; i <= steps; i++)
            foreach (float side in (ReadOnlySpan<float>)[box.Min.X, box.Max.X])
            {
                var place = vehicle.Transform.ToWorld(new(side, 0, box.Min.Z + box.Size.Z * i / steps)).OnGround();
                var onLane = graph.GetClosestPoint(path, place, out _);
                if (Vector3.DistanceSquared(onLane.OnGround(), place) > CarHalfWidth * CarHalfWidth)
                    continue;
                float along = Vector3.Dot(onLane - start, direction);
                if (along < first)
                    covered = onLane;
                first = MathF.Min(first, along);
                last = MathF.Max(last, along);
            }
        return first > last ? null : new(covered + direction * ((last - first) / 2), direction, (last - first) / 2);
    }
}
