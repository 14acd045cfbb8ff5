using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Samples.Level;
using Xunit;

namespace Streethaul.Tests.Sim;

public class TriggersTest
{
    /// <summary>The player's body reaches 0.3 m to each side.</summary>
    [Theory]
    [InlineData(false, 1, 1.7f, 2.4f)]
    [InlineData(false, 4, 6.2f, 6.4f)]
    [InlineData(true, 1, 0.7f, 0.9f)]
    [InlineData(true, 4, 2.2f, 2.4f)]
    public void A_trigger_reaches_as_far_as_its_shape_whatever_its_scale(bool isCapsule, float scale, float inside, float outside)
    {
        using var host = new Host();
        SceneObject authored = null!;
        host.Load("Room", scene =>
        {
            authored = scene.Create("Door");
            authored.Transform.LocalScale = new(scale);
            authored.Add<TriggerAuthoring>();
            if (isCapsule)
                authored.Add<CapsuleCollider>(static c => c.IsTrigger = true);
            else
                authored.Add<BoxCollider>(static c => (c.IsTrigger, c.Size) = (true, new(3, 2, 3)));
            authored.Add<BoxCollider>(static c => (c.IsTrigger, c.Center) = (true, new(0, 50, 0))); // must not replace the first one
        });
        using var baking = new SceneBaking(typeof(TriggerAuthoring).Assembly);
        baking.Bake(authored);
        var world = DefaultWorldHolder.Of(host);
        world.Entities.CopyFrom(baking.Finish());
        world.CreateAndAddSystemUnmanaged<StatefulTriggerEventSystem>();
        foreach (var (place, isInside) in new[] { (outside, false), (inside, true) })
        {
            var player = world.Entities.Create(ComponentType.Of<DynamicBuffer<StatefulTriggerEvent>>());
            world.Entities.Add(player, LocalTransform.At(new(place, 0, 0), Quaternion.Identity));
            world.Update(0.02f);
            Assert.Equal(isInside ? 1 : 0, world.Entities.Buffer<StatefulTriggerEvent>(player).Length);
        }
    }
}
