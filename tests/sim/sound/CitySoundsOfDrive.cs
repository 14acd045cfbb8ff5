using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Sound;

namespace Streethaul.Tests.Sim;

static class CitySoundsOfDrive
{
    /// <summary>Everything but the truck, the interface and the music.</summary>
    public static IEnumerable<Voice> HeardIn(Host host)
    {
        var sources = host.FindAll<AudioSourceBehaviour>().Select(source => source.audioSource.InstanceId).ToHashSet();
        return SoundWorld.Of(host).Take().Voices.Where(voice => sources.Contains(voice.Id));
    }

    /// <summary>All that a drive's city has baked of its sounds: their templates, how often drivers honk, how people murmur.</summary>
    public static void AddTo(EntityWorld world)
    {
        using var host = new Host();
        SceneObject authored = null!;
        host.Load("Street", scene => SoundOfDrive.Author(authored = scene.Create("EntitySubScene")));
        using var baking = new SceneBaking(typeof(SoundEntityAuthoring).Assembly);
        baking.Bake(authored);
        world.Entities.CopyFrom(baking.Finish());
    }
}
