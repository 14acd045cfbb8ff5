using System.Numerics;

namespace Streethaul.Shell;

/// <summary>
/// The way to the delivery may lead back along the street that the truck came by, and no trailer can be turned round between
/// two rows of lamps. So the truck is turned while the screen is dark.
/// </summary>
static class WayOnFromPickup
{
    /// <summary>
    /// Metres: of truck and trailer behind the truck's middle, from the middle of the street to that of the lane, and how far to look.
    /// </summary>
    const float Length = 15, Lane = RoadConstants.roadWidth / 4, Farthest = 60, Step = 2;

    /// <summary>Metres that a street may bend within the length of truck and trailer.</summary>
    const float Straight = 0.5f;

    /// <summary>Cosine between truck and way from which the driver can steer into it himself.</summary>
    const float RoughlyAhead = 0.5f;

    public static void TurnIfNeeded(Body truck, Vector3[] way)
    {
        var ahead = (PointAt(way, Length) - way[0]).Normalized();
        if (Vector3.Dot(truck.Transform.Forward, ahead) >= RoughlyAhead)
            return;
        var from = FindStraight(way);
        var rear = PointAt(way, from);
        var front = PointAt(way, from + Length);
        if (rear == front)
            return;
        var lane = (front - rear).Normalized().RightOnGround() * Lane;
        truck.Place((front + lane) with { Y = truck.Position.Y }, Rotations.Look(front - rear));
        truck.Velocity = Vector3.Zero;
        truck.AngularVelocity = Vector3.Zero;
        RoomInTraffic.MakeFor(truck);
        VisibleWorld.Of(truck.Host).LiveRig?.Jump();
    }

    static float FindStraight(Vector3[] way)
    {
        for (var from = 0f; from < Farthest; from += Step)
            if (Vector3.Distance(PointAt(way, from + Length / 2), (PointAt(way, from) + PointAt(way, from + Length)) / 2) < Straight)
                return from;
        return 0;
    }

    static Vector3 PointAt(Vector3[] way, float metres)
    {
        for (var i = 1; i < way.Length; i++)
        {
            var length = Vector3.Distance(way[i - 1], way[i]);
            if (metres < length)
                return Vector3.Lerp(way[i - 1], way[i], metres / length);
            metres -= length;
        }
        return way[^1];
    }
}
