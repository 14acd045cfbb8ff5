/*
 * Checks the list of sounds and the service that plays loops on pooled audio sources. Apart from
 * the test of the list, each test starts the service with one source for loops, so a source that
 * is not given back shows up as a missing voice in the next step. Loops come from two sides, from
 * scene objects through PlayLoop and from sound entities of the world, and both draw on that
 * source. Templates have to be baked and copied into the world before a sound entity is created.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Sound;
using Xunit;

namespace Streethaul.Tests.Sim;

public class SoundServiceTest
{
    const int Siren = 3;

    [Fact]
    public void A_list_of_sounds_has_neither_duplicates_nor_gaps()
    {
        var sounds = new SoundDataContainer();
        var horn = new SoundData { Id = 1 };
        // Tuple elements are evaluated from left to right, so the first call adds the horn and the
        // second is refused as a duplicate.
        Assert.Equal((true, false), (sounds.AddSoundData(horn), sounds.AddSoundData(horn)));
        // The null goes straight into the underlying list, past AddSoundData, to give ClearNull a
        // gap to remove.
        sounds.soundDatas.Add(null!);
        sounds.ClearNull();
        Assert.Same(horn, Assert.Single(sounds.Sounds));
        Assert.Equal((true, false, false), (sounds.RemoveSoundData(horn), sounds.RemoveSoundData(horn), sounds.HasSoundData(horn)));
    }

    [Fact]
    public void A_siren_stays_with_its_car_until_it_is_switched_off()
    {
        using var host = new Host();
        var sounds = StartOn(host);
        var car = host.ActiveScene!.Create("car");
        // The pool has a single source: a second siren has to wait for the first to end.
        for (var call = 0; call < 2; call++)
        {
            sounds.PlayLoop(Siren, car, car.Transform);
            // Asking again for a loop that the car already plays must not start a second voice,
            // which the check for a single voice below would notice.
            sounds.PlayLoop(Siren, car, car.Transform);
            // The car moves after the loop has begun, to (30, 0, 0) in the first round and (30, 0,
            // 10) in the second, so the voice has to follow it.
            car.Transform.Position = new Vector3(30, 0, 10 * call);
            host.Step(2);
            var voice = Assert.Single(Voices(host));
            Assert.Equal(car.Transform.Position, voice.Position);
            sounds.ChangeVolume(0);
            host.Step(0.02f);
            // This holds both if a muted voice is still listed with volume 0 and if it is no
            // longer listed.
            Assert.All(Voices(host), quiet => Assert.Equal(0, quiet.Volume));
            // The volume belongs to the service, not to the siren, so it is restored for the
            // second round.
            sounds.ChangeVolume(1);

            sounds.StopLoop(car);
            host.Step(0.02f);
            Assert.Empty(Voices(host));
        }
        Assert.Empty(host.LogLines.Errors);
    }

    [Fact]
    public void A_siren_goes_on_although_a_car_has_just_left_its_audio_source()
    {
        using var host = new Host();
        var sounds = StartOn(host);
        var world = DefaultWorldHolder.Of(host);
        world.GetOrCreate<VantrelSoundInitSystem>().Initialize(sounds);
        world.CreateAndAddSystemManaged<PoolHybridEntitySystem>();
        using var baking = new SceneBaking(typeof(SoundEntityAuthoring).Assembly);
        baking.Bake(host.ActiveScene!.Create("Templates").Add<SoundEntityAuthoring>().Object);
        world.Entities.CopyFrom(baking.Finish());
        var engine = SoundExtension.CreateTrackedSoundEntity(world.Entities, Siren, Entity.Null);
        host.Step(0.02f);
        Assert.Single(Voices(host));
        // Destroying the sound entity frees the only source, which the car below then needs.
        PoolEntityUtils.DestroyEntity(world.Entities, engine);
        host.Step(0.02f);
        Assert.Empty(Voices(host));

        var car = host.ActiveScene.Create("car");
        sounds.PlayLoop(Siren, car, car.Transform);
        // Several frames pass, so that anything still left over from the destroyed entity has the
        // time to stop the car's siren wrongly.
        for (var frame = 0; frame < 3; frame++)
            host.Step(0.02f);
        Assert.Single(Voices(host));
    }

    [Fact]
    public void Engines_are_heard_again_after_the_audio_sources_were_switched_off_for_a_while()
    {
        using var host = new Host();
        var sounds = StartOn(host);
        var world = DefaultWorldHolder.Of(host);
        world.GetOrCreate<VantrelSoundInitSystem>().Initialize(sounds);
        using var baking = new SceneBaking(typeof(SoundEntityAuthoring).Assembly);
        baking.Bake(host.ActiveScene!.Create("Templates").Add<SoundEntityAuthoring>().Object);
        world.Entities.CopyFrom(baking.Finish());
        var sources = host.ActiveScene.Roots.SelectMany(o => o.GetInChildren<ObjectPool>(true)).ToArray();
        // Without this check, Switch could loop over nothing and the test would prove little.
        Assert.NotEmpty(sources);
        // With true, the engine starts while the sources are on, and they go off and on again.
        // With false, it starts unheard, is heard once they are on, and is destroyed while they
        // are off. The order covers each change between the two cases, and false twice in a row.
        foreach (var isOn in (bool[])[true, false, false, true])
        {
            Switch(isOn);
            var engine = SoundExtension.CreateTrackedSoundEntity(world.Entities, Siren, Entity.Null);
            host.Step(0.02f);
            Assert.Equal(isOn ? 1 : 0, Voices(host).Count);
            Switch(!isOn);
            Switch(true);
            host.Step(0.02f);
            Assert.Single(Voices(host));
            Switch(isOn);
            world.Entities.Destroy(engine);
            host.Step(0.02f);
            Assert.Empty(Voices(host));
        }

        void Switch(bool on)
        {
            foreach (var pool in sources)
                pool.Object.SetActive(on);
            host.Step(0.02f);
        }
        Assert.Empty(host.LogLines.Errors);
    }

    /// <summary>Starts a service with a single audio source for loops.</summary>
    static BuiltInSoundService StartOn(Host host)
    {
        BuiltInSoundService sounds = null!;
        host.Load("Street", scene =>
        {
            var o = scene.Create("sounds");
            sounds = o.Add<BuiltInSoundService>(s =>
            {
                // The list begins with a null, so the service also has to cope with a gap in its
                // data.
                s.soundDataContainer = new()
                {
                    soundDatas = [null!, new() { Id = Siren, Loop = true, AudioClip = new AudioClip("siren", 22050, 1, new short[22050]) }]
                };
                s.builtInSoundFactory = o.Add<BuiltInSoundFactory>(f => f.poolSize = 1);
                s.oneShotSoundFactory = o.Add<BuiltInSoundFactory>(f => f.poolSize = 1);
            });
        });
        // The service is initialized only after the load, when its sounds and both factories have
        // been assigned.
        sounds.Initialize();
        return sounds;
    }

    static List<Voice> Voices(Host host) => SoundWorld.Of(host).Take().Voices;
}
