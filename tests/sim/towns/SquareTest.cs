using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>The square on which people show all that they do, as its scenes lay it out.</summary>
public class SquareTest
{
    static readonly HashSet<ActionState> whatPeopleDo =
        [ActionState.Idle, ActionState.Sitting, ActionState.Talking, ActionState.WaitForGreenLight, ActionState.CrossingTheRoad];

    [Theory]
    [InlineData("square")]
    [InlineData("square-mesh")]
    [InlineData("square-detours")]
    [InlineData("square-crowd-mesh")]
    [InlineData("square-objects")]
    [InlineData("square-objects-near")]
    [InlineData("square-bodies")]
    public void People_do_something_everywhere_however_they_are_drawn_and_get_round_cars(string scene)
    {
        using var host = new Host { Random = new Random(3) };
        host.Load(scene, Scenes.All[scene]);
        var people = DefaultWorldUtils.EntityManager.Query().All<StateComponent>();
        var seen = new HashSet<ActionState>();
        for (int frame = 0; frame < 100 * 50 && (frame < 30 * 50 || !seen.IsSupersetOf(whatPeopleDo)); frame++)
        {
            host.Step(0.02f);
            foreach (Chunk chunk in people)
                foreach (int i in chunk) seen.Add(chunk.Read<StateComponent>()[i].ActionState);
        }
        Assert.Equal([], host.LogLines.Errors);
        Assert.Superset(whatPeopleDo, seen);
    }

    [Theory]
    [InlineData("square")]
    [InlineData("square-objects")]
    public void Whoever_has_sat_down_gets_up_again(string scene)
    {
        using var host = new Host { Random = new Random(3) };
        host.Load(scene, Scenes.All[scene]);
        EntityManager entities = DefaultWorldUtils.EntityManager;
        var seated = entities.Query().All<SeatSlotLinkedComponent>();
        HashSet<Entity> sat = [];
        bool hasLeft = false;
        for (int second = 0; second < 120 && !hasLeft; second++)
        {
            for (int frame = 0; frame < 50; frame++) host.Step(0.02f);
            hasLeft = sat.Any(person => entities.Exists(person) && !entities.Has<SeatSlotLinkedComponent>(person));
            foreach (Entity person in seated.ToArray())
                if (entities.Read<SeatSlotLinkedComponent>(person).SitState == SitState.Sitting) sat.Add(person);
        }
        Assert.True(hasLeft);
    }
}
