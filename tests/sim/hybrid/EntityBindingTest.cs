/*
 * Checks how scene objects find entities by a numeric id and hear of events at them, even when the
 * entities come and go with streamed sections of the city. Start loads the services and two gates
 * and then hands the binding service to the two systems, so it has to run first. AddNode creates
 * the entity that the gates refer to, and Reach lets an agent arrive there. What the service and
 * the gates report is collected in heard, in order.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class EntityBindingTest : IDisposable
{
    /// <summary>
    /// The gates' references and the node entities share this id, which is all that connects them.
    /// </summary>
    const int NodeId = 7;

    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly List<string> heard = [];
    EntityBindingService service = null!;

    EntityManager Entities => DefaultWorldHolder.Of(host).Entities;

    public void Dispose() => host.Dispose();

    void Start(bool isStreamed = false)
    {
        host.Load("City", scene =>
        {
            var configs = scene.Create("Configs");
            var binding = configs.Add<EntityBindingConfigAuthoring>(c => c.Config = new() { IsAvailable = true });
            var triggers = configs.Add<TriggerNodeConfigAuthoring>(c => c.Config = new() { IsActivated = true });
            service = scene.Create("Binding").Add<EntityBindingService>(s => s.bindingConfig = binding);
            scene.Create("Triggers").Add<TriggerNodeService>(s => s.triggerNodeConfig = triggers).OnTriggerEnter += (_, _, type) =>
                heard.Add($"{type}");
            for (var i = 1; i <= 2; i++)
            {
                // The lambda runs long after the loop, when i is already 3, so each gate needs its
                // own copy of the number.
                var number = i;
                scene.Create("Gate").Add<TriggerNodeHybridListener>(l =>
                {
                    l.entityNodeRef = new EntityWeakRef { Id = NodeId };
                    l.onTriggerEnter = () => heard.Add($"gate {number}");
                });
            }
        });
        Entities.Add(Entities.Create(), new RoadStreamingConfigReference { Config = new() { StreamingIsEnabled = isStreamed } });
        DefaultWorldUtils.DefaultWorld.CreateAndAddSystemManaged<EntityBindingSystem>().Initialize(service);
        DefaultWorldUtils.DefaultWorld.CreateAndAddSystemManaged<EntityBindingCleanupSystem>().Initialize(service);
        Wait();
    }

    /// <summary>
    /// Gives the chain of systems four steps, so that a result may take more than one step to
    /// arrive.
    /// </summary>
    void Wait()
    {
        for (var i = 0; i < 4; i++)
            host.Step(0.02f);
    }

    Entity AddNode(bool destroys = false)
    {
        var node = Entities.Create(ComponentType.Of<EntityIDInitTag>());
        Entities.Add(node, new EntityID { Value = NodeId });
        Entities.Add(node, new TriggerNodeComponent { DestroyEntity = destroys });
        Wait();
        return node;
    }

    /// <summary>
    /// The two kinds of agent name the node differently: a pedestrian by its previous destination,
    /// a car by its current node. PooledEventTag starts disabled, so finding it enabled later means
    /// that the agent was marked for removal.
    /// </summary>
    Entity Reach(Entity node, bool onFoot)
    {
        var agent = Entities.Create(ComponentType.Of<TriggerNodeTag>());
        Entities.AddDisabled<PooledEventTag>(agent);
        if (onFoot)
            Entities.Add(agent, new DestinationComponent { PreviuosDestinationNode = node });
        else
            Entities.Add(agent, new TrafficDestinationComponent { CurrentNode = node });
        Wait();
        return agent;
    }

    [Theory]
    [InlineData(true, true), InlineData(false, false)]
    public void Gates_are_told_when_a_car_or_pedestrian_reaches_their_node(bool onFoot, bool destroys)
    {
        Start();
        Entity node = AddNode(destroys), agent = Reach(node, onFoot);
        Assert.Equal([onFoot ? "Pedestrian" : "Traffic", "gate 1", "gate 2"], heard);
        // The tag is switched off once the event is handled, which is why the four steps of Wait
        // report the arrival a single time.
        Assert.Equal((false, destroys), (Entities.IsEnabled<TriggerNodeTag>(agent), Entities.IsEnabled<PooledEventTag>(agent)));
    }

    [Fact]
    public void Deactivating_a_gate_does_not_affect_other_gates()
    {
        Start();
        var node = AddNode();
        host.FindAll<TriggerNodeHybridListener>().Last().Enabled = false;
        Reach(node, onFoot: true);
        Assert.Equal(["Pedestrian", "gate 1"], heard);
    }

    [Fact]
    public void Gates_find_their_node_again_when_its_section_of_the_city_is_loaded_again()
    {
        Start(isStreamed: true);
        // The gate's own reference object is kept here, so later changes to its binding are
        // visible through this variable.
        var gate = host.FindAll<TriggerNodeHybridListener>().First().entityNodeRef;
        var node = AddNode();
        Assert.Equal(node, gate.Entity);
        Entities.Destroy(node);
        Wait();
        Assert.Equal((false, Vector3.Zero), (gate.IsInitialized, gate.GetPosition()));
        var back = AddNode();
        Assert.Equal((true, back), (gate.IsInitialized, gate.Entity));
        Reach(back, onFoot: false);
        Assert.Equal(["Traffic", "gate 1", "gate 2"], heard);

        // This time, the section is loaded again before its old nodes are removed.
        var next = AddNode();
        // Both nodes carry id 7 at this point. Clearing the binding by id alone when the old one
        // goes would also cut off its successor.
        Entities.Destroy(back);
        Wait();
        Assert.Equal(next, gate.Entity);
    }

    [Fact]
    public void A_train_gets_green_through_the_scene_object_that_it_passes()
    {
        Start();
        var light = Entities.Create(ComponentType.Of<LightHandlerComponent>(), ComponentType.Of<LightHandlerStateUpdateTag>());
        var node = AddNode();
        Entities.Add(node, LocalTransform.Identity);
        Entities.Add(node, ComponentType.Of<LightTriggerBinding>(), ComponentType.Of<DynamicBuffer<LightTriggerRelatedEntity>>());
        Entities.Add(node, new LightTrigger { SourceLightEntity = light });
        Entities.AddDisabled<LightTriggerEnabledTag>(node);
        var signal = host.FindAll<EntityBindingService>().Single()
            .Object.Add<TrafficNodeLightTriggerSceneRef>(s => s.trafficNodeSceneRef = new EntityWeakRef { Id = NodeId });
        var train = Entities.Create(ComponentType.Of<LocalTransform>());
        signal.AddEntity(new Train(train));
        Wait();
        Assert.Equal(LightState.Green, Entities.Read<LightHandlerComponent>(light).State);
        // The train is destroyed without being taken off the signal, so the light has to notice by
        // itself that the entity is gone.
        Entities.Destroy(train);
        Wait();
        Assert.Equal(LightState.Red, Entities.Read<LightHandlerComponent>(light).State);
    }

    [Fact]
    public void A_node_that_was_removed_before_it_was_asked_for_is_not_returned()
    {
        Start(isStreamed: true);
        var node = Entities.Create();
        service.RegisterEntity(node, 8);
        // There is no Wait after this, so the registration of id 8 is still in place and Subscribe
        // has to check that the entity exists.
        Entities.Destroy(node);
        var reference = new EntityWeakRef { Id = 8 };
        service.Subscribe(reference);
        Assert.False(reference.IsInitialized);
    }

    /// <summary>
    /// HasEntity stays true and the event drops its subscribers, so this object does not reveal
    /// that its entity was destroyed.
    /// </summary>
    sealed record Train(Entity RelatedEntity) : IHybridEntityRef
    {
        public bool HasEntity => true;
        public event Action<Entity>? OnEntityInitialized { add { } remove { } }
        public void DestroyEntity() { }
    }
}
