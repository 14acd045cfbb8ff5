namespace Streethaul.Sim.Pedestrians;

public static class AreaTriggerUtils
{
    /// <summary>Starts the effect of a trigger area on a pedestrian.</summary>
    public static void AddTrigger(EntityCommandBuffer commands, TriggerConfig config, Entity person, in AreaTriggerInfo trigger)
    {
        if (trigger.TriggerAreaType == TriggerAreaType.FearPointTrigger)
        {
            commands.Add(person, new ProcessScaryRunningTag { TriggerPosition = trigger.TriggerPosition });
            commands.SetEnabled<ProcessScaryRunningTag>(person, true);
            commands.Add<ScaryRunningTag>(person);
            commands.SetEnabled<ScaryRunningTag>(person, false);
        }
        commands.Add<HasImpactTriggerTag>(person);
        var type = (int)trigger.TriggerAreaType;
        var duration = type < config.TriggerDataConfigs.Count ? config.TriggerDataConfigs[type].ImpactTriggerDuration : 0;
        if (duration > 0)
            commands.Add(person, new ImpactTriggerData { Duration = duration });
    }
}
