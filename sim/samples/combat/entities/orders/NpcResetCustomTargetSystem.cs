/*
 * Carries out ResetNpcCustomDestinationTag by recording the removal of a character's destination,
 * its arrival mark, or both, together with the tag itself. One query serves each of the two
 * components, and RemoveOrder handles both alike.
 */
namespace Streethaul.Sim.Samples;

/// <summary>Removes the destinations of characters on request, before and after their arrival.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class NpcResetCustomTargetSystem : BeginSimulationSystemBase
{
    Query walking = null!, arrived = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        walking = Entities.Query().All<ResetNpcCustomDestinationTag, NpcCustomDestinationComponent>();
        arrived = Entities.Query().All<ResetNpcCustomDestinationTag, NpcCustomReachComponent>();
        // Any lets the system run if either component is there. A tag without both matches neither
        // loop and is left alone.
        RunsOnlyWith(Entities.Query().All<ResetNpcCustomDestinationTag>().Any<NpcCustomDestinationComponent, NpcCustomReachComponent>());
    }

    protected override void OnUpdate()
    {
        RemoveOrder<NpcCustomDestinationComponent>(walking);
        RemoveOrder<NpcCustomReachComponent>(arrived);
    }

    void RemoveOrder<T>(Query characters)
    {
        foreach (var chunk in characters)
            foreach (var i in chunk)
            {
                GetCommandBuffer().Remove<T>(chunk.Entities[i]);
                // The tag goes along with the order, so that one request doesn't also cancel a
                // later destination.
                GetCommandBuffer().Remove<ResetNpcCustomDestinationTag>(chunk.Entities[i]);
            }
    }
}
