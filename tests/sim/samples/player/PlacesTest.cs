/*
 * Puts the player near things and doors and checks the button offered to him, its text and what
 * pressing it does. The constructor opens "on-foot" and lets it run for 3 seconds, then GoTo moves
 * the player's entity and gives the button time to follow. The tests press the button directly,
 * without keys or pointer.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Samples.Level;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Things and doors in the town show a button when the player is near.</summary>
public sealed class PlacesTest : IDisposable
{
    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };

    EntityManager Entities => host.EntityWorld!.Entities;
    /// <summary>
    /// Inactive views are included because the button is switched off, not removed, when there is
    /// nothing to offer.
    /// </summary>
    WorldInteractView Button => host.FindAll<WorldInteractView>(includeInactive: true).Single();
    bool IsOffered => Button.Object.IsActive;

    public PlacesTest()
    {
        host.Load("on-foot", static scene => GameplayScene.Fill(scene, "on-foot"));
        host.StepFor(3);
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_thing_can_be_taken_once_and_only_by_a_player_near_it()
    {
        Assert.False(IsOffered);
        var things = Entities.Query().All<ItemComponent, LocalToWorld>();
        var count = things.Count;
        var thing = things.ToArray()[0];
        // Read before the thing is taken, since its entity is gone afterwards and can't be asked
        // for its place.
        var place = Entities.Read<LocalToWorld>(thing).Position;

        GoTo(place);
        Assert.True(IsOffered);
        Assert.Equal("Take", Button.worldButton.buttonText.Text);
        GoTo(place + new Vector3(8, 0, 0));
        Assert.False(IsOffered);

        GoTo(place);
        Button.worldButton.button.Press();
        host.StepFor(0.2f);
        Assert.Equal(count - 1, things.Count);
        // He still stands at the same place, so the button must vanish because the thing is gone
        // and not because he moved.
        Assert.False(IsOffered);
    }

    [Fact]
    public void A_door_that_is_added_while_the_city_runs_leads_into_its_scene()
    {
        var door = host.ActiveScene!.Create("Door");
        door.Transform.Position = new(500, 0, 500);
        door.Add<TriggerRuntimeAuthoring>(t =>
        {
            t.triggerType = TriggerType.LoadScene;
            t.availablebyDefault = true;
            t.sceneName = "cellar";
        });
        door.Add<CopyTransformFromSceneObjectAuthoring>();
        door.Add<RuntimeEntityAuthoring>();
        host.StepFor(0.1f);
        GoTo(door.Transform.Position);
        Assert.Equal("Enter", Button.worldButton.buttonText.Text);
        Button.worldButton.button.Press();
        host.StepFor(0.1f);
        // The message names the scene the door asked for, which proves that the press got as far
        // as a request to load it.
        Assert.Equal(["Request scene 'cellar' not found"], host.LogLines.Errors); // the test has no such scene
    }

    void GoTo(Vector3 place)
    {
        // The height is dropped, so a thing that lies above the ground does not lift the player
        // off it.
        Entities.Write<LocalTransform>(host.FindAll<PlayerActorTracker>().Single().PlayerEntity).Position = place with { Y = 0 };
        host.StepFor(0.1f);
    }
}
