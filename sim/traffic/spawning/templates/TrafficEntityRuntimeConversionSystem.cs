namespace Streethaul.Sim.Traffic;

/// <summary>Converts the templates of a scene once, right after its start, unless they were converted when it was baked.</summary>
[CreatedOnRequest]
[RunsIn<InitializationSystemGroup>(OrderFirst = true)]
public sealed class TrafficEntityRuntimeConversionSystem : SimpleSystemBase
{
    Query templates = null!;

    protected override void OnCreate()
    {
        templates = Entities.Query().All<EntityTemplate, TrafficTag>().Absent<TrailerSubEntity>().WithTemplates();
        RunsOnlyWith(templates);
        RunsOnlyWith<TrafficGeneralSettingsReference>();
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        Enabled = false;
        if (Entities.Singleton<TrafficGeneralSettingsReference>().Config.EntityBakingType == EntityBakingType.Runtime)
            TrafficEntityBakingUtils.BakeAll(Entities, templates);
    }
}
