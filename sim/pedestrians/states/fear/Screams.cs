using Streethaul.Sim.Culling;
using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Marks the sound entity of a scream.</summary>
public struct ScreamSoundTag;

/// <summary>Lets a few frightened pedestrians scream, if the world has sounds and a <see cref="ScaryTriggerConfig"/>.</summary>
sealed class Screams(EntityManager entities)
{
    const float LongestScream = 2; // seconds
    const uint DelaySeed = 1337;

    readonly Query sounding = entities.Query().Present<ScreamSoundTag>();
    readonly Query templates = SoundExtension.GetSoundQuery(entities, SoundType.Tracking);
    ScaryTriggerConfig? config;
    Entity template;
    float now;
    int count;

    public void Begin(float time)
    {
        config = entities.HasSingleton<ScaryTriggerConfigReference>() ? entities.Singleton<ScaryTriggerConfigReference>().Config : null;
        now = time;
        count = sounding.Count;
        template = templates.IsEmpty ? Entity.Null : templates.Single();
    }

    public void TryToScream(EntityCommandBuffer commands, Entity person, Vector3 position)
    {
        if (config is not { HasScreamSound: true } || template == Entity.Null || count >= config.ScreamEntityLimit)
            return;
        if (!entities.Has<InViewOfCameraTag>(person) || !entities.IsEnabled<InViewOfCameraTag>(person))
            return;
        var seed = VantrelMathematicsExtension.GetSeed(now, person.Index, position, 0);
        if (!VantrelMathematicsExtension.ChanceDropped(config.ChanceToScream, new XorShift(seed)))
            return;
        if (config.ScreamSoundId < 0)
        {
            Log.Error("Scream sound not found.");
            return;
        }
        count++;
        var scream = SoundExtension.CreateTrackedSoundEntity(commands, template, config.ScreamSoundId, person);
        var delay = new XorShift(unchecked(seed + DelaySeed * (uint)person.Index))
            .NextFloat(config.MinScreamDelay, config.MaxScreamDelay);
        commands.Add<ScreamSoundTag>(scream);
        commands.Add(scream, new SoundDelayData { Duration = delay });
        // Without an end time the scream would count until its pedestrian is removed.
        commands.Add(scream, new LifeTimeComponent { DestroyTimeStamp = now + delay + LongestScream });
    }
}
