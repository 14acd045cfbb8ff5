/*
 * Loads the on-foot sample and plays it with posted key and pointer events, then checks how the
 * player, his mates, officers, pedestrians, camera and cars respond. The constructor loads the
 * scene and finds the player, and the test framework runs it anew for each test, so no state
 * passes from one to another. Input only takes effect while the host steps, which is why each
 * action is followed by StepFor or ExpectWithin.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A player walks and shoots in the town, with keys and mouse.</summary>
public sealed class OnFootTest : IDisposable
{
    /// <summary>
    /// The fixed seed matters: waiting times such as the 13 seconds before an officer passes depend
    /// on how this run unfolds.
    /// </summary>
    readonly Host host = new() { Random = new Random(4), IsRepeatable = true };
    readonly NpcBehaviourEntity player;

    public OnFootTest()
    {
        // Set before loading, because Press converts places in the world to pixels of this window.
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        host.Load("on-foot", SampleScenes.All["on-foot"]);
        host.StepFor(1);
        // Single also checks that the scene has exactly one player.
        player = People(NpcEntityShapeType.Player).Single();
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_player_runs_more_slowly_away_from_his_aim_and_his_mates_follow()
    {
        Assert.Equal(4, MeasureSpeed(Key.D), 0.1f);
        // The button stays down during the next measurement, so the player keeps facing +X while A
        // moves him the other way. His speed then falls from 4 to 2.8, which is 70 percent.
        Press(Vector3.UnitX * 5);
        Assert.Equal(2.8f, MeasureSpeed(Key.A), 0.1f);
        Assert.True(player.Transform.Forward.X > 0.9f);
        Release();
        // Gives the mates time to catch up after the two runs.
        host.StepFor(4);
        Assert.All(
            People(NpcEntityShapeType.Mob),
            mate => Assert.InRange(Vector3.Distance(mate.Transform.Position, player.Transform.Position), 0.5f, 4));
    }

    [Fact]
    public void Officers_who_hear_a_shot_near_them_join_the_fight()
    {
        host.StepFor(13); // until an officer walks past on the pavement
        // Taken before the shot as an array, so the same officers are compared before and after
        // it.
        var officers = People(NpcEntityShapeType.Police).Cast<EnemyNpcBehaviourEntity>().ToArray();
        Assert.DoesNotContain(officers, HasDrawn);
        Press(new(0, 0, -5));
        host.StepFor(0.2f);
        Assert.Equal(4, officers.Length);
        // The rule must hold both ways: an officer 14 m away has to fight, and one 16 m away must
        // not.
        Assert.All(
            officers,
            officer => Assert.Equal(Vector3.Distance(officer.Transform.Position, player.Transform.Position) < 15, officer.InCombat));
        // Without this the distance check would also pass if all officers were too far away.
        Assert.Contains(officers, officer => officer.InCombat);
        // Both sequences keep the order of the array, so they are equal only if exactly the
        // fighting officers have drawn.
        Assert.Equal(officers.Where(officer => officer.InCombat), officers.Where(HasDrawn));
        var health = player.CurrentHealth;
        host.ExpectWithin(30, () => player.CurrentHealth < health);
        Assert.Contains(host.FindAll<Label>(), label => label.Text.EndsWith($"can take   <b>{player.CurrentHealth}</b>   more"));

        // A weapon is assigned even while it is not drawn; what counts is whether its object is
        // active.
        static bool HasDrawn(NpcBehaviourBase npc) => npc.WeaponHolder.CurrentWeapon!.Object.IsActive;
    }

    [Fact]
    public void Pedestrians_near_a_shot_run_away_but_those_who_sit_stay()
    {
        // Pedestrians who have sat for a while may get up without a shot, so the player goes to somebody who has just sat down.
        host.StepFor(3);
        var satBefore = In(ActionState.Sitting).ToHashSet();
        var sitter = Entity.Null;
        // The condition stores whom it finds. FirstOrDefault returns the default entity if nobody
        // new is sitting, and that counts as Entity.Null, so the wait goes on.
        host.ExpectWithin(300, () => (sitter = In(ActionState.Sitting).Except(satBefore).FirstOrDefault()) != Entity.Null);
        player.Transform.Position = PlaceOf(sitter) + new Vector3(0, 0, 5);
        host.StepFor(1); // until the camera is there
        var walker = In(ActionState.MovingToNextTargetPoint).First(StaysOutside);
        // Puts the walker 5 m from the player, on the side opposite the sitter, so both are
        // equally near the shot and differ only in what they are doing.
        host.EntityWorld!.Entities.Write<LocalTransform>(walker).Position = player.Transform.Position + new Vector3(0, 0, 5);
        Press(new(0, 0, 5));
        host.StepFor(1);
        Assert.Equal(MovementState.Running, StateOf(walker).MovementState);
        Assert.Equal(ActionState.Sitting, StateOf(sitter).ActionState);
    }

    [Fact]
    public void Camera_buttons_and_a_pool_of_cars_are_available()
    {
        host.StepFor(3);
        var cameras = host.FindAll<CameraController>().Single();
        Assert.True(cameras.canvas!.IsActive);
        cameras.SwitchCanvasState(false);
        Assert.Empty(host.FindAll<PlayerEnterCarStatePresenter>());

        host.FindAll<PlayerCarSpawner>().Single().InspectVehiclePool();
        var lines = host.LogLines.Of(LogLevel.Info);
        Assert.All(lines[(Array.IndexOf(lines, "Pool contains:") + 1)..], line => Assert.Matches("^Car '.+' Model '[0-9]+'$", line));
        // Makes sure that at least one car was listed, since the check above passes on an empty
        // range.
        Assert.StartsWith("Car ", lines[^1]);
    }

    [Theory]
    [InlineData(14.5f, true)]
    [InlineData(15.5f, false)]
    public void An_explosion_near_the_player_shakes_the_picture(float distance, bool shakes)
    {
        // The event is an entity of its own. The two cases lie half a metre on either side of 15
        // m, which pins down the range.
        var entities = host.EntityWorld!.Entities;
        entities.Add(entities.Create(), new CameraShakeEventData { Position = player.Transform.Position + Vector3.UnitX * distance });
        host.StepFor(0.1f);
        Assert.Equal(shakes ? 0.4f : 0, host.FindAll<CameraController>().Single().ActiveCamera!.NoiseAmplitude);
        // 0.7 s after the event the shaking must be over; in the far case it stays 0 throughout.
        host.StepFor(0.6f);
        Assert.Equal(0, host.FindAll<CameraController>().Single().ActiveCamera!.NoiseAmplitude);
    }

    IEnumerable<NpcBehaviourEntity> People(NpcEntityShapeType type) => host.FindAll<NpcBehaviourEntity>().Where(npc => npc.npcType == type);

    /// <summary>Pedestrians who have just left a house, or are on their way to one, would flee into it.</summary>
    bool StaysOutside(Entity person)
    {
        var entities = host.EntityWorld!.Entities;
        var destination = entities.Read<DestinationComponent>(person);
        // Both ends of the current walk have to be ordinary nodes. A node without settings counts
        // as unsuitable.
        return new[] { destination.PreviuosDestinationNode, destination.DestinationNode }.All(node =>
            entities.TryRead(node, out NodeSettingsComponent settings) && settings.NodeType == PedestrianNodeType.Default);
    }

    /// <summary>
    /// Asks for LocalTransform too, because callers go on to read or write the position of those
    /// found.
    /// </summary>
    IEnumerable<Entity> In(ActionState state) =>
        host.EntityWorld!.Entities.Query().All<StateComponent, LocalTransform>().ToArray().Where(one => StateOf(one).ActionState == state);

    StateComponent StateOf(Entity person) => host.EntityWorld!.Entities.Read<StateComponent>(person);
    Vector3 PlaceOf(Entity person) => host.EntityWorld!.Entities.Read<LocalTransform>(person).Position;

    float MeasureSpeed(Key key)
    {
        host.Input.Post(InputEvent.KeyDown(key));
        // Lets the player reach full speed first. He is then measured for exactly one second, so
        // the distance in metres is also the speed in metres per second.
        host.StepFor(1.5f);
        var from = player.Transform.Position;
        host.StepFor(1);
        host.Input.Post(InputEvent.KeyUp(key));
        return Vector3.Distance(from, player.Transform.Position);
    }

    /// <summary>Holds the mouse button down at this offset from the player.</summary>
    void Press(Vector3 offset)
    {
        // The pointer has to be moved before the button goes down, so that the player already aims
        // at the place when he shoots.
        var place = host.FindAll<Camera>().First().WorldToScreen(player.Transform.Position + offset);
        host.Input.Post(InputEvent.PointerMoved(new(place.X, place.Y), Vector2.Zero));
        host.Input.Post(InputEvent.PointerDown(new(place.X, place.Y)));
    }

    void Release() => host.Input.Post(InputEvent.PointerUp(Vector2.Zero));
}
