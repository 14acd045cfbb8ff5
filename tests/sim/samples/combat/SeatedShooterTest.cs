/*
 * Follows one gangster through a ride: he takes the driver's seat, shoots to both sides, hides
 * again, gets out and runs on. The steps build on each other, since each starts from the pose, the
 * ammunition and the aim that the last one left.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class SeatedShooterTest : IDisposable
{
    readonly ArmedPeople people = new();

    [Fact]
    public void A_passenger_shoots_from_the_window_and_walks_on_when_he_gets_out()
    {
        var seats = people.Car(new(0, 0, 10));
        var npc = people.Gangster(Vector3.Zero, WeaponType.Revolver);
        var weapon = npc.WeaponHolder.CurrentWeapon!;
        people.Step(0.1f);
        var seat = seats.EnterCar(npc.ID, npc.Object, driver: true)!;
        // The driver's seat is taken, so a second driver gets no seat.
        Assert.Null(seats.EnterCar(npc.ID, people.Gangster(Vector3.Zero).Object, driver: true));
        people.Step(0.5f);
        // He is hidden in the car as long as he doesn't aim.
        Assert.False(npc.Object.IsActive);

        people.Player.Aim = -Vector3.UnitX;
        people.Step(1);
        // To this side he can shoot from where he sits, so he stays at the seat's origin.
        Assert.Equal(Vector3.Zero, npc.Transform.LocalPosition);
        Assert.True(weapon.CurrentAmmo < 6);

        people.Player.Aim = Vector3.UnitX;
        var left = weapon.CurrentAmmo;
        people.Step(0.1f);
        Assert.Equal(left, weapon.CurrentAmmo); // no shot yet, since the shooter has to rise first
        people.Step(0.5f);
        Assert.Equal(new Vector3(-0.25f, 0.35f, 0), npc.Transform.LocalPosition);
        Assert.True(weapon.CurrentAmmo < left);

        people.Player.Aim = Vector3.Zero;
        // He stays visible for about five seconds after the last aim: still there at 4.9 and gone
        // at 5.5.
        people.Step(4.9f);
        Assert.True(npc.Object.IsActive);
        people.Step(0.6f);
        Assert.False(npc.Object.IsActive);

        Assert.Same(npc.Object, seats.ExitDriver());
        Assert.Equal(0, seats.TakenSeatsCount);
        var beside = seat.Transform.Position - 1.2f * Vector3.UnitX;
        Assert.True(Vector3.Distance(beside, npc.Transform.Position) < 0.01f);
        people.Player.Direction = -Vector3.UnitX;
        people.Step(2);
        // Two seconds at a speed of 4 make 8 at most, a little less because he starts from rest.
        Assert.InRange(beside.X - npc.Transform.Position.X, 6, 8);
        Assert.Equal(0, npc.Transform.Position.Y, 0.01f);
        var hips = npc.Get<SkinRenderer>()!.Bones[0];
        Assert.InRange(hips.Position.Y, 0.8f, 1.05f); // he stands again
        Assert.True(npc.Animator!.GetBool(NameHash.Of(NpcWeaponHolder.HANDS_IN_POSE_KEY)));
        Assert.Empty(people.Host.LogLines.Errors);
    }

    public void Dispose() => people.Dispose();
}
