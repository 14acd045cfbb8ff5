namespace Streethaul.Sim.Samples;

/// <summary>Has the engine of a car template smoke when the car is hit.</summary>
public sealed class CarDamageEngineAuthoring : SceneComponent
{
    public Vector3 engineDamageVfxOffset = new(0, 1.2f, 1.5f);
}

sealed class CarDamageEngineBaker : Baker<CarDamageEngineAuthoring>
{
    protected override void Bake(CarDamageEngineAuthoring authored) =>
        AddComponent(GetEntity(), new EngineDamageBakingData { CurrentState = -1, SpawnOffset = authored.engineDamageVfxOffset });
}
