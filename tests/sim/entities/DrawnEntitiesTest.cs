using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Xunit;

namespace Streethaul.Tests.Sim;

public class DrawnEntitiesTest
{
    const float Speed = 10;

    [CreatedOnRequest]
    sealed class Moving : EntitySystem
    {
        protected override void OnUpdate()
        {
            foreach (var entity in Entities.Query().All<PoseBefore>().ToArray()) Entities.Write<LocalTransform>(entity).Position.Z += Speed * World.Time.DeltaTime;
        }
    }

    [Fact]
    public void Thousands_of_entities_are_a_few_calls_and_move_in_every_frame()
    {
        using var host = new Host();
        host.Load("Test", s =>
        {
            s.Create("camera").Add<Camera>(c => c.Transform.Position = new(0, 2, -20));
            s.Create("house").Add<MeshRenderer>(r => (r.Mesh, r.Material) = (Box(), new Material(Shaders.Lit)));
        });
        var world = host.EntityWorld = Streethaul.Sim.DefaultWorldHolder.Create();
        world.GetOrCreate<Streethaul.Sim.FixedStepGroup>().Add(world.GetOrCreate<Moving>());
        var meshes = new[] { Box(), Box(), Box() };
        var material = new Material(Shaders.Lit);
        for (var i = 0; i < 2000; i++)
        {
            var entity = world.Entities.Create(ComponentType.Of<LocalToWorld>(), ComponentType.Of<PoseBefore>());
            world.Entities.Add(entity, LocalTransform.At(new(i % 20 - 10, 0, i / 20), Quaternion.Identity));
            world.Entities.Add(entity, new MeshInstance { Mesh = meshes[i % 3], Material = material });
        }

        var taker = new PictureTaker();
        var last = 0f;
        for (var frame = 0; frame < 30; frame++)
        {
            host.Step(1 / 144f);
            var picture = taker.Take(host);
            Assert.Equal(2001, picture.Objects.Count);
            Assert.InRange(picture.Views[0].Runs.Count, 4, 4);
            var z = picture.Objects.Data[1].Z.W;
            if (frame > 6) Assert.Equal(Speed / 144, z - last, 0.005f);
            last = z;
        }

        world.Dispose();
        host.EntityWorld = null;
        host.Step(1 / 60f);
        Assert.Equal(1, taker.Take(host).Objects.Count);
    }

    static Mesh Box() => new()
    {
        Positions = [new(0, 0, 0), new(0, 1, 0), new(1, 0, 0)],
        Normals = [-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ],
        Triangles = [0, 1, 2],
    };
}
