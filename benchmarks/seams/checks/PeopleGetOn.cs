using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Bench;

/// <summary>Whoever walks gets somewhere, whoever stands doesn't move, and whoever stands for long has a reason.</summary>
sealed class PeopleGetOn : TownCheck
{
    const float Progress = 3, Slides = 0.12f, Jumps = 5, NearCar = 1; // metres
    const double Patience = 60, LongestWait = 200; // seconds

    /// <param name="Anchor">Where he was when he last got on.</param>
    /// <param name="Walked">Metres since then.</param>
    /// <param name="HadReason">When he last had a reason to stand.</param>
    record struct Track(Vector3 Last, Vector3 Anchor, double Since, float Walked, MovementState State, double HadReason = 0);

    readonly Dictionary<Entity, Track> tracks = [];

    public override void Look(SeamsTown town, Faults faults)
    {
        foreach (var person in town.People)
        {
            if (town.IsLedByOthers(person))
                tracks.Remove(person);
            else
                Look(town, faults, person);
        }
    }

    void Look(SeamsTown town, Faults faults, Entity person)
    {
        var place = town.PlaceOf(person).Flat();
        var state = town.Entities.Read<StateComponent>(person).MovementState;
        if (!tracks.TryGetValue(person, out var track))
            track = new Track(place, place, town.Seconds, 0, state);
        var step = Vector3.Distance(place, track.Last);
        track.Last = place;
        track.Walked += step;
        if (Vector3.Distance(place, track.Anchor) > Progress || track.State != state)
            track = new Track(place, place, town.Seconds, 0, state);
        if (state == MovementState.Idle && HasReasonToStand(town, person))
            track.HadReason = town.Seconds;
        tracks[person] = track;

        if (state == MovementState.Idle
            && step is > Slides and < Jumps
            && !MovesWithoutSteps(town.Entities, person)
            && !IsPushed(town, place))
            faults.AddIfLasts(1.5f, "somebody slides while he stands", person);
        if (town.Seconds - track.Since > Patience)
            LookAtWaiting(town, faults, person, track);
    }

    /// <summary>He sits down or gets up, or gets out of a car's way.</summary>
    static bool MovesWithoutSteps(EntityManager entities, Entity person) =>
        entities.Has<AntistuckDestinationComponent>(person)
        || entities.TryRead(person, out SeatSlotLinkedComponent seat) && seat.SitState is SitState.SittingIn or SitState.SittingOut;

    /// <summary>A car that has to get past somebody pushes him aside.</summary>
    static bool IsPushed(SeamsTown town, Vector3 place) =>
        town.Entities.Query().All<TrafficTag, BoundsComponent, LocalTransform>().ToArray().Any(car =>
            Vector3.Distance(town.PlaceOf(car).Flat(), place) < town.Entities.Read<BoundsComponent>(car).Extents.Length() + NearCar);

    static void LookAtWaiting(SeamsTown town, Faults faults, Entity person, Track track)
    {
        const float toAndFro = 15; // metres
        if (track.State is MovementState.Walking or MovementState.Running)
            faults.Add($"somebody {(track.Walked > toAndFro ? "walks to and fro" : "steps on the spot")} for a minute", person);
        else if (town.Seconds - track.HadReason > Patience)
            faults.Add("somebody stands for a minute without a reason", person);
        else if (town.Seconds - track.Since > LongestWait && town.Entities.GetActionState(person) == ActionState.WaitForGreenLight)
            faults.Add($"somebody waits for {LongestWait} s to cross a road", person);
    }

    static bool HasReasonToStand(SeamsTown town, Entity person) =>
        town.Orders.IsSelected(person)
        || town.Entities.Has<TalkComponent>(person)
        || town.Entities.Has<SeatSlotLinkedComponent>(person)
        || town.Entities.Has<WaitQueueLinkedComponent>(person)
        || town.Entities.Has<IdleTimeComponent>(person)
        || town.Entities.GetActionState(person) == ActionState.WaitForGreenLight;
}
