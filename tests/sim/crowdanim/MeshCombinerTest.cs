using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Sim.CrowdAnim;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class MeshCombinerTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };

    public void Dispose() => host.Dispose();

    /// <summary>The hat was modelled half a metre too low, and has a texture.</summary>
    [Fact]
    public void A_character_can_wear_a_hat_that_was_made_for_another_body()
    {
        host.Load("Test", static _ => { });
        var person = host.ActiveScene!.Create(PersonObjects.Of(0));
        var body = person.Get<SkinRenderer>()!;
        var head = (byte)body.Bones.ToList().FindIndex(static bone => bone.Object.Name == nameof(PersonBone.Head));
        var hat = new Mesh
        {
            Positions = [new(0, 1.2f, 0), new(0.1f, 1.2f, 0), new(0, 1.2f, 0.1f)],
            Triangles = [0, 1, 2],
            Bones = [head, head, head],
            Uv = [new(0, 0), new(1, 0), new(0, 1)],
            BlendShapes =
                [new("Pressed", new(0.5f, [new(0, 1, 0), default, default], [], []), new(1, [new(0, 2, 0), default, default], [], []))],
            BindPoses = Array.ConvertAll(body.Mesh!.BindPoses, static pose => Matrix4x4.CreateTranslation(0, 0.5f, 0) * pose),
        };
        var corners = body.Mesh.Positions.Length;
        var dressed = MeshCombiner.CombineFast(
            body.Bones[0],
            body.Bones,
            [body.Mesh, null, hat],
            body.Mesh.BindPoses,
            [new(0, 0, 1, 1), default, new(0.5f, 0, 0.5f, 0.25f)],
            customParent: null,
            "Dressed");

        var mesh = dressed.Mesh!;
        Assert.Same(person, dressed.Object.Transform.Parent!.Object);
        Assert.Equal(body.Mesh.Positions, mesh.Positions[..corners]);
        Assert.Equal(1.7f, mesh.Positions[corners].Y, 1e-4f);
        Assert.Equal([corners, corners + 1, corners + 2], mesh.Triangles[^3..]);
        Assert.Equal([head, head, head], mesh.Bones[corners..]);
        Assert.Equal([new(0.5f, 0), new(1, 0), new(0.5f, 0.25f)], mesh.Uv[corners..]);
        Assert.Equal(body.Mesh.Colors, mesh.Colors[..corners]);
        var pressed = Assert.Single(Assert.Single(mesh.BlendShapes).Frames);
        Assert.Equal([(corners, new Vector3(0, 2, 0))], pressed.Positions.Index().Where(static moved => moved.Item != Vector3.Zero));
        Assert.Equal(mesh.Positions.Length, pressed.Positions.Length);

        // A second character puts on the same clothes.
        var other = host.ActiveScene.Create(PersonObjects.Of(1));
        MeshCombiner.UpdateMeshBones(other.Transform, body, dressed);
        Assert.Equal(other.Get<SkinRenderer>()!.Bones, dressed.Bones);
    }
}
