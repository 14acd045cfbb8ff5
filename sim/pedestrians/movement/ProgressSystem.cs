using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Helps everybody who gets nowhere: on a road by a path between the cars, and elsewhere, or if that doesn't help, by a pause. If he gets
/// nowhere after the pause either, he turns back. Otherwise people would tread on the spot or walk to and fro before whatever bars their
/// way.
/// </summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class ProgressSystem : EntitySystem, IChunkJob
{
    /// <summary>
    /// Metres that somebody who walks straight on has gained. Without any progress, a third of them is left after as many metres of steps.
    /// </summary>
    internal const float Most = 3;

    /// <summary>Somebody on a road who has gained fewer metres is led between the cars.</summary>
    const float NeedsPath = 2;

    /// <summary>Somebody who has gained fewer metres pauses.</summary>
    const float NeedsPause = 1.2f;
    const float Pause = 1.65f; // seconds

    /// <summary>Metres to the place of the last pause, within which another one wouldn't help.</summary>
    const float SamePlace = 3;

    Query walkers = null!;
    float now;

    protected override void OnCreate()
    {
        walkers = Entities.Query()
            .All<WalkProgress, LocalTransform, StateComponent, DestinationComponent>()
            .All<NavAgentSteeringComponent, PedestrianMovementSettings>();
        RunsOnlyWith(walkers);
    }

    protected override void OnUpdate()
    {
        now = (float)World.Time.ElapsedTime;
        walkers.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var progress = chunk.Write<WalkProgress>();
        var steerings = chunk.Write<NavAgentSteeringComponent>();
        var transforms = chunk.Read<LocalTransform>();
        var states = chunk.Read<StateComponent>();
        var targets = chunk.Read<DestinationComponent>();
        var settings = chunk.Read<PedestrianMovementSettings>();
        var movers = new Movers(chunk);
        var towards = new PlacesToGetTo(chunk);
        var canBeLed = chunk.Has<CrowdIntent>();
        foreach (var i in chunk)
        {
            var walks = states[i].MovementState is MovementState.Walking or MovementState.Running && movers.Walks(i);
            var place = transforms[i].Position;
            ref var own = ref progress[i];
            if (!walks || !own.Walks || targets[i].Value != own.Target)
            {
                own.EndPath(ref steerings[i]);
                own = SetOut(own, walks, place, targets[i].Value, towards[i]);
                continue;
            }
            own.Gained += place - own.Place;
            own.Gained *= 1 - MathF.Min(1, settings[i].CurrentMovementSpeed * World.Time.DeltaTime / Most);
            own.Place = place;
            if (own.Towards != towards[i])
                own.TurnTo(towards[i]);
            if (own.Pauses)
                EndPause(chunk, i, ref own);
            else
                Help(ref own, canBeLed && states[i].IsActionState(ActionState.CrossingTheRoad));
        }
    }

    /// <summary>What somebody has gained counts for his next target, too. Otherwise he would pause after he has turned at a node.</summary>
    static WalkProgress SetOut(in WalkProgress last, bool walks, Vector3 place, Vector3 target, Vector3 towards) => new()
    {
        Walks = walks,
        Place = place,
        Target = target,
        Towards = towards,
        Gained = (towards - place).Flat().Normalized() * (walks && last.Walks ? last.Gained.Length() : Most),
    };

    void Help(ref WalkProgress own, bool isOnRoad)
    {
        var gained = own.Gained.Length();
        if (gained < NeedsPath && isOnRoad && !own.NeedsPath)
            own.NextSearch = now;
        if (gained < NeedsPause)
            own.PauseEnd = now + Pause;
    }

    void EndPause(Chunk chunk, int i, ref WalkProgress own)
    {
        if (now < own.PauseEnd)
            return;
        own.PauseEnd = 0;
        own.StartAnew(own.Towards);
        if (own.LastPause is { } last && Vector3.Distance(last, own.Place) < SamePlace)
            PlannedPath.TurnBack(chunk, i);
        own.LastPause = own.Place;
    }

    readonly ref struct PlacesToGetTo(Chunk chunk)
    {
        readonly ReadOnlySpan<DestinationComponent> targets = chunk.Read<DestinationComponent>();
        readonly ReadOnlySpan<NavAgentSteeringComponent> steerings = chunk.Read<NavAgentSteeringComponent>();
        readonly ReadOnlySpan<AntistuckDestinationComponent> escapes = chunk.Read<AntistuckDestinationComponent>();
        readonly bool hasMesh = chunk.Has<NavAgentTag>();

        /// <inheritdoc cref="WalkProgress.Towards"/>
        public Vector3 this[int i] => !escapes.IsEmpty ? escapes[i].Destination
            : hasMesh ? steerings[i].NextPlace(targets[i].Value)
            : targets[i].Value;
    }
}
