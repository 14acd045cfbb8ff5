/*
 * Fills whole scenes, puts the camera close to the place of interest and steps until the expected
 * clips have been heard. WaitFor does the listening for both tests: it crosses off each clip that
 * sounds and fails with the names of those that are left. The camera has to be placed before the
 * wait begins. The second test goes on in the running scene and attaches sounds to a pedestrian
 * near the camera.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;
using EntityType = Streethaul.Sim.Traffic.EntityType;

namespace Streethaul.Tests.Sim;

public class StreetLifeTest
{
    readonly Host host = new() { Random = new SeededRandom(3), IsRepeatable = true };

    /// <summary>The sounds come from drivers who get in and out.</summary>
    [Fact]
    public void Doors_starters_and_engines_are_heard_at_a_car_park()
    {
        host.Load("Town", Content.TownScene.Fill);
        VisibleWorld.Of(host).MainCamera!.Transform.Position = new(625, 3, 505);
        WaitFor(240, Sounds.DoorOpens, Sounds.DoorShuts, Sounds.Starter, Sounds.CarEngine);
    }

    [Fact]
    public void A_train_and_its_doors_are_heard_at_a_platform()
    {
        host.Load("Town", scene => TransitScene.Fill(scene, EntityType.PureEntityNoPhysics));
        VisibleWorld.Of(host).MainCamera!.Transform.Position = new(430, 4, 475);
        WaitFor(240, Sounds.TramHum, Sounds.TramDoor);

        // A game can also attach its own sounds to a pedestrian.
        var entities = host.EntityWorld!.Entities;
        var listener = VisibleWorld.Of(host).MainCamera!.Transform.Position;
        // The nearest pedestrian is chosen, since a sound attached to one far from the camera
        // might not be heard.
        var pedestrian = entities.Query().All<PedestrianMovementSettings, LocalTransform>().ToArray()
            .MinBy(person => Vector3.Distance(listener, entities.Read<LocalTransform>(person).Position));
        // The pedestrian gets an empty buffer of companions before sounds are attached to it.
        entities.Add(pedestrian, new DynamicBuffer<Companion>());
        SoundExtension.CreateTrackedSoundEntity(entities, CitySounds.Cars[CarSoundType.Ignition]!.Id, pedestrian);
        WaitFor(2, Sounds.Starter);
        SoundExtension.CreateChildSoundEntity(entities, CitySounds.Cars[CarSoundType.EnterCar]!.Id, pedestrian);
        WaitFor(2, Sounds.DoorShuts);
    }

    /// <param name="clips">Clips that all have to be heard within this time.</param>
    void WaitFor(float seconds, params HashSet<AudioClip> clips)
    {
        for (float waited = 0; clips.Count > 0 && waited < seconds; waited += 0.05f)
        {
            host.Step(0.05f);
            foreach (var voice in SoundWorld.Of(host).Take().Voices)
                if (voice.Volume > 0)
                    clips.Remove(voice.Clip);
        }
        // Names are compared with an empty list, so that a failure tells which clips were missing.
        Assert.Equal([], clips.Select(clip => clip.Name));
        Assert.Equal([], host.LogLines.Errors);
    }
}
