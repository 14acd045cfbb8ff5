/*
 * Checks the timing of guns and what bullets do to friends and officers, with characters who obey
 * the test. A test sets people.Player.Aim, which makes the player's gangsters shoot at once and
 * keep shooting, and then measures with SecondsUntil how long a change takes. These measurements
 * follow one another on the same clock, so each starts where the last one ended.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class ArmedFightTest : IDisposable
{
    readonly ArmedPeople people = new();

    [Theory]
    [InlineData(WeaponType.Revolver, 6, 0.45f, 1.6f)]
    [InlineData(WeaponType.TommyGun, 30, 0.1f, 2)]
    public void A_gun_is_emptied_and_reloaded_in_time_with_its_animations(WeaponType type, int rounds, float interval, float reload)
    {
        var npc = people.Gangster(Vector3.Zero, type);
        var weapon = npc.WeaponHolder.CurrentWeapon!;
        people.Player.Aim = Vector3.UnitX;
        // The first shot comes almost at once, so six rounds have five pauses between them: 5 ×
        // 0.45 = 2.25 s at least, and 5 × 0.5 + 0.1 = 2.6 s at most.
        Assert.InRange(SecondsUntil(() => weapon.CurrentAmmo == 0), (rounds - 1) * interval, (rounds - 1) * (interval + 0.05f) + 0.1f);
        Assert.InRange(SecondsUntil(() => weapon.CurrentAmmo == rounds), reload - 0.02f, reload + 0.04f);
        // Aim is still set, so he fires again as soon as the gun is full.
        Assert.InRange(SecondsUntil(() => weapon.CurrentAmmo < rounds), 0, 0.15f);
        Assert.Empty(people.Host.LogLines.Errors);
    }

    /// <summary>The gun used to stay in his pocket for good.</summary>
    [Fact]
    public void Who_shoots_draws_his_gun_even_if_it_still_has_to_be_reloaded()
    {
        var npc = people.Gangster(Vector3.Zero, WeaponType.Revolver);
        var weapon = npc.WeaponHolder.CurrentWeapon!;
        weapon.Initialize(0);
        npc.WeaponHolder.IsHided = true;
        // Three seconds without a target show that the empty gun isn't reloaded while it is
        // hidden.
        people.Step(3);
        Assert.Equal(0, weapon.CurrentAmmo);
        people.Player.Aim = Vector3.UnitX;
        // One round below full is first reached by the shot after the reload, so the time covers
        // drawing, reloading and firing.
        Assert.InRange(SecondsUntil(() => weapon.CurrentAmmo == weapon.MaxAmmo - 1), 1.6f, 1.8f);
        Assert.True(weapon.Object.IsActive);
    }

    /// <summary>The friend stands in the line of fire.</summary>
    [Fact]
    public void Bullets_pass_friends_and_the_dead_are_removed_after_three_seconds()
    {
        var shooter = people.Gangster(Vector3.Zero, WeaponType.Revolver);
        var officer = people.Officer(new(0, 0, 8));
        people.Player.Aim = Vector3.UnitZ;
        people.Step(0.3f);
        var friend = people.Gangster(new(0, 0, 4));
        var fall = SecondsUntil(() => !officer.IsAlive);
        Assert.InRange(fall, 1, 2);
        Assert.Equal(40, friend.CurrentHealth);
        Assert.True(officer.Object.IsActive);
        people.Step(1);
        Assert.True(officer.Get<SkinRenderer>()!.Bones[0].Position.Y < 0.5f);
        // Together with the second before, 3.1 s have passed since the fall, just over the three
        // after which he is removed.
        people.Step(2.1f);
        Assert.False(officer.Object.IsActive);

        var next = people.Officer(new(5, 0, 8));
        people.Step(0.5f);
        // The dead officer's object is used again for the next one, so health and pose have to be
        // reset: 4 points again, and upright.
        Assert.Same(officer, next);
        Assert.Equal(4, next.CurrentHealth);
        Assert.True(next.Get<SkinRenderer>()!.Bones[0].Position.Y > 0.8f);
        Assert.True(shooter.IsAlive);
        Assert.Empty(people.Host.LogLines.Errors);
    }

    public void Dispose() => people.Dispose();

    float SecondsUntil(Func<bool> isSo)
    {
        const float frame = 1 / 60f;
        // The condition is tested before each step, so one that already holds gives 0. After 1200
        // frames, which are 20 s, it gives up with an exception.
        for (var i = 0; i < 1200; i++)
        {
            if (isSo())
                return i * frame;
            people.Host.Step(frame);
        }
        throw new TimeoutException();
    }
}
