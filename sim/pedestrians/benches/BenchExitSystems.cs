using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

// The first three systems notice that a pedestrian has stood up from a bench. One is for those who aren't drawn, the others are for the two
// kinds of skin.

/// <summary>A pedestrian who isn't drawn plays no animation, so he counts as standing at once.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class BenchWaitForExitNoSkinSystem : EntitySystem
{
    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query().All<BenchWaitForExitTag, SeatSlotLinkedComponent>().None<HasSkinTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in people)
        {
            var seats = chunk.Write<SeatSlotLinkedComponent>();
            var waits = chunk.Enabled<BenchWaitForExitTag>();
            foreach (var i in chunk)
            {
                seats[i].Exited = true;
                waits[i] = false;
            }
        }
    }
}

/// <summary>A pedestrian with a crowd skin has stood up when he plays an idle, walking or running animation again.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class BenchWaitForExitGPUSkinSystem : EntitySystem
{
    static readonly int[] movements = [NameHash.Of("Idle"), NameHash.Of("Walking"), NameHash.Of("Running")];

    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<BenchWaitForExitTag, GPUSkinTag, HasSkinTag, SkinAnimatorData>()
            .All<SeatSlotLinkedComponent>()
            .None<HasAnimTransitionTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in people)
        {
            var seats = chunk.Write<SeatSlotLinkedComponent>();
            var animators = chunk.Read<SkinAnimatorData>();
            var waits = chunk.Enabled<BenchWaitForExitTag>();
            foreach (var i in chunk)
            {
                if (!movements.Contains(animators[i].CurrentAnimationHash))
                    continue;
                seats[i].Exited = true;
                waits[i] = false;
            }
        }
    }
}

/// <summary>A pedestrian with a scene object has stood up when the sitting layer of its animator is empty.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>]
public sealed class BenchWaitForExitLegacySkinSystem : EntitySystem
{
    const int AnimatorLayerSitIndex = 1;

    static readonly int atRest = NameHash.Of("Empty");

    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query().All<BenchWaitForExitTag, SeatSlotLinkedComponent, AnimatorRef>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in people)
        {
            var seats = chunk.Write<SeatSlotLinkedComponent>();
            var animators = chunk.Read<AnimatorRef>();
            var waits = chunk.Enabled<BenchWaitForExitTag>();
            foreach (var i in chunk)
            {
                if (animators[i].Value is not { IsDestroyed: false } animator
                    || animator.GetCurrentState(AnimatorLayerSitIndex).Hash != atRest)
                    continue;
                seats[i].Exited = true;
                waits[i] = false;
            }
        }
    }
}

/// <summary>
/// Releases the seats of pedestrians who were removed, or who no longer come because they were turned back. Those who find somebody
/// standing before their seat leave. They could never reach it, and would circle round him.
/// </summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class BenchCleanSystem : CleanupSystem<SeatSlotLinkedComponent>
{
    const float Touch = 0.5f; // metres

    protected override Query Choose(Query holders) => holders.Absent<SeatAchievedTargetTag>();

    /// <summary>A pedestrian may keep his seat while he walks to it. Once he has begun to sit down, he isn't checked.</summary>
    protected override bool IsEntitled(Entity holder, SeatSlotLinkedComponent seat) =>
        Entities.TryRead(holder, out DestinationComponent destination)
        && destination.DestinationNode == seat.SeatEntity
        && !SomebodyStandsAt(seat.EnterSeatPosition, holder);

    bool SomebodyStandsAt(Vector3 place, Entity pedestrian)
    {
        if (!Entities.TryGetSingleton(out NpcHashMapSystem.Singleton people))
            return false;
        foreach (var key in GroundCells.Around(place))
            foreach (ref readonly var other in people.NpcMultiHashMap[key])
                if (!other.Walks
                    && other.Entity != pedestrian
                    && Leader.Of(Entities, other.Entity) is not BenchLeader
                    && Vector3.Distance(other.Position, place) < Touch)
                    return true;
        return false;
    }

    protected override void Release(Entity holder, SeatSlotLinkedComponent seat)
    {
        if (Entities.Has<DestinationComponent>(holder))
            GetCommandBuffer().Run(holder, BenchLeader.SendAway);
        else
            BenchUtils.Leave(Entities, holder, seat.SeatEntity);
    }
}
