/*
 * Plays the started game for forty rounds of waiting and checks that the engines heard belong to
 * cars that are there. Each round waits first and then reads the positions of the cars and the
 * voices without a step between them, so that they can be matched by distance. Afterwards the
 * spawner is switched off, the cars are destroyed, and the crowd has to be the one loop left.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;
using Streethaul.Tests.Shell;
using Streethaul.Ui;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class CityIsHeardTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("streethaul-sound").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Cars_are_heard_as_they_pass_and_are_silent_once_they_are_removed()
    {
        using var game = new StartedGame(folder, playsByItself: true);
        // TruckOf takes the single truck controller and would throw without one, so the truck is
        // awaited along with the loading screen.
        game.Until(() =>
            game.Host.FindAll<PalloweCarController>().Any() && UILoadingScreen.Instance!.CurrentState == UILoadingScreen.State.FadingOut);
        var entities = game.Host.EntityWorld!.Entities;
        var cars = entities.Query().All<TrafficTag, LocalToWorld>();
        var heard = new HashSet<Entity>();
        for (var second = 0; second < 40; second++)
        {
            game.Wait(1);
            var places = cars.ToArray().ToDictionary(car => car, car => entities.Read<LocalToWorld>(car).Position);
            foreach (var engine in EnginesHeard(game.Host))
            {
                // The nearest car is taken as the source of the engine, and the check below fails
                // if even that one is more than 1 away.
                var (car, place) = places.MinBy(car => Vector3.Distance(car.Value, engine.Position));
                Assert.InRange(Vector3.Distance(place, engine.Position), 0, 1);
                heard.Add(car);
            }
            // With 3 cars within 80 of the truck, between 1 and 8 loops may be in use, so sources
            // must not pile up as cars pass.
            var nearTruck = places.Values.Count(place => Vector3.Distance(place, TruckOf(game.Host)) < 80);
            // Besides the engines, the murmur of the crowd is a loop too.
            Assert.InRange(InUse(game.Host).Count(source => source.audioSource.Loops), 1, nearTruck + 5);
        }
        Assert.InRange(heard.Count, 10, 500);

        game.Host.EntityWorld.Find<TrafficSpawnerSystem>()!.Enabled = false; // new cars may honk as soon as they come
        // The array is a copy, so destroying cars does not disturb the loop over them.
        foreach (var car in cars.ToArray())
            PoolEntityUtils.DestroyEntity(entities, car);
        game.Wait(3); // horns sound for as long as this
        Assert.Empty(EnginesHeard(game.Host));
        // Only loops are checked, since a pedestrian may still be screaming.
        Assert.Equal(CitySounds.Crowd.AudioClip, Assert.Single(InUse(game.Host), source => source.audioSource.Loops).audioSource.Clip);
        Assert.Empty(game.Host.LogLines.Errors);
    }

    static IEnumerable<Voice> EnginesHeard(Host host) => SoundWorld.Of(host).Take().Voices.Where(voice => voice.Clip == Sounds.CarEngine);

    static IEnumerable<AudioSourceBehaviour> InUse(Host host) =>
        host.FindAll<AudioSourceBehaviour>().Where(source => source.IsActiveAndEnabled);

    static Vector3 TruckOf(Host host) => host.FindAll<PalloweCarController>().Single().Transform.Position;
}
