using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Sound;

/// <summary>A car's current sound and its next one. Written by the car sound systems.</summary>
public struct CarSoundData
{
    /// <summary>Entity.Null while the car is silent.</summary>
    public Entity SoundEntity;
    public CarSoundType CarSoundType;
    public CarSoundType NewCarSoundType;

    /// <summary>Whether a new sound entity is being created.</summary>
    public bool WaitForInit;
}

/// <summary>While enabled, the car's sound is to change to <see cref="CarSoundData.NewCarSoundType"/>.</summary>
public struct CarUpdateSound;

/// <summary>Enabled while the car may make sounds.</summary>
public struct HasSoundTag;

public struct CarHornComponent
{
    /// <summary>Until this world time the driver doesn't use the horn.</summary>
    public float NextHornTime;
}

/// <summary>Links a new sound entity to its car, whose <see cref="CarSoundData"/> doesn't refer to it yet.</summary>
public struct CarInitSoundEntity
{
    public Entity VehicleEntity;
    public bool Initialized;
}

/// <summary>Enabled until the car's <see cref="CarSoundData"/> refers to this sound entity.</summary>
public struct CarInitSoundEntityTag;

/// <summary>Gives the cars of a template their sounds.</summary>
public sealed class CarSoundAuthoring : SceneComponent;

sealed class CarSoundAuthoringBaker : Baker<CarSoundAuthoring>
{
    protected override void Bake(CarSoundAuthoring authored)
    {
        var car = GetEntity();
        AddComponent<CarSoundData>(car);
        AddComponent<CarHornComponent>(car);
        Entities.AddDisabled<CarUpdateSound>(car);
        Entities.AddDisabled<HasSoundTag>(car);
    }
}
