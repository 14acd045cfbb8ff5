/*
 * Keeps a track of each person from check to check, and finds faults in how far and how long he
 * has moved since his anchor. CheckPerson updates the track, looks for sliding at once, and leaves
 * those who have stayed near their anchor for a minute to CheckWaiting. The track starts again
 * when the person gets far enough away or changes his movement state, and is dropped while others
 * lead him.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>People who walk must move on, people who stand must not slide, and people who stand for long must have a reason.</summary>
sealed class PeopleGetOn : TownCheck
{
    /// <summary>
    /// Slides and Jumps are metres between two checks. With checks 0.25 s apart, 0.12 m is about
    /// half a metre a second.
    /// </summary>
    const float Progress = 3, Slides = 0.12f, Jumps = 5, NearCar = 1; // metres
    const double Patience = 60, LongestWait = 200; // seconds

    /// <param name="Anchor">Where the person last moved on.</param>
    /// <param name="Walked">Metres since then.</param>
    /// <param name="HadReason">When the person last had a reason to stand.</param>
    record struct Track(Vector3 Last, Vector3 Anchor, double Since, float Walked, MovementState State, double HadReason = 0);

    readonly Dictionary<Entity, Track> tracks = [];

    public override void Check(SeamsTown town, Faults faults)
    {
        foreach (var person in town.People)
        {
            if (town.IsLedByOthers(person))
                tracks.Remove(person);
            else
                CheckPerson(town, faults, person);
        }
    }

    void CheckPerson(SeamsTown town, Faults faults, Entity person)
    {
        var place = town.PlaceOf(person).Flat();
        var state = town.Entities.Read<StateComponent>(person).MovementState;
        if (!tracks.TryGetValue(person, out var track))
            track = new Track(place, place, town.Seconds, 0, state);
        // The step must be taken before Last is replaced. It is 0 for a new track, so nobody
        // slides at his first check.
        var step = Vector3.Distance(place, track.Last);
        track.Last = place;
        track.Walked += step;
        // The new track also forgets the metres walked and the last reason to stand.
        if (Vector3.Distance(place, track.Anchor) > Progress || track.State != state)
            track = new Track(place, place, town.Seconds, 0, state);
        // This comes after the possible new start, which would set the reason back to 0.
        if (state == MovementState.Idle && HasReasonToStand(town, person))
            track.HadReason = town.Seconds;
        // Track is a struct, so the changes above are lost unless the copy is stored again.
        tracks[person] = track;

        // A step of 5 m or more is taken as a jump and not as sliding. IsPushed comes last because
        // it goes through the cars of the town.
        if (state == MovementState.Idle
            && step is > Slides and < Jumps
            && !MovesWithoutSteps(town.Entities, person)
            && !IsPushed(town, place))
            faults.AddIfLasts(1.5f, "a standing person slides", person);
        if (town.Seconds - track.Since > Patience)
            CheckWaiting(town, faults, person, track);
    }

    /// <summary>Whether the person sits down, gets up, or moves away from a car.</summary>
    static bool MovesWithoutSteps(EntityManager entities, Entity person) =>
        entities.Has<AntistuckDestinationComponent>(person)
        || entities.TryRead(person, out SeatSlotLinkedComponent seat) && seat.SitState is SitState.SittingIn or SitState.SittingOut;

    /// <summary>Whether a car is near, which may push the person aside.</summary>
    static bool IsPushed(SeamsTown town, Vector3 place) =>
        town.Entities.Query().All<CarTag, BoundsComponent, LocalTransform>().ToArray().Any(car =>
            Vector3.Distance(town.PlaceOf(car).Flat(), place) < town.Entities.Read<BoundsComponent>(car).Extents.Length() + NearCar);

    /// <summary>
    /// The person has stayed within 3 m of his anchor in one state for over a minute. If he walked
    /// 20 m in that time he goes back and forth, and with 5 m he walks without moving. Somebody
    /// idle whose last reason was at 100 s is reported after 160 s, while waiting for a green light
    /// remains a reason until 200 s have passed.
    /// </summary>
    static void CheckWaiting(SeamsTown town, Faults faults, Entity person, Track track)
    {
        const float toAndFro = 15; // metres
        if (track.State is MovementState.Walking or MovementState.Running)
            faults.Add($"a person {(track.Walked > toAndFro ? "walks back and forth" : "walks without moving")} for a minute", person);
        else if (town.Seconds - track.HadReason > Patience)
            faults.Add("a person stands for a minute without a reason", person);
        else if (town.Seconds - track.Since > LongestWait && town.Entities.GetActionState(person) == ActionState.WaitForGreenLight)
            faults.Add($"a person waits for {LongestWait} s to cross a road", person);
    }

    /// <summary>
    /// One of these is enough, and for the components it is enough that the person has them.
    /// </summary>
    static bool HasReasonToStand(SeamsTown town, Entity person) =>
        town.Orders.IsSelected(person)
        || town.Entities.Has<TalkComponent>(person)
        || town.Entities.Has<SeatSlotLinkedComponent>(person)
        || town.Entities.Has<WaitQueueLinkedComponent>(person)
        || town.Entities.Has<IdleTimeComponent>(person)
        || town.Entities.GetActionState(person) == ActionState.WaitForGreenLight;
}
