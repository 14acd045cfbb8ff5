using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>
/// Cars and buses stand all over a junction without lights, as nobody would ever set them up by hand. In every tenth case, some would wait
/// for each other for good if nobody backed up.
/// </summary>
public class RandomJamsTest
{
    const int Jams = 60, Second = 50;
    const float Reach = 12; // metres from the middle of the junction to its arms

    static readonly Vector3 junction = new(180, 0, 180);

    readonly List<Entity> cars = [];

    [Fact]
    public void All_cars_get_away_from_a_crowded_junction()
    {
        for (var seed = 0; seed < Jams; seed++)
        {
            using var traffic = new TrafficWorld(TestTrafficValues.OfDrive);
            traffic.World.Find<TrafficCullStuckedSystem>()!.Enabled = false;
            new TestTown(traffic, lit: false);
            cars.Clear();
            FillJunction(traffic, new Random(seed));
            for (var second = 0; second < 60 && !cars.TrueForAll(HasLeft); second++)
                traffic.Step(Second);
            Assert.True(cars.TrueForAll(HasLeft), $"Somebody is still there in jam {seed}.");

            bool HasLeft(Entity car) => Vector3.Distance(TestCar.PlaceOf(traffic, car), junction) > 2 * Reach;
        }
    }

    void FillJunction(TrafficWorld traffic, Random random)
    {
        var graph = traffic.Graph;
        int[] paths =
        [
            .. Enumerable.Range(0, graph.Count()).Where(path => IsNear(graph.GetStartPosition(path)) || IsNear(graph.GetEndPosition(path))),
        ];
        for (var i = 0; i < 30; i++)
        {
            var path = random.GetItems(paths, 1)[0];
            var length = graph.GetPathData(path).PathLength;
            var metres = random.NextSingle() * MathF.Min(length - 1, 2 * Reach);
            AddCar(traffic, path, IsNear(graph.GetStartPosition(path)) ? metres : length - metres, isBus: random.Next(5) == 0);
        }

        static bool IsNear(Vector3 place) => Vector3.Distance(place, junction) < Reach;
    }

    /// <summary>Adds the car if the others leave room for it.</summary>
    void AddCar(TrafficWorld traffic, int path, float metres, bool isBus)
    {
        var size = isBus ? new Vector3(2.4f, 3, 11) : new Vector3(1.8f, 1.5f, TestCar.Length);
        var place = traffic.Graph.GetPositionOnRoad(path, metres);
        foreach (var other in cars)
            if (Vector3.Distance(TestCar.PlaceOf(traffic, other), place)
                < (size.Z + traffic.Entities.Read<BoundsComponent>(other).Size.Z) / 2)
                return;
        var car = traffic.AddCar(path, metres);
        traffic.Entities.Write<BoundsComponent>(car).Size = size;
        cars.Add(car);
    }
}
