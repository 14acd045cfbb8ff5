/*
 * Carries out requests for another car sound, in two steps. CarUpdateSoundSystem takes cars with
 * CarUpdateSound enabled, gives up the old sound entity, has a new one created through a command
 * buffer and sets WaitForInit. Once the new entity exists, CarInitSoundSystem finds it by its tag,
 * stores it in the car's CarSoundData and clears WaitForInit.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Sound;

/// <summary>Replaces a car's sound entity when the car needs another sound.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class CarUpdateSoundSystem : BeginSimulationSystemBase
{
    Query cars = null!, template = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        template = SoundExtension.GetSoundQuery(Entities, SoundType.TrackingVehicle);
        cars = Entities.Query().All<CarUpdateSound, HasSoundTag>().All<CarModelComponent, CarSoundData>();
        RunsOnlyWith(cars);
        RunsOnlyWith<CarSharedDataConfigReference>();
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<CarSharedDataConfigReference>().Config;
        foreach (var chunk in cars)
        {
            var models = chunk.Read<CarModelComponent>();
            var sounds = chunk.Write<CarSoundData>();
            var updates = chunk.Enabled<CarUpdateSound>();
            foreach (var i in chunk)
            {
                Switch(chunk.Entities[i], ref sounds[i], config, models[i].Value);
                // The request is used up even if Switch returned early.
                updates[i] = false;
            }
        }
    }

    void Switch(Entity car, ref CarSoundData sound, CarSharedConfig config, int model)
    {
        // The type alone isn't enough: a silenced car keeps its CarSoundType but has no entity,
        // and needs a new one.
        var isPlaying = sound.SoundEntity != Entity.Null && sound.CarSoundType == sound.NewCarSoundType;
        if (isPlaying || sound.WaitForInit)
            return;
        sound.CarSoundType = sound.NewCarSoundType;
        if (sound.SoundEntity != Entity.Null)
            PoolEntityUtils.DestroyEntity(GetCommandBuffer(), sound.SoundEntity);
        var id = CarSharedConfigUtils.GetSoundID(config, model, sound.NewCarSoundType);
        // A negative id means that there is no sound of this type. The car stays silent, and
        // WaitForInit stays false because no entity will arrive.
        if (id < 0)
        {
            sound.SoundEntity = Entity.Null;
            return;
        }
        var created = SoundExtension.CreateTrackedSoundEntity(GetCommandBuffer(), template.Single(), id, car);
        // The car can't refer to the new entity yet, so the entity refers to the car instead.
        GetCommandBuffer().Set(created, new CarInitSoundEntity { VehicleEntity = car });
        sound.WaitForInit = true;
    }
}

/// <summary>Stores new sound entities in the <see cref="CarSoundData"/> of their cars.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class CarInitSoundSystem : EntitySystem
{
    Query sounds = null!;

    protected override void OnCreate()
    {
        sounds = Entities.Query().All<CarInitSoundEntityTag, CarInitSoundEntity>().Off<PooledEventTag>();
        RunsOnlyWith(sounds);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in sounds)
        {
            var links = chunk.Write<CarInitSoundEntity>();
            var isNew = chunk.Enabled<CarInitSoundEntityTag>();
            var pooled = chunk.Enabled<PooledEventTag>();
            foreach (var i in chunk)
            {
                if (links[i].Initialized)
                    continue;
                links[i].Initialized = true;
                // The car may have gone since the request. Its sound is then given back to the
                // pool, as no car would ever release it.
                if (!Entities.Has<CarSoundData>(links[i].VehicleEntity))
                {
                    pooled[i] = true;
                    continue;
                }
                ref var sound = ref Entities.Write<CarSoundData>(links[i].VehicleEntity);
                sound.SoundEntity = chunk.Entities[i];
                sound.WaitForInit = false;
                // Takes the entity out of this system's query.
                isNew[i] = false;
            }
        }
    }
}
