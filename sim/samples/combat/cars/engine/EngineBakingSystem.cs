/*
 * Turns the baking-only engine data of car templates into the EngineDamageData that remains at run
 * time, starting in state -1, undamaged.
 */
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples;

/// <summary>Enables engine damage on car templates, if the scene's settings ask for it.</summary>
[RunsIn<BakingSystemGroup>]
public sealed class EngineBakingSystem : BakingSystem
{
    Query templates = null!;

    protected override void OnCreate()
    {
        RunsOnlyWith(templates = Entities.Query().All<EngineDamageBakingData>().WithTemplates());
        RunsOnlyWith<TrafficGeneralSettingsReference>();
    }

    protected override void OnUpdate()
    {
        if (!IsEnabledBySettings)
            return;
        foreach (var car in templates.ToArray())
            Entities.Add(car, new EngineDamageData(Entities.Read<EngineDamageBakingData>(car)));
    }

    /// <summary>
    /// A scene without engine states counts as switched off. The traffic settings are read without
    /// such a test because OnCreate already requires them.
    /// </summary>
    bool IsEnabledBySettings =>
        Entities.TryGetSingleton(out EngineStateSettingsHolder states)
        && states.SettingsReference.EngineDamageEnabled
        && Entities.Singleton<TrafficGeneralSettingsReference>().Config.CarVisualDamageSystemSupport;
}
