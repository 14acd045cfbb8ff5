using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Tells whether a car stays in front of the truck. This includes cars that can't get back to their lane, and move back and forth there.
/// </summary>
sealed class Lingering
{
    /// <summary>Speed in m/s below which a car stands.</summary>
    const float Stands = 0.6f;

    /// <summary>A car that has moved less than this, in metres, is still in the same place.</summary>
    const float SamePlace = 4;

    /// <summary>A car that has been there for so many seconds won't leave by itself.</summary>
    const float LongSeconds = 4;

    Body? car;
    Vector3 place;
    double since;

    /// <summary>
    /// Must be called in each frame with the car ahead. Returns true if that car stands, or hasn't moved on for some time.
    /// </summary>
    public bool Watch(Body? other, double now)
    {
        if (other is null)
            return false;
        if (other != car || Vector3.Distance(other.Position, place) > SamePlace)
        {
            car = other;
            place = other.Position;
            since = now;
        }
        return other.Velocity.Length() < Stands || now - since > LongSeconds;
    }
}
