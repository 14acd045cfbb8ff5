/*
 * Checks how copies of templates are lent, returned and found again. The factory test loads and
 * unloads an additive scene three times, to show that nothing pooled outlives its scene. The other
 * tests follow references to a pooled copy through its return, and look up props by name and
 * number. Each test gets its own host, which is disposed after it.
 */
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
            // The pool was made for two copies, so the third request makes it grow.
            var third = factory.Get()!;
            Assert.Equal(3, host.FindAll<Cone>().Count());
            factory.Reclaim(second);
            // A second return must change nothing. If the copy were stored twice, the next two
            // requests would both get it, and two users would share one cone.
            factory.Reclaim(second);
            Assert.False(second.Object.IsActiveInHierarchy);
            Assert.Same(second, factory.Get());
            Assert.NotSame(second, factory.Get());
            Assert.All([first, second, third], cone => Assert.Same(scene, cone.Object.Scene));

            host.Unload(scene);
            // Returned copies are inactive, so the search must include them to prove that they are
            // gone too.
            Assert.Empty(host.FindAll<Cone>(includeInactive: true));
            // The manager is reached through a static member, so one left over would carry old
            // pools into the next drive.
            Assert.Null(PoolManager.InstanceIfExist);
        }
    }

    [Fact]
    public void A_reference_to_a_copy_is_empty_as_soon_as_the_copy_returns_to_its_pool()
    {
        ObjectPool pool = null!;
        host.Load("Scene", scene => pool = scene.Create("Cones").Add<ObjectPool>(p =>
        {
            p.autoExtend = true;
            p.template = new Template("Cone", static o =>
            {
                o.Add<Cone>();
                o.Add<PoolableObject>();
            });
        }));
        host.Step(0.02f);
        var copy = pool.Pop()!;
        var known = new PoolableReference<Cone>(copy.Get<Cone>());
        // This reference is made from the other one, and must also become empty when the copy
        // returns.
        var returned = new PoolableReference<Cone>(known);
        Assert.Same(pool, copy.Get<PoolableObjectInfo>()!.GetPool());
        Assert.Same(copy.Get<Cone>(), known.Get());
        pool.Push(copy);
        Assert.Null(returned.Get());
        Assert.Same(copy, pool.Pop());
        // The same object is in use again, yet the old reference stays empty: it belongs to one
        // use of the copy, not to the object.
        Assert.Null(known.Get());

        var unpooled = new PoolableReference<Cone>();
        // This cone comes from a template without PoolableObject, so the reference must be told to
        // accept it. It then lasts until the object is destroyed.
        unpooled.Set(host.ActiveScene!.Create(cone).Get<Cone>(), allowNonePoolable: true);
        Assert.NotNull(unpooled.Get());
        unpooled.Get()!.Object.DestroyNow();
        Assert.Null(unpooled.Get());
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
        // Get counts only names that have a template, so 1 is the bin, while GetName counts all
        // names, so 1 is the barrel.
        Assert.Equal("Bin", props.Get(1)!.Name);
        Assert.Equal("Barrel", props.GetName(1));
        Assert.Null(props.Get("Barrel"));
        // A number past the last name gives this text instead of an exception.
        Assert.Equal("NaN", props.GetName(3));
    }
}
