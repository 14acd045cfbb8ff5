using System.Numerics;
using Streethaul.Entities;

namespace Streethaul.Bench;

/// <summary>Finds people who walk without moving on.</summary>
sealed class ProgressWatch
{
    const float Progress = 2; // metres
    const double Patience = 10; // seconds

    record struct Track(Vector3 Anchor, double Since, bool IsStuck);

    Dictionary<Entity, Track> tracks = [], next = [];

    /// <summary>Activities and positions of the people who didn't move on.</summary>
    public List<string> Stuck { get; } = [];

    public void Update(List<PersonPose> people, Vector3 truck, double now)
    {
        next.Clear();
        foreach (var person in people)
        {
            if (!person.IsMoving)
                continue;
            var track = tracks.GetValueOrDefault(person.Person, new Track(person.Position, now, false));
            if (Vector3.Distance(track.Anchor, person.Position) >= Progress)
                track = new Track(person.Position, now, false);
            if (!track.IsStuck && now - track.Since > Patience)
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
