/*
 * Builds a small scene without entities, in which characters on foot or in a car move and shoot as
 * the test says. The constructor loads the scene, and Fill sets up the ground, the pools and the
 * factories that Gangster and Officer draw from. The player's characters and the passengers of a
 * car all read the one Order object in Player, so setting its fields commands all of them from the
 * next step on.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Sound;

namespace Streethaul.Tests.Sim;

/// <summary>Level ground with armed characters who follow the test's orders.</summary>
sealed class ArmedPeople : IDisposable
{
    /// <summary>
    /// Fill assigns both during the load in the constructor, so they are set before a test can ask
    /// for a character.
    /// </summary>
    PlayerSceneNpcFactory players = null!;
    PoliceSceneNpcFactory officers = null!;

    public ArmedPeople() => Host.Load("Armed people", Fill);

    public Host Host { get; } = new();
    public Order Player { get; } = new();
    public SceneObject Services { get; private set; } = null!;

    public NpcBehaviourBase Gangster(Vector3 place, WeaponType weapon = WeaponType.Default)
    {
        var npc = players.Get(nameof(NpcId.Gangster), place, Quaternion.Identity)!;
        npc.WeaponHolder.FactionType = FactionType.Player;
        npc.WeaponHolder.InitializeWeapon(weapon);
        return npc;
    }

    public NpcBehaviourBase Officer(Vector3 place) => officers.Get(nameof(NpcId.PoliceMan), place, Quaternion.Identity)!;

    /// <summary>A car of two seats only. It faces north, and its passengers shoot where the player aims.</summary>
    public CarSlots Car(Vector3 place)
    {
        var car = Host.ActiveScene!.Create("Car");
        car.Transform.Position = place;
        var slots = car.Add<CarSlots>(s =>
        {
            // The seats lie 1 m left and right of the middle, and the left one is the driver's.
            // The slots have to be filled in before Initialize is called on them.
            s.carSlots = [Seat(car, -1), Seat(car, 1)];
            s.driverSlot = s.carSlots[0];
        });
        slots.Initialize(new AINpcInteractCarService());
        car.Add<PlayerNpcCarBehaviour>().Initialize(Player);
        return slots;
    }

    /// <summary>The angles towards the other side of the car are restricted: to shoot there, the character has to rise.</summary>
    static CarSlot Seat(SceneObject car, int side)
    {
        var seat = car.Scene.Create("Seat", car);
        seat.Transform.LocalPosition = new(side, 0.7f, 0);
        return seat.Add<CarSlot>(s =>
        {
            s.side = side;
            // Both ranges are 140 degrees wide and lie opposite each other: 20 to 160 for the left
            // seat, 200 to 340 for the right one.
            s.minRestrictedAngle = side > 0 ? 200 : 20;
            s.maxRestrictedAngle = side > 0 ? 340 : 160;
        });
    }

    /// <summary>
    /// Takes two opposite corners: (0, 0, 0) and (2, 1, 4) give a box of that size around (1, 0.5,
    /// 2). Each part of min has to be below that of max.
    /// </summary>
    public void AddBox(Vector3 min, Vector3 max) => Host.ActiveScene!.Create("Box").Add<BoxCollider>(c =>
    {
        c.Center = (min + max) / 2;
        c.Size = max - min;
    });

    public void Step(float seconds)
    {
        // A part of a frame counts as a whole one: 0.02 s is 1.2 frames and runs two.
        for (var i = 0; i < seconds * 60; i++)
            Host.Step(1 / 60f);
    }

    public void Dispose() => Host.Quit();

    void Fill(Scene scene)
    {
        scene.Create("Ground").Add<BoxCollider>(c =>
        {
            // One metre thick and centred half a metre down, so its top lies at height 0, where
            // the characters are placed.
            c.Center = new(0, -0.5f, 0);
            c.Size = new(200, 1, 200);
        });
        Services = scene.Create("Services");
        Services.Add<PoolManager>();
        var weapons = Guns.AddWeaponFactory(Services);
        var bullets = Guns.AddBulletFactory(Services);
        // The key has to be the same name that Gangster asks for. Officers are registered in the
        // same way below.
        players = Services.Add<PlayerSceneNpcFactory>(f =>
            f.npcTemplates[nameof(NpcId.Gangster)] = ArmedPerson.Walking(NpcId.Gangster, isPlayer: true));
        // Order is handed over twice, once as the source of movement and once as the source of
        // targets.
        players.Construct(Player, Player, weapons, bullets, new DummySoundPlayer());
        officers = Services.Add<PoliceSceneNpcFactory>(f =>
            f.npcTemplates[nameof(NpcId.PoliceMan)] = ArmedPerson.Walking(NpcId.PoliceMan, isPlayer: false));
        officers.Construct(weapons, bullets, new DummySoundPlayer());
    }

    /// <summary>The player's input, which the test sets.</summary>
    public sealed class Order : IMotionInput, IShootTargetProvider
    {
        /// <summary>
        /// Aim is a direction, and zero means that there is no target, which makes the characters
        /// hold their fire.
        /// </summary>
        public Vector3 Direction, Aim;

        public Vector3 MovementInput => Direction;
        public Vector3 FireInput => Aim;
        public bool HasTarget => Aim != Vector3.Zero;
        public Vector3 GetTarget() => Aim;

        public bool GetShootDirection(Vector3 sourcePosition, out Vector3 shotDirection)
        {
            // The direction doesn't depend on where the shooter stands, so all fire in parallel.
            // Without a target it is zero and the result is false.
            shotDirection = Aim;
            return HasTarget;
        }
    }
}
