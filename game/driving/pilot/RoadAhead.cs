using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Looks for other vehicles along the line, and behind the truck.</summary>
sealed class RoadAhead(Body truck)
{
    /// <summary>Metres kept free beside the truck, and from the ground to what is looked for.</summary>
    const float Beside = 0.15f, EyeHeight = 0.9f;
    const float Thickness = 0.1f;

    /// <summary>Points of the line to a look: it goes straight over them.</summary>
    const int Step = 3;

    static readonly int others = Layers.Mask(Layers.Traffic);

    readonly Bounds box = VehicleBox.Of(truck);

    /// <summary>From the middle of the truck to its front, in metres.</summary>
    public float Front => box.Max.Z;

    /// <summary>What stands or drives in the way within some metres of the truck's front.</summary>
    /// <param name="front">The point of the line that it has reached.</param>
    public (float Metres, Body? Other) Look(DrivingLine line, int front, float metres)
    {
        var from = truck.Transform.ToWorld(new(0, 0, Front - Thickness));
        var next = front + Step;
        for (var seen = 0f; seen < metres; next += Step)
        {
            var way = (line[next] - from).OnGround();
            if (way.Length() < 0.1f) return (float.PositiveInfinity, null);
            if (Cast(from, way, way.Length(), out var hit)) return (MathF.Max(0, seen + hit.Distance - Thickness), hit.Collider.Body);
            seen += way.Length();
            from += way;
        }
        return (float.PositiveInfinity, null);
    }

    public bool IsFreeBehind(float metres)
    {
        var last = truck.Partners is [var trailer, ..] ? trailer : truck;
        var rear = last.Transform.ToWorld(new(0, 0, VehicleBox.Of(last).Min.Z));
        return !Cast(rear, -last.Transform.Forward, metres, out _);
    }

    bool Cast(Vector3 start, Vector3 way, float length, out RayHit hit)
    {
        var size = new Vector3(box.Size.X + 2 * Beside, 1, Thickness);
        return PhysicsWorld.Of(truck.Host).CastBox(start + Vector3.UnitY * EyeHeight, size, Rotations.Look(way), way, length, out hit, others);
    }
}
