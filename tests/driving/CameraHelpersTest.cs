using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tests.Shell;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests;

#pragma warning disable CS0612 // some tested classes are obsolete, but scenes still use them

public sealed class CameraHelpersTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly Scene scene;

    public CameraHelpersTest() => scene = host.Load("Cameras", static _ => { });

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_map_camera_follows_its_target_in_two_zoom_steps()
    {
        var truck = scene.Create("Truck").Transform;
        var camera = scene.Create("Map").Add<MinimapCamera>(c => c.target = truck);
        camera.Transform.Position = new(0, 100, -40);
        camera.Initialize();
        void Settle()
        {
            for (var i = 0; i < 600; i++)
                host.Step(0.02f);
        }
        truck.Position = new(30, 0, 30);
        Settle();
        Assert.True(Vector3.Distance(new(30, 100, -10), camera.Transform.Position) < 0.1f);
        camera.ZoomIn();
        camera.ZoomIn();
        Settle();
        Assert.True(Vector3.Distance(new(30, 50, 10), camera.Transform.Position) < 0.1f);
        camera.ZoomOut();
        camera.ZoomOut();
        Settle();
        Assert.True(Vector3.Distance(new(30, 100, -10), camera.Transform.Position) < 0.1f);
    }

    [Theory]
    [InlineData(9, 0)]
    [InlineData(15, -2.5f)]
    [InlineData(-15, -2.5f)]
    [InlineData(100, -5)]
    public void A_camera_moves_back_when_its_target_is_far_ahead(float ahead, float offset)
    {
        var truck = scene.Create("Truck").Transform;
        var lead = scene.Create("Lead").Transform;
        var rig = scene.Create("Rig").Add<CameraRig>();
        lead.Position = new(0, 0, ahead);
        rig.Object.Add<CameraOffsetBufferZ>(b =>
        {
            b.targetTransform = truck;
            b.modifiedTransform = lead;
            b.cameraOffset = rig;
            b.bufferDistance = 10;
            b.addedZOffset = -5;
        });
        host.Step(0.02f);
        Assert.Equal(offset, rig.CameraOffset.Z);
    }

    [Fact]
    public void A_key_switches_from_camera_to_camera()
    {
        SceneObject[] cameras = [scene.Create("cockpit"), scene.Create("close"), scene.Create("far")];
        var controller = scene.Create("Switch").Add<PalloweCameraController>(c => c.cameras = cameras);
        foreach (var expected in (CameraViews[])[CameraViews.close, CameraViews.far, CameraViews.cockpit])
        {
            controller.OnSwitchCamera();
            Assert.Equal((expected, cameras[(int)expected]), (controller.currentCameraView, Assert.Single(cameras, c => c.IsActive)));
        }
    }

    [Fact]
    public void Objects_with_positions_of_their_own_move_with_the_world_origin()
    {
        using var game = Hubs.Start();
        TileData.Instance.ClearTileData();
        _ = TileBuild.CreateTile(100, 100);
        var tile = TileBuild.CreateTile(103, 100);
        TileData.Instance.SetTileReady(tile.TileID);
        var ball = default(Body)!;
        var follower = default(MinimapCamera)!;
        var rig = default(CameraRig)!;
        var shift = tile.SceneTileCenter;
        var drive = game.Load("Drive", s =>
        {
            var truck = s.Create("Truck").Add<PlayerTileStream>(t => t.playerTransform = t.Transform);
            truck.Transform.Position = shift + new Vector3(100, 0, 0);
            ball = s.Create("Ball").Add<BoxCollider>().Object.Add<Body>(b => b.GravityFactor = 0);
            ball.Transform.Position = shift + new Vector3(50, 5, 0);
            ball.Object.Add<OriginShiftRigidBody>();
            follower = s.Create("Map").Add<MinimapCamera>(c => c.lerpSpeed = 0);
            follower.Transform.Position = shift;
            follower.Object.Add<OriginShiftMinimapCamera>();
            rig = s.Create("Rig").Add<CameraRig>(r =>
            {
                r.Follow = truck.Transform;
                r.PositionLag = 1000;
            });
            rig.Object.Add<OriginShiftRigCamera>(r => r.followTarget = truck.Transform);
        }, additive: true);
        game.Step(0.02f);
        var stream = game.FindAll<PlayerTileStream>().Single();
        stream.CheckOriginShift();
        stream.CheckOriginShift();
        Assert.True(Vector3.Distance(new(50, 5, 0), ball.Transform.Position) < 0.1f, $"the ball is at {ball.Transform.Position}");
        Assert.True(Vector3.Distance(Vector3.Zero, follower.Transform.Position) < 0.1f);
        game.Step(0.02f);
        Assert.True(Vector3.Distance(new(50, 5, 0), ball.Transform.Position) < 0.1f, $"the ball went on to {ball.Transform.Position}");
        Assert.Equal((0, 100), (ball.Velocity.Length(), MathF.Round(rig.Transform.Position.X)));
    }
}
