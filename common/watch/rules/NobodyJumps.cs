using System.Numerics;

namespace Streethaul.Common;

/// <summary>No person or vehicle is suddenly elsewhere. One that really moves fast does so for longer than a moment.</summary>
sealed class NobodyJumps : SightRule
{
    const float PersonsJump = 1, CarsJump = 1.5f; // metres

    /// <param name="Step">Metres in the last moment.</param>
    /// <param name="StepBefore">Metres in the moment before.</param>
    /// <param name="IsSeen">Whether the last step was large and in view.</param>
    readonly record struct Track(Vector3 Place, float Step, float StepBefore, bool IsSeen);

    readonly RuleMemory<Track> tracks = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
        {
            if (!tracks.Knows(one.Who, out var track))
                track = new Track(one.Place, 0, 0, false);
            var jump = one.IsCar ? CarsJump : PersonsJump;
            var step = Vector3.Distance(track.Place, one.Place);
            if (track.IsSeen && track.Step > MathF.Max(track.StepBefore, step) + jump)
                faults.Add($"{one.Name} jumps", one.Who, $"by {track.Step:0.0} m");
            var isSeen = step > jump && (sight.Shows(one) || sight.Shows(one with { Place = track.Place }));
            tracks.Keep(one.Who, new Track(one.Place, step, track.Step, isSeen));
        }
        tracks.EndMoment();
    }
}
