namespace Streethaul.Sim.Samples;

/// <summary>Makes the engine smoke when a car of this template is damaged.</summary>
public sealed class CarDamageEngineAuthoring : SceneComponent
{
    /// <summary>Where the smoke rises, in metres along the car's axes.</summary>
    public Vector3 engineDamageVfxOffset = new(0, 1.2f, 1.5f);
}

sealed class CarDamageEngineBaker : Baker<CarDamageEngineAuthoring>
{
    protected override void Bake(CarDamageEngineAuthoring authored) =>
        AddComponent(GetEntity(), new EngineDamageBakingData { CurrentState = -1, SpawnOffset = authored.engineDamageVfxOffset });
}
