using System.Numerics;
using Streethaul.Entities;

namespace Streethaul.Bench;

/// <summary>Finds people who want to walk, but don't move on. The time in which a car drives by in front of them doesn't count.</summary>
sealed class ProgressWatch
{
    const float Progress = 2; // metres
    const double Patience = 10; // seconds

    /// <param name="Seconds">For how long the person could have left the anchor.</param>
    record struct Track(Vector3 Anchor, double Seconds, bool IsStuck);

    Dictionary<Entity, Track> tracks = [], next = [];

    /// <summary>Activities and positions of the people who didn't move on.</summary>
    public List<string> Stuck { get; } = [];

    /// <param name="seconds">The time since the last update.</param>
    public void Update(List<PersonPose> people, Vector3 truck, double now, double seconds)
    {
        next.Clear();
        foreach (var person in people)
        {
            if (!person.IsMoving)
                continue;
            if (!tracks.TryGetValue(person.Person, out var track) || Vector3.Distance(track.Anchor, person.Position) >= Progress)
                track = new Track(person.Position, 0, false);
            else if (!person.LetsCarPass)
                track.Seconds += seconds;
            if (!track.IsStuck && track.Seconds > Patience)
            {
                track.IsStuck = true;
                Stuck.Add(
                    $"{person.State.ActionState}{(person.IsFree ? "" : ", fleeing")}, {Vector3.Distance(person.Position, truck):0} m from the truck at {person.Position:0}, after {now:0} s");
            }
            next[person.Person] = track;
        }
        (tracks, next) = (next, tracks);
    }
}
