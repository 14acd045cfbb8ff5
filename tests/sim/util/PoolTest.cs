using Streethaul.Engine;
using Streethaul.Sim;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class PoolTest : IDisposable
{
    sealed class Cone : SceneComponent;

    sealed class ConeFactory : SimpleFactoryBase<Cone>;

    sealed class Props : SimpleCustomTypedFactoryBase;

    static readonly Template cone = new("Cone", static o => o.Add<Cone>());

    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };

    public void Dispose() => host.Dispose();

    /// <summary>Each drive has its own scene, and its pools are removed with it.</summary>
    [Fact]
    public void Every_drive_starts_with_new_pools_which_reuse_their_copies()
    {
        host.Load("Garage", static _ => { });
        for (var drive = 0; drive < 3; drive++)
        {
            ConeFactory factory = null!;
            var scene = host.Load("Drive", scene => factory = scene.Create("Factory").Add<ConeFactory>(f =>
            {
                f.template = cone;
                f.poolSize = 2;
            }), additive: true);
            host.Step(0.02f);
            var first = factory.Get()!;
            var second = factory.Get()!;
            var third = factory.Get()!;
            Assert.Equal(3, host.FindAll<Cone>().Count());
            factory.Reclaim(second);
            factory.Reclaim(second);
            Assert.False(second.Object.IsActiveInHierarchy);
            Assert.Same(second, factory.Get());
            Assert.NotSame(second, factory.Get());
            Assert.All([first, second, third], cone => Assert.Same(scene, cone.Object.Scene));

            host.Unload(scene);
            Assert.Empty(host.FindAll<Cone>(includeInactive: true));
            Assert.Null(PoolManager.InstanceIfExist);
        }
    }

    [Fact]
    public void A_name_without_a_template_has_no_copies_but_keeps_its_number()
    {
        Props props = null!;
        host.Load("Scene", scene => props = scene.Create("Props").Add<Props>(p =>
            p.preset = new SimplePreset
            {
                templateData = { ["Cone"] = cone, ["Barrel"] = null, ["Bin"] = new Template("Bin", static _ => { }) }
            }));
        Assert.Equal(["Cone", "Barrel", "Bin"], props.Options!);
        Assert.Equal("Bin", props.Get(1)!.Name);
        Assert.Equal("Barrel", props.GetName(1));
        Assert.Null(props.Get("Barrel"));
        Assert.Equal("NaN", props.GetName(3));
    }
}
