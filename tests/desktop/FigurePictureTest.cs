using System.Numerics;
using Streethaul.Content;
using Streethaul.Desktop;
using Streethaul.Engine;
using Streethaul.Entities;
using Xunit;

namespace Streethaul.Tests;

/// <summary>Draws a post with a joint in its middle, whose upper half tips over to the right.</summary>
[Collection("Window")]
public class FigurePictureTest
{
    const int Size = 200;

    [Theory]
    [InlineData(0, true, false)]
    [InlineData(1, false, true)]
    public void A_figure_and_its_shadow_are_drawn_in_the_pose_of_its_bones(float share, bool isUpright, bool isTipped)
    {
        using var host = new Host();
        using var window = new GameWindow("Test", Size, Size, isHidden: true);
        var renderer = new Renderer(window.Gl, isSoftware: true);
        VisibleWorld.Of(host).WindowSize = window.Size;
        GraphicsSettings.Of(host).Quality = 0;
        host.Load("Test", Fill);

        var skeleton = new Skeleton(new Bone("Lower", -1, Vector3.Zero), new Bone("Upper", 0, new Vector3(0, 2, 0)));
        var upright = new SkeletonPose(skeleton);
        var tipped = new SkeletonPose(skeleton);
        tipped.Rotations[1] = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -MathF.PI / 2);
        var poses = new PoseTexture();
        poses.Add(skeleton, new AnimationClip("Before", upright));
        var start = poses.Add(skeleton, new AnimationClip("Tip", upright, tipped));
        var material = new Material(Shaders.Figure);
        material.SetTexture("_AnimTex", poses.ToTexture());
        var pose = new FigurePose(start, start + skeleton.Count * PoseTexture.TexelsPerBone, share);
        var post = Post();
        var entities = (host.EntityWorld = Streethaul.Sim.DefaultWorldHolder.Create()).Entities;
        for (var x = -3; x <= 3; x += 6)
        {
            var entity = entities.Create(ComponentType.Of<LocalToWorld>());
            entities.Write<LocalToWorld>(entity).Value = Matrix4x4.CreateTranslation(x, 0, 0);
            entities.Add(entity, new MeshInstance { Mesh = post, Material = material });
            entities.Add(entity, pose);
        }
        host.Step(0.02f);

        var shown = new PictureTaker().Take(host);
        renderer.Draw(shown);
        var picture = Screenshot.Take(window.Gl, Size, Size);
        if (Environment.GetEnvironmentVariable("PICTURES") is { } folder)
            Screenshot.Save(window.Gl, Size, Size, $"{folder}/figure{share}.png");

        Color At(float x, float y, float z)
        {
            var at = Vector4.Transform(new Vector3(x, y, z), shown.Views[^1].ViewProjection);
            var (column, row) = ((int)((at.X / at.W + 1) / 2 * Size), (int)((1 - at.Y / at.W) / 2 * Size));
            return new Color(
                picture[(row * Size + column) * 3] / 255f,
                picture[(row * Size + column) * 3 + 1] / 255f,
                picture[(row * Size + column) * 3 + 2] / 255f);
        }
        bool IsRed(Vector3 p) => At(p.X, p.Y, p.Z) is var c && c.R > c.G * 2;
        bool IsShaded(Vector3 p) => At(p.X, p.Y, p.Z).G < At(0, 0, -4).G * 0.75f;

        Assert.True(IsRed(new(-3, 1, 0)), "The lower half doesn't stand upright.");
        Assert.Equal(isUpright, IsRed(new(-3, 3.5f, 0)));
        Assert.Equal(isTipped, IsRed(new(-1.5f, 2, 0)));
        // The sun stands behind the camera at 45 degrees, so shadows are as long as objects are high.
        Assert.Equal(isUpright, IsShaded(new(-3, 0, 3.5f)));
        Assert.Equal(isTipped, IsShaded(new(-1.5f, 0, 2)));
    }

    static void Fill(Scene s)
    {
        s.Create("Sun").Add<Sun>(sun => sun.Transform.Rotation = Rotations.Look(new Vector3(0, -1, 1)));
        s.Create("Eye").Add<Camera>(c => c.Transform.Place(new Vector3(0, 12, -12), Rotations.Euler(45, 0, 0)));
        var ground = new MeshBuilder();
        ground.Quad(new(-50, 0, -50), new(-50, 0, 50), new(50, 0, 50), new(50, 0, -50), Color.White);
        s.Create("Ground").Add<MeshRenderer>(r =>
        {
            r.Mesh = ground.ToMesh("Ground");
            r.Material = new Material(Shaders.Lit);
        });
    }

    static Mesh Post()
    {
        var m = new MeshBuilder();
        m.Box(new(-0.25f, 0, -0.25f), new(0.25f, 2, 0.25f), Color.Hex("e02020"));
        m.Box(new(-0.25f, 2, -0.25f), new(0.25f, 4, 0.25f), Color.Hex("e02020"));
        var mesh = m.ToMesh("Post");
        mesh.Bones = [.. Enumerable.Range(0, mesh.Positions.Length).Select(i => (byte)(i < mesh.Positions.Length / 2 ? 0 : 1))];
        return mesh;
    }
}
