using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Makes cars that reach a node of an area queue, enter, wait or leave.</summary>
[RunsIn<TrafficAreaSimulationGroup>]
public sealed class TrafficAreaProcessNodeSystem : BeginSimulationSystemBase
{
    Query nodes = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        RunsOnlyWith(nodes = Entities.Query()
            .All<TrafficAreaProcessEnteredNodeTag, TrafficAreaEntryNodeComponent, TrafficNodeSettingsComponent, TrafficAreaNode>());
    }

    protected override void OnUpdate()
    {
        var commands = GetCommandBuffer();
        foreach (var chunk in nodes)
        {
            var entries = chunk.Write<TrafficAreaEntryNodeComponent>();
            foreach (var i in chunk)
            {
                if (Entities.Has<TrafficStateComponent>(entries[i].TrafficEntity))
                    Process(
                        commands,
                        entries[i].TrafficEntity,
                        chunk.Read<TrafficAreaNode>()[i],
                        chunk.Read<TrafficNodeSettingsComponent>()[i].TrafficNodeType);
                entries[i].TrafficEntity = Entity.Null;
                commands.SetEnabled<TrafficAreaProcessEnteredNodeTag>(chunk.Entities[i], false);
            }
        }
    }

    void Process(EntityCommandBuffer commands, Entity car, TrafficAreaNode node, TrafficNodeType nodeType)
    {
        var isNew = !Entities.Has<TrafficAreaLinked>(car);
        var area = node.AreaEntity;
        if (node.TrafficAreaNodeType == TrafficAreaNodeType.Exit)
        {
            if (!isNew)
                Leave(commands, car, area);
            return;
        }
        if (isNew)
            Link(commands, car, area);
        switch (node.TrafficAreaNodeType)
        {
            case TrafficAreaNodeType.Default:
                if (isNew)
                    AddInside(commands, area, car);
                if (Entities.Has<TrafficAreaHasExitParkingOrderTag>(area) && nodeType == TrafficNodeType.Parking)
                    commands.SetEnabled<TrafficWaitForExitTag>(car, true);
                break;
            case TrafficAreaNodeType.Enter:
                Entities.Buffer<TrafficAreaEnterCarQueueElement>(area).Add(new(car));
                AskToEnter(commands, area);
                break;
            case TrafficAreaNodeType.Queue:
                if (isNew)
                {
                    Entities.Buffer<TrafficAreaEnterCarQueueElement>(area).Insert(0, new(car));
                    AskToEnter(commands, area);
                }
                EnterOrWait(commands, area, car);
                break;
        }
    }

    static void Link(EntityCommandBuffer commands, Entity car, Entity area)
    {
        commands.Add<TrafficAreaAlignedTag>(car);
        commands.Add(car, new TrafficAreaLinked { AreaEntity = area });
        commands.AddDisabled<TrafficWaitForExitTag>(car);
        commands.AddDisabled<TrafficMovingToExitTag>(car);
        commands.AddDisabled<TrafficWaitForEnterAreaTag>(car);
    }

    /// <summary>The car keeps <see cref="TrafficAreaLinked"/> until it has been taken out of the area's queues.</summary>
    void Leave(EntityCommandBuffer commands, Entity car, Entity area)
    {
        Entities.Write<TrafficAreaLinked>(car).HasOnlyPassed = Entities.Has<TrafficAreaHasExitParkingOrderTag>(area)
            && !Entities.IsEnabled<TrafficMovingToExitTag>(car);
        RemoveAreaComponents(commands, car);
    }

    internal static void RemoveAreaComponents(EntityCommandBuffer commands, Entity car)
    {
        commands.Remove<TrafficAreaAlignedTag>(car);
        commands.Remove<TrafficWaitForExitTag>(car);
        commands.Remove<TrafficMovingToExitTag>(car);
        commands.Remove<TrafficWaitForEnterAreaTag>(car);
    }

    static void AskToEnter(EntityCommandBuffer commands, Entity area)
    {
        commands.SetEnabled<TrafficAreaProcessingEnterQueueTag>(area, true);
        commands.SetEnabled<TrafficAreaUpdateLockStateTag>(area, true);
    }

    void AddInside(EntityCommandBuffer commands, Entity area, Entity car)
    {
        Entities.Buffer<TrafficAreaExitCarQueueElement>(area).Add(new(car));
        commands.SetEnabled<TrafficAreaProcessingExitQueueTag>(area, true);
    }

    void EnterOrWait(EntityCommandBuffer commands, Entity area, Entity car)
    {
        if (Entities.Read<TrafficAreaComponent>(area).ExitCarCount == 0)
        {
            if (Entities.Buffer<TrafficAreaEnterCarQueueElement>(area).Remove(new(car)))
                commands.SetEnabled<TrafficAreaUpdateLockStateTag>(area, true);
            AddInside(commands, area, car);
            return;
        }
        Entities.Write<TrafficStateComponent>(car).AddIdleState(commands, car, TrafficIdleState.WaitForEnterArea);
        commands.SetEnabled<TrafficWaitForEnterAreaTag>(car, true);
    }
}
