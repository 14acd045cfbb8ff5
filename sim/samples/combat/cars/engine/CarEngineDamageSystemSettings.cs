namespace Streethaul.Sim.Samples;

/// <summary>The effects of damaged engines, such as smoke, by the share of health that a car has lost.</summary>
public sealed class CarEngineDamageSystemSettings : SyncConfigBase
{
    public sealed class CarEngineDamagedState(float minHp, float maxHp)
    {
        // The state applies while the share of lost health lies between these values: 0 is an undamaged car, 1 a destroyed one.
        public float MinHp = minHp;
        public float MaxHp = maxHp;

        /// <summary>
        /// Makes the object that shows the effect. It needs an <see cref="EntityTrackerAuthoring"/>, and must work with a pool.
        /// </summary>
        public Template? Template;
    }

    public bool engineDamageEnabled = true;
    public List<CarEngineDamagedState> damagedStates = [new(0.05f, 0.2f), new(0.2f, 0.6f), new(0.6f, 1)];
}

sealed class CarEngineDamageSystemSettingsBaker : Baker<CarEngineDamageSystemSettings>
{
    protected override void Bake(CarEngineDamageSystemSettings authored)
    {
        var entity = CreateAdditionalEntity();
        var templates = AddBuffer<EngineStateElement>(entity);
        foreach (var state in authored.damagedStates)
            templates.Add(new EngineStateElement { Template = Baking.BakeTemplate(state.Template, authored.Object) });
        AddComponent(entity, new EngineStateSettingsHolder
        {
            SettingsReference = new EngineStateSettings
            {
                EngineDamageEnabled = authored.engineDamageEnabled,
                Settings = [.. authored.damagedStates.Select(static state => new EngineStateData(state.MinHp, state.MaxHp))],
            },
        });
    }
}
