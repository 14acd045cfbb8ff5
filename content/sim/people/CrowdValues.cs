using Streethaul.Sim.Pedestrians;

namespace Streethaul.Content;

/// <summary>How people move on the city's pavements, which are 1.2 m wide between kerb and lamps.</summary>
static class CrowdValues
{
    /// <summary>
    /// Tried with two streams of people who meet on such a pavement. Stronger forces throw them onto the road, and a border that
    /// holds them back lets them zigzag.
    /// </summary>
    public static readonly PedestrianCrowdAvoidanceBlob Avoidance = new()
    {
        MoveInsidePath = false,
        NpcRadius = 0.25f,
        LookAheadPedestrian = 4,
        SkinPedestrian = 0,
        ForceIntensityPedestrian = 0.7f,
        PushIntensityPedestrian = 10,
        SteeringDamping = 0.2f,

        // A trailer's end is almost 7 m from its middle.
        LookAheadCar = 8,
        EffectiveRadius = 9,

        // Stronger, and people between two cars turn to and fro on the spot.
        ForceIntensityCar = 6,

        // Firm enough that nobody walks into a car, but it pushes nobody away faster than he could run.
        PushIntensityCar = 100,
        MaxPushForce = 12,

        // One box round neighbouring cars covers what is free between two lanes, or between
        // a truck and its trailer in a bend, and people would stand before it.
        FindNeighbors = false,

        // Nobody falls at a vehicle that stands.
        MinCollisionSpeed = 1,
    };
}
