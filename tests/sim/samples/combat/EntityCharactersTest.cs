/*
 * Checks how characters who are entities with scene objects move, fight, patrol and die. Each test
 * builds an ArmedStreet, if need be with blocks on it, adds people, gives the player a walking
 * direction and an aim with Order and lets time pass with Run. Results are read from transforms,
 * weapons and the related entities. An order stays in force until the next one, so a test that
 * wants the player to stand has to order a zero direction.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

public class EntityCharactersTest
{
    [Theory]
    [InlineData(0, 1, 4)]
    [InlineData(0, -1, 2.8f)]
    [InlineData(1, 0, 4)]
    public void A_character_who_aims_runs_slower_backwards_than_sideways_and_forwards(float right, float ahead, float speed)
    {
        using var street = new ArmedStreet();
        var player = street.AddPlayer(new(1, 0, 1));
        street.Run(1);
        street.Order(player, new(right, ahead), Vector3.UnitZ);
        // The first two seconds bring him up to speed and the next two are measured, so he should
        // move by twice the speed: 8 forwards or sideways, 5.6 backwards.
        street.Run(2);
        var from = player.Transform.Position;
        street.Run(2);
        var moved = player.Transform.Position - from;
        Assert.Equal([], street.Host.LogLines.Errors);
        Assert.True(Vector3.Distance(new Vector3(right, 0, ahead) * speed * 2, moved) < 0.1f, moved.ToString());
        Assert.True(Vector3.Distance(Vector3.UnitZ, player.Transform.Forward) < 0.01f);
    }

    [Fact]
    public void A_character_who_runs_against_a_wall_stops_or_slides_along_it()
    {
        // The wall is centred on z = 10 and 1 thick, so its near face is at z = 9.5 and he has to
        // stop a little before it.
        using var street = new ArmedStreet(static scene => ArmedStreet.AddBlock(scene, new(0, 1, 10), new(20, 2, 1)));
        var player = street.AddPlayer(new(0.1f, 0, 5));
        street.Order(player, Vector2.UnitY);
        street.Run(4);
        Assert.InRange(player.Transform.Position.Z, 9.1f, 9.35f);
        street.Order(player, Vector2.Normalize(new(1, 1)));
        // Of the diagonal direction only the part along the wall is left: 0.71 * 4 * 2 seconds =
        // 5.7. The height is checked too, since he must not be pushed up the wall.
        street.Run(2);
        Assert.InRange(player.Transform.Position.X, 4, 6);
        Assert.InRange(player.Transform.Position.Y, -0.05f, 0.05f);
    }

    [Theory]
    [InlineData(3)]
    [InlineData(12)]
    public void A_character_who_runs_off_a_roof_falls_lands_and_runs_on(float height)
    {
        // The block's centre is at half its height, so its top is at the given height, and its
        // edge is at z = 5.
        using var street = new ArmedStreet(scene => ArmedStreet.AddBlock(scene, new(0, height / 2, 0), new(10, height, 10)));
        var player = street.AddPlayer(new(1, height, 0));
        street.Order(player, Vector2.UnitY);
        var states = new List<string>();
        // The state is read while he runs and kept only when it changes. A short hop on the roof,
        // a second fall after landing or a moment that is neither falling nor grounded would add
        // an entry and fail the test.
        street.Run(6, each: () =>
        {
            var state = street.Entities.Read<NpcStateComponent>(player.RelatedEntity);
            var now = state.IsFalling ? "falls" : state.IsGrounded ? "stands" : "?";
            if (states.Count == 0 || states[^1] != now)
                states.Add(now);
        });
        Assert.Equal(["stands", "falls", "stands"], states);
        Assert.True(player.Transform.Position.Z > 9);
    }

    [Fact]
    public void A_character_runs_up_a_ramp_and_down_again_without_falling()
    {
        const float slope = 17; // degrees
        // The centre is lowered by half the thickness, measured upright, 0.5 / cos 17° = 0.52.
        // That puts the upper side at a height of 1.5 at z = 10. From there it sinks by tan 17° =
        // 0.31 for each unit of z and meets the ground at about z = 5.1, so there is no kerb at
        // its foot.
        using var street = new ArmedStreet(scene => ArmedStreet.AddBlock(
            scene, new(0, 1.5f - 0.5f / MathF.Cos(Rotations.Radians(slope)), 10), new(4, 1, 10.3f), Rotations.Euler(-slope, 0, 0)));
        var player = street.AddPlayer(new(0.1f, 0, 1));
        street.Order(player, Vector2.UnitY);
        street.Run(2.5f);
        street.Order(player, Vector2.Zero);
        // He gets a moment to come to rest before his place is noted. After that he must not slide
        // down the slope.
        street.Run(0.2f);
        var place = player.Transform.Position;
        Assert.True(place.Y > 1);
        street.Run(3);
        Assert.True(Vector3.Distance(place, player.Transform.Position) < 0.1f, $"{place} {player.Transform.Position}");

        street.Order(player, -Vector2.UnitY);
        // The expected height is that of the ramp below him, about 1.5 at z = 10 and 0 before z =
        // 5.1. If he left the slope on his way down, he would be above that line.
        street.Run(
            3,
            each: () => Assert.Equal(Math.Max((player.Transform.Position.Z - 5.1f) * 0.3f, 0), player.Transform.Position.Y, 0.1f));
        Assert.True(player.Transform.Position.Z < 2);
    }

    [Fact]
    public void A_character_on_a_crate_can_walk_off_it()
    {
        using var street = new ArmedStreet(static scene =>
        {
            var crate = scene.Create("Crate");
            crate.Layer = Layers.Props;
            // The top is at 0.6, which is where the player starts, and it reaches only 0.4 from
            // the middle to each side.
            crate.Add<BoxCollider>(b =>
            {
                b.Center = new(0, 0.3f, 0);
                b.Size = new(0.8f, 0.6f, 0.8f);
            });
        });
        var player = street.AddPlayer(new(0.1f, 0.6f, 0));
        street.Run(1);
        Assert.Equal(0.6f, player.Transform.Position.Y, 0.05f);
        street.Order(player, Vector2.UnitY);
        street.Run(2);
        Assert.True(player.Transform.Position.Z > 4);
    }

    [Fact]
    public void The_players_mates_follow_him_and_shoot_where_he_shoots()
    {
        using var street = new ArmedStreet();
        var player = street.AddPlayer(new(1, 0, 1));
        NpcBehaviourEntity[] mates = [street.AddMate(new(2, 0, 0), 1), street.AddMate(new(0, 0, 0), 2)];
        foreach (var mate in mates)
            mate.WeaponHolder.InitializeWeapon(WeaponType.Revolver);
        street.Run(1);
        street.Order(player, Vector2.UnitY);
        // The player gets far ahead in six seconds of running. The next six, in which he stands,
        // give his mates time to catch up.
        street.Run(6);
        street.Order(player, Vector2.Zero);
        street.Run(6);
        Assert.All(mates, mate => Assert.InRange(Vector3.Distance(mate.Transform.Position, player.Transform.Position), 0.5f, 3));

        var target = player.Transform.Position + new Vector3(4, 1, 0);
        street.Aim(target);
        street.Order(player, Vector2.Zero, Vector3.UnitX);
        street.Run(1);
        Assert.All(mates, mate =>
        {
            // The mates have to face the target from their own places instead of copying the
            // player's direction. Height is left out, since they turn only about the upright axis.
            Assert.True(Vector3.Dot(mate.Transform.Forward, (target - mate.Transform.Position).Flat().Normalized()) > 0.99f);
            // Fewer than six rounds show that a shot was fired, and at least one must be left.
            Assert.InRange(mate.WeaponHolder.CurrentWeapon!.CurrentAmmo, 1, 5);
        });
    }

    [Fact]
    public void An_officer_who_is_called_into_a_fight_comes_and_shoots_until_he_is_shot()
    {
        using var street = new ArmedStreet();
        var player = street.AddPlayer(new(1, 0, 1));
        player.WeaponHolder.InitializeWeapon(WeaponType.Revolver);
        var officer = street.AddOfficer(new(1, 0, 16));
        officer.WeaponHolder.InitializeWeapon(WeaponType.Revolver);
        street.Run(1);
        // The officer starts 15 away from the player. He must come nearer than 6, but not right up
        // to him.
        officer.InCombat = true;
        street.Run(8);
        Assert.InRange(Vector3.Distance(officer.Transform.Position, player.Transform.Position), 2, 6);
        Assert.NotEqual(999, player.CurrentHealth);

        street.Order(player, default, Vector3.UnitZ);
        // The loop ends as soon as the officer is dead, so the waits below count from his death.
        // It gives up after ten seconds.
        for (var i = 0; i < 100 && officer.IsAlive; i++)
            street.Run(0.1f);
        street.Order(player, Vector2.UnitY);
        street.Run(2.5f);
        // The dead officer is still lying there while the player runs past, so this also shows
        // that a body doesn't block the way.
        Assert.True(officer.Object.IsActive);
        Assert.True(player.Transform.Position.Z > officer.Transform.Position.Z + 1, "The player can't get past the dead officer.");
        street.Run(2);
        Assert.Equal((false, false), (officer.Object.IsActive, street.Entities.Exists(officer.RelatedEntity)));
        Assert.Equal([], street.Host.LogLines.Errors);
    }

    [Fact]
    public void A_passer_by_who_is_a_scene_object_falls_like_other_pedestrians_and_is_removed_later()
    {
        using var street = new ArmedStreet();
        var passerBy = street.AddPasserBy(new(1, 0, 1));
        var entity = passerBy.RelatedEntity;
        street.Run(1);
        var health = passerBy.Get<IHealth>()!;
        // Damage as great as the health that is left kills him at once. The tag is checked before
        // any time passes, so the damage call itself has to set it.
        health.TakeDamage(health.CurrentHealth, passerBy.Transform.Position, Vector3.UnitX);
        Assert.True(street.Entities.IsEnabled<RagdollActivateEventTag>(entity));
        street.Run(1.5f);
        // The highest limb is what counts: when even that one is below 0.6, he lies on the ground.
        Assert.InRange(passerBy.Object.GetInChildren<Body>().Max(static limb => limb.WorldCenterOfMass.Y), 0, 0.6f);
        street.Run(4);
        Assert.False(street.Entities.Exists(entity));
        Assert.Equal([], street.Host.LogLines.Errors);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void An_officer_patrols_and_stops_as_ordered(int framesPerSecond)
    {
        using var street = new ArmedStreet();
        var officer = street.AddOfficer(new(1, 0, 1));
        var facing = Rotations.Yaw(90);
        // The legs are 11, 8 and about 13.6 long, and nine seconds are enough for each. He comes
        // from a different direction each time but must end up facing +X, so he has to turn at the
        // post.
        foreach (var post in (Vector3[])[new(1, 0, 12), new(9, 0, 12), new(1, 0, 1)])
        {
            officer.SetCustomTarget(post, facing);
            // The second argument is the length of a frame. Walking and stopping must not depend
            // on it.
            street.Run(9, 1f / framesPerSecond);
            Assert.True(Vector3.Distance(post, officer.Transform.Position) < 0.25f);
            Assert.True(Vector3.Distance(Vector3.UnitX, officer.Transform.Forward) < 0.01f);
            officer.ResetCustomTarget();
            street.Run(0.1f);
        }
    }
}
