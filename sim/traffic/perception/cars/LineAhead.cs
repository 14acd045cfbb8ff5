using System.Runtime.CompilerServices;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>The ground that a vehicle covers on its next metres. On each part of its line, it drives straight on.</summary>
struct LineAhead
{
    const int MostParts = 8;

    BodyOnGround now, end;
    Parts parts;
    int count;
    bool backwards;

    /// <param name="Start">Where the vehicle begins this part.</param>
    record struct Part(BodyOnGround Start, float Length);

    [InlineArray(MostParts)]
    struct Parts
    {
        Part first;
    }

    /// <summary>The ground for the given distance. Its last part goes on beyond that.</summary>
    internal LineAhead(SteeredLine line, float distance)
    {
        backwards = line.Backwards;
        now = line.Place;
        var turning = Math.Clamp(distance, 0, SteeredLine.TurningStep);
        do
        {
            var length = MathF.Min(line.Turn(Math.Clamp(distance, 0, SteeredLine.TurningStep)), distance);
            parts[count++] = new Part(line.Place, length);
            line.DriveOn(length);
            distance -= length;
        }
        while (distance > 0 && count < MostParts);
        line.Turn(turning / 2);
        end = line.Place;
    }

    /// <summary>Whether the vehicle covers a place now or on its next metres.</summary>
    /// <param name="behind">Metres behind the vehicle's middle from which on places count.</param>
    /// <param name="metres">Metres that the vehicle drives. If they are negative, its front end doesn't count.</param>
    /// <param name="beside">Metres beside the vehicle that count, too.</param>
    internal readonly bool Covers(Vector3 place, float behind, float metres, float beside)
    {
        // The vehicle also covers the ground straight ahead, since it turns only by and by.
        if (Covers(now, place, behind, metres, beside))
            return true;
        // On so few metres it hardly turns, and whoever stands beside its front can step aside. Otherwise both would wait for each other.
        if (metres < parts[0].Length / 2)
            return false;
        for (var i = 0; i < count; i++)
        {
            var length = i == count - 1 ? metres : MathF.Min(parts[i].Length, metres);
            if (Covers(parts[i].Start, place, behind, length, beside))
                return true;
            metres -= length;
            if (metres <= 0)
                return i == count - 1 && Covers(end, place, behind, metres: 0, beside);
        }
        return false;
    }

    readonly bool Covers(in BodyOnGround start, Vector3 place, float behind, float metres, float beside)
    {
        var offset = place - start.Position;
        var forward = backwards ? -start.Forward : start.Forward;
        var ahead = Vector3.Dot(offset, forward);
        return ahead >= -behind
            && ahead <= metres + start.Extents.Z
            && MathF.Abs(offset.X * forward.Z - offset.Z * forward.X) <= start.Extents.X + beside;
    }

    /// <summary>Whether the vehicle, at this speed, touches another one within a time if that one drives straight on.</summary>
    internal readonly bool Touches(float speed, BodyOnGround other, float time)
    {
        for (var i = 0; i < count && time > 0; i++)
        {
            ref readonly var part = ref parts[i];
            var duration = i == count - 1 ? time : MathF.Min(part.Length / speed, time);
            if ((part.Start with { Velocity = part.Start.Forward * (backwards ? -speed : speed) }).Touches(other, duration))
                return true;
            other = other with { Position = other.Position + other.Velocity * duration };
            time -= duration;
        }
        return false;
    }
}
