using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Sound;

namespace Streethaul.Tests.Sim;

static class CitySoundsOfDrive
{
    /// <summary>All sounds that are heard, except those of the truck, the interface and the music.</summary>
    public static IEnumerable<Voice> HeardIn(Host host)
    {
        var sources = host.FindAll<AudioSourceBehaviour>().Select(source => source.audioSource.InstanceId).ToHashSet();
        return SoundWorld.Of(host).Take().Voices.Where(voice => sources.Contains(voice.Id));
    }

    /// <summary>Adds the sound entities and settings that the city of a drive bakes.</summary>
    public static void AddTo(EntityWorld world)
    {
        using var host = new Host();
        SceneObject authored = null!;
        host.Load("Street", scene => CitySoundServices.Author(authored = scene.Create("EntitySubScene")));
        using var baking = new SceneBaking(typeof(SoundEntityAuthoring).Assembly);
        baking.Bake(authored);
        world.Entities.CopyFrom(baking.Finish());
    }
}
