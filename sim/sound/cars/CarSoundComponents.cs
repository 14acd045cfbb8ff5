using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Sound;

/// <summary>On cars: the sound that the car makes now, and the one that it is to make. Written by the car sound systems.</summary>
public struct CarSoundData
{
    /// <summary>None while the car is silent.</summary>
    public Entity SoundEntity;
    public CarSoundType CarSoundType;
    public CarSoundType NewCarSoundType;

    /// <summary>A new sound entity is on its way.</summary>
    public bool WaitForInit;
}

/// <summary>Enabled, it asks for <see cref="CarSoundData.NewCarSoundType"/>.</summary>
public struct CarUpdateSound;

/// <summary>Enabled while the car may be heard.</summary>
public struct HasSoundTag;

public struct CarHornComponent
{
    /// <summary>World time before which the driver doesn't think of the horn again.</summary>
    public float NextHornTime;
}

/// <summary>On a car's sound: the car that has yet to learn of it.</summary>
public struct CarInitSoundEntity
{
    public Entity VehicleEntity;
    public bool Initialized;
}

/// <summary>Enabled until the car knows of its sound.</summary>
public struct CarInitSoundEntityTag;

/// <summary>Lets the cars of a template be heard.</summary>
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
