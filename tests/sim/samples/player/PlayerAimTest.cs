/*
 * Checks where PlayerTargetSystem puts the crosshair for each way of aiming. The constructor makes
 * a world with a crosshair and that system; a case adds three targets, then calls Aim, which
 * creates settings and a shooter and updates the world once. Results are read from the crosshair's
 * entity.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class PlayerAimTest : IDisposable
{
    static readonly Vector3 player = new(10, 0, 10);

    readonly EntityWorld world = DefaultWorldHolder.Create();
    readonly Entity crossHair;

    public PlayerAimTest()
    {
        crossHair = Entities.Create(
            ComponentType.Of<LocalTransform>(),
            ComponentType.Of<CrossHairComponent>(),
            ComponentType.Of<CrossHairUpdateScaleTag>());
        Entities.Write<CrossHairComponent>(crossHair) = new() { TargetScale = 1, CurrentScale = 1 };
        world.CreateAndAddSystemManaged<PlayerTargetSystem>();
    }

    public void Dispose() => world.Dispose();

    EntityManager Entities => world.Entities;

    void AddTarget(float x, float z, float size)
    {
        var target = Entities.Create(ComponentType.Of<InViewOfCameraTag>());
        Entities.Add(target, new PlayerTargetComponent { ScaleRadius = size });
        Entities.Add(target, new LocalToWorld { Value = Matrix4x4.CreateTranslation(player + new Vector3(x, 1.5f, z)) });
    }

    /// <summary>
    /// Expected x and z are offsets from the player. The aim (0.4, 1) is about 18 degrees off the
    /// target at (0.5, 8) and 22 off the one at (0, 5), both above the 15 allowed, so the crosshair
    /// goes 4 along the aim: 4 * 0.4 / 1.077 = 1.49.
    /// </summary>
    [Theory]
    [InlineData(ShootDirectionSource.CrossHair, 0, 0.3f, 0, 5, 2)] // the nearer of two targets ahead
    [InlineData(ShootDirectionSource.CrossHair, 1, 0, 4, 0, 1)] // no target there
    [InlineData(ShootDirectionSource.CrossHair, 0, -1, 0, -4, 1)] // a target, but too far away
    [InlineData(ShootDirectionSource.CrossHair, 0.4f, 1, 1.49f, 3.71f, 1)] // 22 degrees beside a target
    [InlineData(ShootDirectionSource.Joystick, 0, 0.3f, 0, 4, 1)]
    [InlineData(ShootDirectionSource.Mouse, 3, 7, 3, 7, 1)]
    public void The_crosshair_is_put_on_a_target_near_the_aim_or_else_where_the_player_points(
        ShootDirectionSource source,
        float x,
        float z,
        float expectedX,
        float expectedZ,
        float size)
    {
        AddTarget(0.5f, 8, 3);
        AddTarget(0, 5, 2);
        // 12.1 squared is 146.41, just over the MaxTargetDistanceSQ of 144.
        AddTarget(0, -12.1f, 2);
        // The mouse gives a point in the world, the other sources a direction from the player.
        var aims = source == ShootDirectionSource.Mouse ? player + new Vector3(x, 0, z) : new Vector3(x, 0, z);
        Aim(source, aims);
        Assert.True(
            Vector3.Distance(player + new Vector3(expectedX, 0.2f, expectedZ), Entities.Read<LocalTransform>(crossHair).Position) < 0.01f);
        Assert.Equal(size, Entities.Read<CrossHairComponent>(crossHair).TargetScale);

        // With no aim the crosshair is sunk out of sight, for the mouse too, whose zero goes in
        // without the player's place.
        Aim(source, Vector3.Zero);
        Assert.Equal(-100, Entities.Read<LocalTransform>(crossHair).Position.Y);
    }

    void Aim(ShootDirectionSource source, Vector3 at)
    {
        // A case calls Aim twice, so the former settings and shooter must go first. ToArray
        // collects the matches before the first one is destroyed.
        foreach (var old in Entities.Query().Any<PlayerTargetSettingsReference, PlayerTag>().ToArray())
            Entities.Destroy(old);
        Entities.Add(Entities.Create(), new PlayerTargetSettingsReference
        {
            Config = new()
            {
                PlayerShootDirectionSource = source,
                MaxTargetDistanceSQ = 144,
                MaxCaptureAngle = 15,
                DefaultAimPointDistance = 4,
                DefaultAimPointYPosition = 0.2f
            },
        });
        var shooter = Entities.Create(ComponentType.Of<PlayerTag>());
        Entities.Add(shooter, LocalTransform.At(player, Quaternion.Identity));
        Entities.Add(shooter, new InputComponent { ShootDirection = at, ShootInput = at });
        world.Update(0.02f);
    }
}
