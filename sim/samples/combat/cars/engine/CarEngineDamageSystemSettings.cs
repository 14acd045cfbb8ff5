namespace Streethaul.Sim.Samples;

/// <summary>What damaged engines show, by how much health the car has lost.</summary>
public sealed class CarEngineDamageSystemSettings : SyncConfigBase
{
    public sealed class CarEngineDamagedState(float minHp, float maxHp)
    {
        // Shares of lost health.
        public float MinHp = minHp;
        public float MaxHp = maxHp;

        /// <summary>Makes an object with an <see cref="EntityTrackerAuthoring"/> that can be pooled.</summary>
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
