/*
 * Fills a town with traffic, jams it, and measures how many engines, voices and horns are heard
 * from its middle. Show runs on one host with a fixed random seed: a minute to fill the streets, a
 * minute in which every sixth car is held idle, then two minutes of listening where the cars stand
 * closest together. Its local functions share the host, the car query and the blockers, and Step
 * drives each phase by running a callback after every frame.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>Measures what a driver hears in the middle of a town in which no car moves any more.</summary>
static class JamHearing
{
    const float FrameTime = 1 / 50f, Filling = 60, Jamming = 60, Listening = 120; // seconds
    const int Cars = 60;

    /// <summary>An engine can be heard within this distance, in metres.</summary>
    const float EngineFar = 45;

    static readonly Vector3 DriversEye = new(0, 2, 0);

    /// <summary>One of this many cars is stopped, and all others queue behind it.</summary>
    const int CarsForEachBlocker = 6;

    public static void Show()
    {
        using var host = new Host { Random = new Random(1) };
        GraphicsSettings.Of(host).Quality = 0;
        host.Load("Jam", static scene =>
        {
            var town = TownScene.Build(scene);
            var eye = TownScene.AddCamera(scene);
            TownCity.Add(town, eye, new CityReach(Visible: 350, Farthest: 500, Cars, CarsAtOnce: 8));
        });
        Step(Filling, static () => { });
        var entities = host.EntityWorld!.Entities;
        var cars = entities.Query().All<TrafficTag, TrafficStateComponent, TrafficStuckInfoComponent>();
        // The array is taken once, so the same cars are blocked through both later phases. Of 60
        // cars, those at 0, 6, 12 and so on up to 54 are chosen, which makes 10 blockers.
        var blockers = cars.ToArray().Where((_, i) => i % CarsForEachBlocker == 0).ToArray();
        Step(Jamming, Block);
        StandAmongCars();

        // Keyed by voice and start, so a horn that sounds through many frames counts once, while a
        // later start of the same voice counts anew.
        HashSet<(int, int)> honks = [];
        int mostVoices = 0, mostEngines = 0;
        Step(Listening, () =>
        {
            Block();
            var voices = SoundWorld.Of(host).Take().Voices;
            mostVoices = Math.Max(mostVoices, voices.Count);
            mostEngines = Math.Max(mostEngines, voices.Count(voice => voice.Clip == Sounds.CarEngine));
            foreach (var voice in voices)
                if (voice.Clip == Sounds.CarHorn || voice.Clip == Sounds.SmallCarHorn || voice.Clip == Sounds.HeavyHorn)
                    honks.Add((voice.Id, voice.Start));
        });
        Figures.AtLeast("a jam: cars", cars.Count, Cars, "");
        Figures.Tell("a jam: cars that stand", cars.ToArray().Count(car => entities.Read<SpeedComponent>(car).Stands), "");
        Figures.Tell("a jam: engines heard at once", mostEngines, "");
        Figures.Show("a jam: sounds at once", mostVoices, 48, "");
        // Scaled from the whole listening time: 60 honks in 120 s give 2 * 60 / 120 = 1.
        Figures.Show("a jam: horns in two seconds", 2 * honks.Count / Listening, 1, "");

        void StandAmongCars()
        {
            var places = cars.ToArray().Select(car => entities.Read<LocalTransform>(car)).ToArray();
            // Each car also counts itself, which adds one everywhere and doesn't change which
            // place wins.
            var middle = places.MaxBy(place => places.Count(other => Vector3.Distance(place.Position, other.Position) < EngineFar));
            VisibleWorld.Of(host).MainCamera!.Transform.Place(middle.Position + DriversEye, middle.Rotation);
        }

        void Block()
        {
            // The blockers were picked before the jam, so one of them may have been removed from
            // the world since.
            foreach (var car in blockers)
                if (entities.Exists(car))
                    entities.Write<TrafficStateComponent>(car).AddIdleState(entities, car, TrafficIdleState.UserCreated);
        }

        void Step(float seconds, Action look)
        {
            for (float time = 0; time < seconds; time += FrameTime)
            {
                host.Step(FrameTime);
                look();
            }
        }
    }
}
