/*
 * Checks that PlayerSession carries weapons, rounds and health from one body to the next, and that
 * it saves the last car. The constructor sets up the session on the people's host; tests link
 * bodies to a character, use up rounds and health with Spend, and compare a later body with
 * AssertIs. A body is a scene object that can be replaced, while the CharacterSessionData behind
 * it stays in the session.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>The player and his mates keep their weapons and health when they get new scene objects.</summary>
public sealed class PlayerSessionTest : IDisposable
{
    readonly ArmedPeople people = new();
    readonly PlayerSession session;
    readonly WeaponFactory weapons;

    public PlayerSessionTest()
    {
        session = people.Services.Add<PlayerSession>();
        weapons = people.Services.Get<WeaponFactory>()!;
        // The listener is given the session, and the host takes a step, before the spawn settings
        // fill the session.
        people.Services.Add<PlayerSessionListener>().Construct(session);
        people.Step(0.1f);
        session.InitSpawnConfig(new PlayerSpawnDataConfig(), weapons, force: false);
    }

    public void Dispose() => people.Dispose();

    /// <summary>
    /// Looked up anew on each use, because the session may select other data, for example after
    /// ResetSessionState.
    /// </summary>
    CharacterSessionData Player => session.CurrentSessionData.CurrentSelectedPlayer!;

    [Fact]
    public void A_new_body_has_the_health_and_every_round_of_the_old_one()
    {
        var body = NewBody();
        Spend(body, WeaponType.Revolver, left: 2, health: 17);
        Spend(body, WeaponType.TommyGun, left: 9, health: 17);
        people.Gangster(Vector3.UnitX * 5, WeaponType.Revolver); // takes the revolver that went back to the pool

        var next = people.Gangster(Vector3.UnitX);
        session.UpdateLinkNpc(body, next);
        AssertIs(next, WeaponType.TommyGun, 9, 17);
        // The new body came with the gun selected last. Selecting the revolver shows that the
        // rounds of a weapon not in hand were kept too.
        session.TryToSelectWeapon(Player, WeaponType.Revolver);
        AssertIs(next, WeaponType.Revolver, 2, 17);
    }

    [Fact]
    public void A_saved_state_is_restored_and_a_second_start_changes_nothing()
    {
        Spend(NewBody(), WeaponType.TommyGun, left: 12, health: 30);
        // SaveBand takes the state from the bodies into the session, and SaveSessionState keeps a
        // copy to return to. The second SaveBand below has no such copy after it, so 1 round and
        // health 5 are the current state, while 12 and 30 are what the reset brings back.
        session.SaveBand();
        session.SaveSessionState();
        Spend(Player.WorldNpcRef!, WeaponType.Revolver, left: 1, health: 5);
        session.SaveBand();

        session.InitSpawnConfig(new PlayerSpawnDataConfig(), weapons, force: false);
        AssertIs(NewBody(), WeaponType.Revolver, 1, 5);
        session.ResetSessionState();
        AssertIs(NewBody(), WeaponType.TommyGun, 12, 30);
        Assert.Same(Player, session.CurrentSessionData.TotalCharaterData[0]);
    }

    [Theory]
    [InlineData(12, true)]
    [InlineData(0, false)]
    public void The_players_car_is_saved_unless_it_is_a_wreck(int health, bool waits)
    {
        var entities = DefaultWorldHolder.Of(people.Host).Entities;
        var car = session.LastCar = entities.Create();
        entities.Add(car, new HealthComponent(health));
        entities.Add(car, new CarModelComponent { Value = 3 });
        entities.Add(car, new LocalToWorld { Value = Matrix4x4.CreateTranslation(4, 0, 7) });
        session.SaveLastCarData();
        var saved = session.CurrentSessionData.CarData;
        // The pattern also fails on null, so a wreck counts as not saved whether there is no data
        // or data without a car.
        Assert.Equal(
            waits,
            saved is { HasData: true, CarModel: 3, CurrentHealth: 12 } && saved.Position.Equals(new SerializableVector3(4, 0, 7)));

        // LastCar still names the destroyed entity here, and saving must then clear the former
        // data.
        entities.Destroy(car);
        session.SaveLastCarData();
        Assert.Null(session.CurrentSessionData.CarData);
    }

    /// <summary>A band that started in a car used to have the player's health and weapons.</summary>
    [Fact]
    public void A_character_that_becomes_another_member_leaves_the_former_one_as_it_was()
    {
        var mate = new CharacterSessionData { CurrentHealth = 4, CurrentSelectedWeapon = WeaponType.Revolver };
        session.TryToAddItems(mate, [.. Player.Items.Select(static item => SessionBuilder.MakeWeapon(((WeaponItem)item).WeaponType, 3))]);
        session.CurrentSessionData.TotalCharaterData.Add(mate);
        var body = people.Gangster(Vector3.Zero);
        // The first call leaves the choice of member to the session, the second moves the same
        // body to the player. What is spent afterwards must count for the player alone: the mate
        // keeps 3 rounds and health 4, not 9 and 17.
        session.LinkNpc(body);
        session.LinkNpc(body, Player);
        Spend(body, WeaponType.TommyGun, left: 9, health: 17);
        Assert.Equal(mate, session.GetUnlinkedPlayerData());
        AssertIs(LinkedTo(mate), WeaponType.Revolver, 3, 4);
    }

    NpcBehaviourBase NewBody() => LinkedTo(Player);

    NpcBehaviourBase LinkedTo(CharacterSessionData character)
    {
        var body = people.Gangster(Vector3.Zero);
        session.LinkNpc(body, character);
        return body;
    }

    void Spend(NpcBehaviourBase body, WeaponType weapon, int left, int health)
    {
        // The weapon is selected through the player's data but the rounds are set on the body, so
        // the body must be linked to the player. Selecting comes first, since CurrentWeapon is
        // whatever the body holds at that moment.
        session.TryToSelectWeapon(Player, weapon);
        body.WeaponHolder.CurrentWeapon!.Initialize(left);
        body.SetHealth(health);
    }

    static void AssertIs(NpcBehaviourBase body, WeaponType weapon, int rounds, int health) =>
        Assert.Equal(
            (weapon, rounds, health),
            (body.WeaponHolder.CurrentWeapon!.WeaponType, body.WeaponHolder.CurrentWeapon.CurrentAmmo, body.CurrentHealth));
}
