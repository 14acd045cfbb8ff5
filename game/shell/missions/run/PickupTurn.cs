using System.Numerics;

namespace Streethaul.Shell;

/// <summary>
/// Turns the truck at the pickup point while the screen is black, if the route to the delivery point leads back
/// along the same street. There is no room to turn with a trailer between two rows of lamps.
/// </summary>
static class PickupTurn
{
    const float Length = 15; // metres of truck and trailer behind the truck's middle
    const float Lane = RoadConstants.roadWidth / 4; // metres from the middle of the street to that of the lane

    const float SearchDistance = 60; // metres of the route that are searched for a straight stretch
    const float SearchStep = 2; // metres

    /// <summary>Metres by which the street may bend within the length of truck and trailer.</summary>
    const float MaxBend = 0.5f;

    /// <summary>Cosine of the angle between truck and route up to which the player can steer onto the route without help.</summary>
    const float AheadCosine = 0.5f;

    public static void TurnIfNeeded(Body truck, Vector3[] route)
    {
        var ahead = (PointAt(route, Length) - route[0]).Normalized();
        if (Vector3.Dot(truck.Transform.Forward, ahead) >= AheadCosine)
            return;
        var from = FindStraightStretch(route);
        var rear = PointAt(route, from);
        var front = PointAt(route, from + Length);
        if (rear == front)
            return;
        var lane = (front - rear).Normalized().RightOnGround() * Lane;
        truck.Place((front + lane) with { Y = truck.Position.Y }, Rotations.Look(front - rear));
        truck.Velocity = Vector3.Zero;
        truck.AngularVelocity = Vector3.Zero;
        RoomInTraffic.MakeFor(truck);
        VisibleWorld.Of(truck.Host).LiveRig?.Jump();
    }

    static float FindStraightStretch(Vector3[] route)
    {
        for (var from = 0f; from < SearchDistance; from += SearchStep)
            if (Vector3.Distance(PointAt(route, from + Length / 2), (PointAt(route, from) + PointAt(route, from + Length)) / 2) < MaxBend)
                return from;
        return 0;
    }

    static Vector3 PointAt(Vector3[] route, float metres)
    {
        for (var i = 1; i < route.Length; i++)
        {
            var length = Vector3.Distance(route[i - 1], route[i]);
            if (metres < length)
                return Vector3.Lerp(route[i - 1], route[i], metres / length);
            metres -= length;
        }
        return route[^1];
    }
}
