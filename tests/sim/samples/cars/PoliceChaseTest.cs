/*
 * Puts one police car on a flat square with a house in the middle and checks how it chases a
 * player who is only a position and a velocity. The constructor builds the navigation mesh, the
 * colliders and the car, and hands the car its target. Each test then moves the car or the target,
 * steps the host and looks at the car's distance, state or throttle.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Police cars chase a player who stands, walks or drives on an open square with a house on it.</summary>
public sealed class PoliceChaseTest : IDisposable
{
    /// <summary>
    /// Tests write these fields directly, and the car sees the change when it next asks for its
    /// target.
    /// </summary>
    sealed class Target : ShootTargetProviderBase, IAIShotTargetProvider
    {
        public Vector3 Position, Velocity;
        public bool IsGone;

        public override bool HasTarget => !IsGone;
        public Vector3 TargetForward => Vector3.UnitZ;
        public Vector3 TargetVelocity => Velocity;
        public override Vector3 GetTarget() => Position;
    }

    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly Target player = new();
    ChasingCarBehaviour car = null!;

    public PoliceChaseTest()
    {
        var mesh = NavigationMesh.Of(host);
        // The mesh ends at 100 while the ground box below reaches 150, so there is a strip where a
        // car can stand without being on the mesh.
        mesh.Add(WalkableOutline.Rectangle(new(-100), new(100)));
        // The hole has to match the house collider: half sizes (15, 3, 5) around the same centre
        // are its full size (30, 6, 10). Otherwise paths would lead into the wall or keep off free
        // ground.
        mesh.SetHole(this, new NavigationHole(new(0, 3, 0), Quaternion.Identity, new(15, 3, 5)));
        host.Load("square", scene =>
        {
            var ground = scene.Create("Ground");
            ground.Layer = Layers.Ground;
            ground.Add<BoxCollider>(box =>
            {
                box.Center = new(0, -1, 0);
                box.Size = new(300, 2, 300);
            });
            var house = scene.Create("House");
            house.Add<BoxCollider>(box =>
            {
                box.Center = new(0, 3, 0);
                box.Size = new(30, 6, 10);
            });
            car = scene.Create(PoliceCar.Template).Get<ChasingCarBehaviour>()!;
        });
        car.Initialize(player, camera: null, 0);
        car.SetPositionAndRotation(new(0, 0.5f, -60), Quaternion.Identity);
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_police_car_drives_round_the_house_to_a_standing_player_and_stops_beside_him()
    {
        // The car starts at z = -60 and the house fills z from -5 to 5, so the straight way to the
        // player is blocked.
        player.Position = new(0, 0, 40);
        host.StepFor(20);
        Assert.IsType<StopChaseState>(car.CurrentState);
        host.StepFor(5);
        Assert.InRange(car.DistanceToTarget, 1.5f, car.MinDistanceToChase);
        Assert.True(car.Get<Body>()!.Velocity.Length() < 0.5f, "The car doesn't stop.");
    }

    [Fact]
    public void A_police_car_keeps_its_throttle_until_the_gas_or_the_speed_limit_changes()
    {
        var input = car.Get<IVehicleInput>()!;
        car.GasInput = 1;
        // Written past the car, so that the value shows whether the car sets the throttle again.
        // The same gas leaves 0.3 alone; a new limit of 0.5 under full gas gives 0.5.
        input.Throttle = 0.3f;
        car.GasInput = 1;
        Assert.Equal(0.3f, input.Throttle);
        car.SetSpeedLimit(0.5f);
        Assert.Equal(0.5f, input.Throttle);
    }

    [Fact]
    public void A_police_car_that_backs_up_onto_the_road_stops_when_the_player_is_gone()
    {
        // At z = -130 the car stands on the ground but outside the mesh, and there it reverses.
        car.SetPositionAndRotation(new(0, 0.5f, -130), Quaternion.Identity);
        host.StepFor(0.5f);
        Assert.Equal(-1, car.Get<IVehicleInput>()!.Throttle);
        player.IsGone = true;
        host.StepFor(0.5f);
        Assert.Equal(0, car.Get<IVehicleInput>()!.Throttle);
    }

    [Fact]
    public void A_police_car_backs_away_from_a_wall_and_reaches_a_player_close_to_the_other_side()
    {
        car.SetPositionAndRotation(new(0, 0.5f, -8), Quaternion.Identity);
        player.Position = new(0, 0, 8.5f); // the car stops a little before the player, and that place lies inside the house
        host.StepFor(25);
        Assert.True(car.DistanceToTarget < car.MaxDistanceToFollow, $"The car is still {car.DistanceToTarget} m away.");
        // The distance alone could be small with the house still in between, so the car must also
        // be past the far wall at z = 5.
        Assert.True(car.Transform.Position.Z > 5, "The car is still in front of the house.");
    }

    [Fact]
    public void A_police_car_follows_a_player_who_drives_off_until_he_is_out_of_reach()
    {
        // Counts over the whole test, so losing the player too early, during the drive, would show
        // as well.
        var lost = 0;
        car.OutOfTargetRange += _ => lost++;
        player.Position = new(40, 0, -40);
        player.Velocity = new(0, 0, 8);
        // At 8 a second for 15 seconds he drives about 120, from z = -40 to z = 80, past the side
        // of the house and still on the mesh.
        for (float t = 0; t < 15; t += 0.1f)
        {
            player.Position += player.Velocity * 0.1f;
            host.StepFor(0.1f);
        }
        Assert.True(car.DistanceToTarget < 25, $"The car is {car.DistanceToTarget} m behind.");
        player.Position = new(0, 0, 1000);
        host.StepFor(5);
        Assert.Equal(1, lost);
    }
}
