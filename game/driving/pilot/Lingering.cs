using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Tells whether somebody stays before the truck. Cars that can't find back to their lane go back and forth there.</summary>
sealed class Lingering
{
    /// <summary>M/s below which somebody stands.</summary>
    const float Stands = 0.6f;

    /// <summary>Metres round a place, and seconds after which whoever is still there won't leave by himself.</summary>
    const float SamePlace = 4, Long = 4;

    Body? seen;
    Vector3 place;
    double since;

    public bool Stays(Body? other, double now)
    {
        if (other is null)
            return false;
        if (other != seen || Vector3.Distance(other.Position, place) > SamePlace)
        {
            seen = other;
            place = other.Position;
            since = now;
        }
        return other.Velocity.Length() < Stands || now - since > Long;
    }
}
