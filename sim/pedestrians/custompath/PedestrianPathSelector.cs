using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets the user click a pedestrian and send him to a node.</summary>
public sealed class PedestrianPathSelector : PathSelectorBase
{
    /// <summary>
    /// The pedestrians who were waiting to cross a road when they were told to stand still. Each has the node on the far side of that
    /// road.
    /// </summary>
    readonly Dictionary<Entity, Entity> farSides = [];

    public override EntitySelectionService.EntityType EntityType => EntitySelectionService.EntityType.Pedestrian;
    public override bool CustomDestinationAvailable => false;

    protected override void ChangeIdleState(Entity entity, bool isIdle)
    {
        RememberKerb(entity);
        if (isIdle && Leader.Of(EntityManager, entity) is RestLeader)
            RestLeader.End(EntityManager, entity);
        var next = isIdle ? ActionState.Idle
            : ForgetKerb(entity) ? ActionState.WaitForGreenLight
            : ActionState.MovingToNextTargetPoint;
        EntityManager.SetEnabled<IdleTag>(entity, next != ActionState.MovingToNextTargetPoint);
        EntityManager.TryToSetNextState(entity, next, force: true);
    }

    void RememberKerb(Entity entity)
    {
        var next = EntityManager.Read<NextStateComponent>(entity);
        // Somebody who was sent away from the kerb is about to walk.
        if (!EntityManager.Read<StateComponent>(entity).HasActionState(next, ActionState.WaitForGreenLight)
            || next.HasNextState(ActionState.MovingToNextTargetPoint))
            return;
        foreach (var removed in farSides.Keys.Where(pedestrian => !EntityExist(pedestrian)))
            farSides.Remove(removed);
        farSides[entity] = EntityManager.Read<DestinationComponent>(entity).DestinationNode;
    }

    /// <summary>
    /// Forgets the kerb at which the pedestrian waits to cross the road. Returns true if he goes on waiting there, because he wasn't sent
    /// elsewhere.
    /// </summary>
    bool ForgetKerb(Entity entity) =>
        farSides.Remove(entity, out var farSide) && EntityManager.Read<DestinationComponent>(entity).DestinationNode == farSide;

    protected override bool EntityExist(Entity entity) => EntityManager.Has<PedestrianMovementSettings>(entity);
}
