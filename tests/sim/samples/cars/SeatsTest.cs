/*
 * Checks how a character who is an object of the scene enters and leaves the seats of a car. Each
 * test builds a street in a fresh host, adds seats to a car and gives them an exit service before
 * anyone gets in. The first test repeats the round trip with a courier, and the others use
 * GetOutOfSedan to see where a driver ends up beside a wall or a car on its side.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class SeatsTest
{
    /// <summary>
    /// Supplies no characters at all, so whoever gets out must be the same object that got in.
    /// </summary>
    sealed class NoNpcs : INpcFactory, INpcInCarFactory
    {
        public SceneObject? Get(string? npcId, Vector3 spawnPosition, Quaternion spawnRotation) => null;
        public INpcInCar? GetNpc(string? key) => null;
    }

    [Fact]
    public void A_character_of_the_scene_can_get_in_and_out_repeatedly()
    {
        using var host = new Host();
        SceneObject car = null!, street = null!, courier = null!;
        host.Load("street", scene =>
        {
            car = scene.Create("Van");
            CarSeats.Add(car, VanModel.Van);
            street = scene.Create("Street");
            // The courier has a parent so that the test can see whether he is put back under it
            // after the ride.
            courier = scene.Create("Courier", street);
        });
        var seats = car.Get<CarSlots>()!;
        seats.Initialize(new PlayerCustomNpcExitCarService(new NoNpcs(), new NoNpcs()));
        // The second round shows that the first left nothing behind in the seats or on the
        // courier.
        for (var i = 0; i < 2; i++)
        {
            Assert.True(seats.EnterCar("Courier", courier, driver: true)!.Driver);
            // The driver's seat is taken, so a second attempt gives null.
            Assert.Null(seats.EnterCar("Courier", courier, driver: true));
            Assert.False(courier.IsActiveInHierarchy);

            // The car moves while he sits in it, so he must come out at its new place and not
            // where he got in.
            car.Transform.Position += new Vector3(0, 0, 50);
            host.Step(0.02f);
            seats.ExitCarAll(includeDrive: true);
            host.Step(0.02f);
            Assert.True(courier.IsActiveInHierarchy);
            Assert.Equal(street.Transform, courier.Transform.Parent);
            Assert.Null(courier.Get<INpcInCar>());
            Assert.InRange(Vector3.Distance(courier.Transform.Position, car.Transform.Position), 1.5f, 3);
            Assert.Equal(0, seats.TakenSeatsCount);
        }
    }

    [Theory]
    [InlineData(false, -1)]
    [InlineData(true, 1)]
    public void A_driver_who_has_parked_beside_a_wall_gets_out_on_the_other_side(bool hasWall, int side)
    {
        var driver = GetOutOfSedan(car =>
        {
            var wall = car.Scene.Create("Wall");
            // The wall covers x from -2.9 to -1.9, on the left of the car. Without it he gets out
            // there, at negative X; with it he has to take the right.
            wall.Transform.Position = new(-2.4f, 1, 0);
            wall.Add<BoxCollider>(c => c.Size = new(1, 2, 10));
            wall.SetActive(hasWall);
        });
        Assert.Equal(side, MathF.Sign(driver.Position.X));
    }

    /// <summary>He used to be put into the ground, and stayed there.</summary>
    [Theory]
    [InlineData(-90)]
    [InlineData(90)]
    public void A_driver_whose_car_lies_on_its_side_gets_out_above_the_ground_and_stands_upright(float roll)
    {
        var halfWidth = CarModels.Sedan.HalfWidth;
        // A car rolled by 90 degrees rests on its side, so its centre is raised by half its width
        // to put that side at height 0.
        var driver = GetOutOfSedan(car => car.Transform.Place(new(0, halfWidth, 0), Rotations.Euler(0, 0, roll)));
        Assert.InRange(driver.Position.Y, 0, 2 * halfWidth);
        Assert.InRange(driver.Up.Y, 0.99f, 1);
    }

    /// <returns>Where the driver stands afterwards.</returns>
    static Transform GetOutOfSedan(Action<SceneObject> arrange)
    {
        using var host = new Host();
        SceneObject car = null!, driver = null!;
        host.Load("street", scene =>
        {
            car = scene.Create("Sedan");
            CarSeats.Add(car, CarModels.Sedan);
            driver = scene.Create("Driver");
            // Runs once the car has its seats and before the first step, so a test can turn the
            // car or build beside it.
            arrange(car);
        });
        var seats = car.Get<CarSlots>()!;
        seats.Initialize(new PlayerCustomNpcExitCarService(new NoNpcs(), new NoNpcs()));
        seats.EnterCar("Driver", driver, driver: true);
        host.Step(0.02f);
        seats.ExitCarAll(includeDrive: true);
        return driver.Transform;
    }
}
