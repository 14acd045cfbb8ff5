/*
 * Lets the town run for 300 simulated seconds and follows the cars of its single car park through
 * the queue, the parking and the exit. After each step, cars are added to sets by the state they
 * are seen in, and nothing is removed, so the final counts cover the whole run. The order of
 * leaving is checked at the moment when a car starts to move out.
 */
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>The car park of the cars' town, with the town's own traffic.</summary>
public class CarParkTest
{
    [Fact]
    public void Cars_queue_park_with_the_engine_off_and_leave_in_the_order_of_their_arrival()
    {
        using var host = new Host { Random = new Random(2), IsRepeatable = true };
        SimulationBootstrap bootstrap = null!;
        host.Load("Town", scene => bootstrap = CarsScene.Fill(scene, EntityType.PureEntityNoPhysics));
        host.StepUntil(() => bootstrap.Progress == 1, 0.02f);
        var entities = DefaultWorldUtils.EntityManager;
        var area = entities.Query().All<TrafficAreaTag>().ToArray().Single();
        HashSet<Entity> queued = [], parked = [], leaving = [], left = [];
        for (var frame = 0; frame < 50 * 300; frame++)
        {
            // The queue and the waiting cars are noted before the step, because the step itself
            // may let a car go and change both.
            Entity[] inside = Inside(), waitingToLeave = [.. inside.Where(car => IdlesFor(car) == TrafficIdleState.WaitForExitArea)];
            host.Step(0.02f);
            foreach (var waiting in entities.Buffer<TrafficAreaEnterCarQueueElement>(area))
                if (IdlesFor(waiting.TrafficEntity).HasFlag(TrafficIdleState.WaitForEnterArea))
                    queued.Add(waiting.TrafficEntity);
            foreach (var car in Inside())
            {
                if (IdlesFor(car).HasFlag(TrafficIdleState.Parking) && !entities.IsEnabled<CarEngineStartedTag>(car))
                    parked.Add(car);
                // Add returns false for a car that is already known, so the checks below run only
                // when it is first seen moving out.
                if (!entities.IsEnabled<TrafficMovingToExitTag>(car) || !leaving.Add(car))
                    continue;
                // No car that was already waiting may stand further ahead. If A and B are inside
                // in this order and A waits, B must not go first.
                Assert.DoesNotContain(waitingToLeave, other => Array.IndexOf(inside, other) < Array.IndexOf(inside, car));
                Assert.True(entities.IsEnabled<CarEngineStartedTag>(car));
            }
            // A car has left when it still exists but is no longer linked to the area. Cars that
            // were removed from the world don't count.
            left.UnionWith(leaving.Where(car => entities.Exists(car) && !entities.Has<TrafficAreaLinked>(car)));
        }
        Assert.NotEmpty(queued);
        Assert.True(parked.Count >= 6, $"{parked.Count} have parked");
        Assert.True(left.Count >= 4, $"{left.Count} have left");
        Assert.Equal([], host.LogLines.Errors);

        Entity[] Inside() =>
            Array.ConvertAll(entities.Buffer<TrafficAreaExitCarQueueElement>(area).AsSpan().ToArray(), inside => inside.TrafficEntity);

        TrafficIdleState IdlesFor(Entity car) => entities.TryRead(car, out TrafficStateComponent state) ? state.TrafficIdleState : default;
    }
}
