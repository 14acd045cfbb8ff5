using Streethaul.Sim.Pedestrians;

namespace Streethaul.Content;

/// <summary>
/// Settings for how pedestrians avoid each other and cars on the city's pavements, which are 1.2 m wide between the kerb and the lamps.
/// </summary>
static class CrowdValues
{
    /// <summary>
    /// These values were tested with two streams of people who meet on such a pavement. Stronger forces push people onto the road. If they
    /// are held back at its border, they walk in zigzags.
    /// </summary>
    public static readonly PedestrianCrowdAvoidanceBlob Avoidance = new()
    {
        MoveInsidePath = false,
        NpcRadius = 0.25f,
        LookAheadPedestrian = 4,
        SkinPedestrian = 0,
        ForceIntensityPedestrian = 0.6f,
        PushIntensityPedestrian = 10,
        SteeringDamping = 0.2f,

        // Measured from a vehicle's middle. The end of a trailer is almost 7 m from there.
        LookAheadCar = 8,
        EffectiveRadius = 9,

        // With a stronger force, people between two cars turn to and fro on the spot.
        ForceIntensityCar = 6,

        // Strong enough that people can't walk into a car, but not so strong that they are pushed faster than they could run.
        PushIntensityCar = 100,
        MaxPushForce = 12,

        // One box round several cars would also cover the free space between two lanes, or between a truck and its trailer in a bend, and
        // people would stop in front of it.
        FindNeighbors = false,

        // People don't fall when they touch a standing vehicle.
        MinCollisionSpeed = 1,
    };
}
