using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Lamps and wheels of the cars that cross a junction of the cars' town.</summary>
public class CarLampsTest
{
    const float Interval = 0.2f; // seconds

    /// <summary>A car has turned if its direction changes by this many degrees within <see cref="TurnSeconds"/>.</summary>
    const float Turn = 70;
    const float TurnSeconds = 4;

    /// <summary>Seconds for which a lamp counts after it was lit.</summary>
    const float Memory = 6;

    sealed class Watched
    {
        public readonly Queue<Vector3> Headings = [];
        public Vector3 Place;
        public double RightLit = -100, LeftLit = -100;
        public float Steered;

        /// <summary>Its speed, and whether its brake lamps were lit, in each interval of the last second.</summary>
        public readonly Queue<(float Speed, bool Lit)> LastSecond = [];
    }

    readonly Dictionary<CarLightEntityAdapter, Watched> cars = [];
    int standing, braking, turns, shown, steered, slowDowns, darkSlowDowns, violentSlowDowns, steady, litWhileSteady;

    [Fact]
    public void Lamps_and_wheels_show_when_cars_brake_and_turn()
    {
        using var host = new Host { Random = new Random(4), IsRepeatable = true };
        SimulationBootstrap bootstrap = null!;
        host.Load("Town", scene => bootstrap = CarsScene.Fill(scene, EntityType.HybridEntityScenePhysics));
        host.StepUntil(() => bootstrap.Progress == 1, 0.02f);
        for (var time = 0f; time < 150; time += Interval)
        {
            for (var step = 0; step < 10; step++)
                host.Step(Interval / 10);
            foreach (var lamps in host.FindAll<CarLightEntityAdapter>(includeInactive: true))
                Watch(lamps);
        }
        Assert.InRange((float)braking / standing, 0.9f, 1);
        Assert.True(slowDowns >= 20, $"{slowDowns} times in which a car slowed down hard");
        Assert.True(darkSlowDowns <= 0.05f * slowDowns, $"{darkSlowDowns} of {slowDowns} slow-downs without brake lamps");
        Assert.True(violentSlowDowns <= 0.1f * slowDowns, $"{violentSlowDowns} of {slowDowns} slow-downs harder than tyres can brake");
        Assert.True(litWhileSteady <= 0.02f * steady, $"lamps lit in {litWhileSteady} of {steady} moments at a steady speed");
        Assert.True(turns >= 8, $"{turns} turns");
        Assert.InRange((float)shown / turns, 0.85f, 1);
        Assert.Equal(turns, steered);
    }

    void Watch(CarLightEntityAdapter lamps)
    {
        var body = lamps.Get<Body>()!;
        if (!lamps.Object.IsActiveInHierarchy || !body.IsSimulated || lamps.Get<ArcadeVehicleController>() is not { } wheels)
        {
            cars.Remove(lamps);
            return;
        }
        if (!cars.TryGetValue(lamps, out var car) || Vector3.Distance(car.Place, body.Position) > 10)
            cars[lamps] = car = new Watched();
        car.Place = body.Position;
        if (body.Velocity.Length() < 0.05f)
        {
            standing++;
            if (lamps.brakingLights[0].IsActive)
                braking++;
        }
        WatchBraking(car, body.Velocity.Length(), lamps.brakingLights[0].IsActive);
        if (lamps.rightBlinkers[0].IsActive)
            car.RightLit = lamps.Host.Time.Now;
        if (lamps.leftBlinkers[0].IsActive)
            car.LeftLit = lamps.Host.Time.Now;
        car.Steered = MathF.Max(car.Steered, MathF.Abs(wheels.allWheels[0].WheelTransform.LocalRotation.Y));
        car.Headings.Enqueue(lamps.Transform.Forward);
        if (car.Headings.Count <= TurnSeconds / Interval)
            return;
        var angle = Between(car.Headings.Dequeue(), lamps.Transform.Forward);
        if (MathF.Abs(angle) < Turn)
            return;
        turns++;
        if (lamps.Host.Time.Now - (angle > 0 ? car.RightLit : car.LeftLit) < Memory)
            shown++;
        if (car.Steered > 0.05f)
            steered++;
        cars.Remove(lamps);
    }

    /// <summary>
    /// Drivers used to change between brakes and throttle in every other frame, so that the lamps stayed dark. Later, the lamps lit up only
    /// when the cars stood almost still, and flashed while they held their speed.
    /// </summary>
    void WatchBraking(Watched car, float speed, bool lit)
    {
        const float hard = 3; // metres per second that the car loses within a second
        const float grip = 9.5f; // metres per second squared
        const float rolling = 2, change = 0.3f; // metres per second
        car.LastSecond.Enqueue((speed, lit));
        if (car.LastSecond.Count <= 1 / Interval)
            return;
        if (car.LastSecond.All(moment => moment.Speed > rolling && MathF.Abs(moment.Speed - speed) < change))
        {
            steady++;
            if (car.LastSecond.ElementAt(car.LastSecond.Count / 2).Lit)
                litWhileSteady++;
        }
        if (car.LastSecond.Peek().Speed - speed < hard)
        {
            car.LastSecond.Dequeue();
            return;
        }
        slowDowns++;
        (float Speed, bool Lit)[] losses =
            [.. car.LastSecond.Zip(car.LastSecond.Skip(1), static (before, now) => (before.Speed - now.Speed, now.Lit))];
        if (losses.Any(static loss => loss.Speed > grip * Interval))
            violentSlowDowns++;
        if (losses.Where(static loss => !loss.Lit).Sum(static loss => loss.Speed) > hard / 2)
            darkSlowDowns++;
        car.LastSecond.Clear();
    }

    /// <summary>The angle to the right, in degrees.</summary>
    static float Between(Vector3 from, Vector3 to) => Rotations.Degrees(MathF.Atan2(to.X * from.Z - to.Z * from.X, Vector3.Dot(from, to)));
}
