using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Xunit;

namespace Streethaul.Tests.Sim;

public class HybridEntityTest
{
    [Fact]
    public void An_adapter_follows_its_entity_without_flickering()
    {
        using var host = new Host();
        HybridEntityAdapter adapter = null!;
        host.Load("Road", s => adapter = s.Create("car").Add<HybridEntityAdapter>());
        DefaultWorldUtils.CreateAndAddSystemManaged<HybridEntityAdapterSyncSystem, MainThreadInitGroup>();
        var entities = DefaultWorldUtils.EntityManager;
        var car = entities.Create();
        entities.Add(car, new HybridEntityAdapterRef { Value = adapter });
        entities.Add<CullStateComponent>(car);
        adapter.Initialize(car, CullState.Uninitialized);
        var seen = new List<CullState>();
        adapter.OnCullStateChanged += seen.Add;

        // In view at once, then out of it for longer than a state is held, and back.
        Show(CullState.InViewOfCamera, 0.04f);
        Show(CullState.CloseToCamera, 0.04f);
        Show(CullState.InViewOfCamera, 0.04f);
        Assert.Equal([CullState.InViewOfCamera], seen);
        Show(CullState.CloseToCamera, 0.3f);
        Assert.Equal([CullState.InViewOfCamera, CullState.CloseToCamera], seen);

        void Show(CullState state, float seconds)
        {
            entities.Write<CullStateComponent>(car).State = state;
            for (float t = 0; t < seconds; t += 0.02f) host.Step(0.02f);
        }
    }
}
