using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

// Notice that somebody has stood up. Which of them does depends on what shows him.

/// <summary>Nobody sees him, so he has.</summary>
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
        foreach (Chunk chunk in people)
        {
            var seats = chunk.Write<SeatSlotLinkedComponent>();
            var waits = chunk.Enabled<BenchWaitForExitTag>();
            foreach (int i in chunk)
            {
                seats[i].Exited = true;
                waits[i] = false;
            }
        }
    }
}

/// <summary>A crowd skin plays one of the movements again.</summary>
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
        foreach (Chunk chunk in people)
        {
            var seats = chunk.Write<SeatSlotLinkedComponent>();
            var animators = chunk.Read<SkinAnimatorData>();
            var waits = chunk.Enabled<BenchWaitForExitTag>();
            foreach (int i in chunk)
            {
                if (!movements.Contains(animators[i].CurrentAnimationHash))
                    continue;
                seats[i].Exited = true;
                waits[i] = false;
            }
        }
    }
}

/// <summary>The animator of a scene object no longer sits or gets up.</summary>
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
        foreach (Chunk chunk in people)
        {
            var seats = chunk.Write<SeatSlotLinkedComponent>();
            var animators = chunk.Read<AnimatorRef>();
            var waits = chunk.Enabled<BenchWaitForExitTag>();
            foreach (int i in chunk)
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

/// <summary>Gives back the seats of those who are gone.</summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class BenchCleanSystem : CleanupSystem<SeatSlotLinkedComponent>
{
    protected override Query Choose(Query holders) => holders.Absent<PoolableTag>();

    protected override void GiveBack(Entity holder, SeatSlotLinkedComponent seat) => BenchUtils.Leave(Entities, holder, seat.SeatEntity);
}
