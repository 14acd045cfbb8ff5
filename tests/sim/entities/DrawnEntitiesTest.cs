/*
 * Checks that 2000 entities are drawn in few calls and move smoothly, although their system runs
 * in fixed steps. A scene with two cameras and a house shares the host with an entity world, and a
 * PictureTaker collects what would be drawn after each step. At the end the world is removed, and
 * only the scene's own object may remain.
 */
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
            // The array is complete before the first write, so the loop doesn't walk through a
            // query while it changes entities.
            foreach (var entity in Entities.Query().All<PoseBefore>().ToArray())
                Entities.Write<LocalTransform>(entity).Position.Z += Speed * World.Time.DeltaTime;
        }
    }

    [Fact]
    public void Thousands_of_entities_take_a_few_draw_calls_a_view_and_move_in_every_frame()
    {
        using var host = new Host();
        GraphicsSettings.Of(host).Quality = 3;
        host.Load("Test", s =>
        {
            s.Create("camera").Add<Camera>(c => c.Transform.Position = new(0, 2, -20));
            s.Create("mirror").Add<Camera>(c =>
            {
                c.Transform.Place(new(0, 2, 120), Rotations.Yaw(180));
                c.Target = new Texture(256, 128);
                c.IsMirrored = c.DrawsEveryFrame = true;
            });
            s.Create("house").Add<MeshRenderer>(r =>
            {
                r.Mesh = Box();
                r.Material = new Material(Shaders.Lit);
            });
        });
        var world = host.EntityWorld = Streethaul.Sim.DefaultWorldHolder.Create();
        world.GetOrCreate<Streethaul.Sim.FixedStepGroup>().Add(world.GetOrCreate<Moving>());
        // Five separate meshes of the same shape: together with the one shared material they
        // should give five draw calls in a view, one for each mesh.
        var meshes = new[] { Box(), Box(), Box(), Box(), Box() };
        var material = new Material(Shaders.Lit);
        for (var i = 0; i < 2000; i++)
        {
            var entity = world.Entities.Create(ComponentType.Of<LocalToWorld>(), ComponentType.Of<PoseBefore>());
            // Rows of 20 along x from -10 to 9, and 100 rows along z: entity 45 starts at (-5, 0,
            // 2).
            world.Entities.Add(entity, LocalTransform.At(new(i % 20 - 10, 0, i / 20), Quaternion.Identity));
            world.Entities.Add(entity, new MeshInstance { Mesh = meshes[i % 5], Material = material });
        }

        var taker = new PictureTaker();
        var last = 0f;
        for (var frame = 0; frame < 30; frame++)
        {
            host.Step(1 / 144f);
            var picture = taker.Take(host);
            // The 2000 entities and the house.
            Assert.Equal(2001, picture.Objects.Count);
            Assert.Equal([true, false], picture.Views.Select(view => view.IsMirrored));
            Assert.All(picture.Views, view => Assert.Equal(5, CallsOfEntities(view)));
            Assert.NotEmpty(picture.Shadows);
            Assert.All(picture.Shadows, view => Assert.Equal(5, CallsOfEntities(view)));
            var z = picture.Objects.Data[1].Z.W;
            // The drawn position must advance by 10 / 144, about 0.069, in each frame. An entity
            // drawn where the last fixed step left it would stand still in some frames and jump in
            // others. The first seven frames aren't compared.
            if (frame > 6)
                Assert.Equal(Speed / 144, z - last, 0.005f);
            last = z;
        }
        // Camera, mirror and house: the entities add no objects to the scene.
        Assert.Equal(3, host.ActiveScene!.Roots.Count());

        world.Dispose();
        host.EntityWorld = null;
        host.Step(1 / 60f);
        Assert.Equal(1, taker.Take(host).Objects.Count);

        // The house has a material of its own, so its call isn't counted.
        int CallsOfEntities(View view) => view.Runs.Count(run => run.Batch.Material == material);
    }

    /// <summary>
    /// A single triangle is enough to be drawn. The corners are ordered so that the cross product
    /// of its edges, (0, 1, 0) and (1, 0, 0), points along -z like the normals.
    /// </summary>
    static Mesh Box() => new()
    {
        Positions = [new(0, 0, 0), new(0, 1, 0), new(1, 0, 0)],
        Normals = [-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ],
        Triangles = [0, 1, 2],
    };
}
