using System.Numerics;

namespace Streethaul.Common;

/// <summary>Measures for how long people or vehicles have stayed where they are.</summary>
/// <param name="progress">Metres after which somebody has got away, and his time begins anew.</param>
sealed class StandingTimes(float progress)
{
    readonly RuleMemory<(Vector3 Anchor, double Since)> tracks = new();

    /// <summary>Returns the seconds for which this one has stood. It has to be asked in each moment, or the time begins anew.</summary>
    public double Of(in Seen one, Sight sight)
    {
        if (!tracks.Knows(one.Who, out var track) || Vector3.Distance(track.Anchor, one.Place) > progress)
            track = (one.Place, sight.Seconds);
        tracks.Keep(one.Who, track);
        return sight.Seconds - track.Since;
    }

    public void EndMoment() => tracks.EndMoment();
}
