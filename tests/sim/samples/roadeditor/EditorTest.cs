using System.Numerics;
using System.Text.Json.Nodes;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Base of tests that start with an empty road editor.</summary>
public abstract class EditorTest : IDisposable
{
    private protected readonly Host host = new() { Random = new Random(3), IsRepeatable = true };
    private protected readonly RoadEditor editor;

    protected EditorTest()
    {
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        RoadEditor? made = null;
        host.Load("Editor", scene => made = new RoadEditor(scene, EditorSession.Of(scene.Host)));
        editor = made!;
        editor.StartOver();
    }

    /// <summary>Adds a road piece. It is joined to its neighbours when the changes are applied.</summary>
    private protected RoadSegmentCreator Add(RoadSegmentType type, Vector3 place, float yaw = 0, JsonObject? settings = null)
    {
        var piece = editor.Pieces.Read(
            new() { Type = type, Position = place, Rotation = Rotations.Yaw(yaw), Settings = settings },
            editor.Network);
        editor.MarkChanged<NetworkPart>();
        return piece;
    }

    /// <summary>Clicks with the chosen tool.</summary>
    private protected void Click(Vector3 place)
    {
        PointerPlace at = new(place, 1, Adds: false);
        editor.Tool.Hover(at);
        editor.Tool.Click(at);
        editor.ApplyChanges();
    }

    /// <summary>Drags with the chosen tool.</summary>
    private protected void Drag(Vector3 from, Vector3 offset)
    {
        Assert.True(editor.Tool.BeginDrag(new(from, 1, Adds: false)));
        for (var step = 1; step <= 4; step++)
            editor.Tool.DragTo(new(from + offset * step / 4, 1, Adds: false));
        editor.Tool.EndDrag();
        editor.MarkChanged<NetworkPart>();
        editor.ApplyChanges();
    }

    /// <summary>Presses a button of the chosen tool.</summary>
    private protected void Press(string button)
    {
        editor.Tool.Buttons.Single(found => found.Text == button).Press();
        editor.ApplyChanges();
    }

    /// <summary>Opens the town for driving. The player flies, because his car would stand in the road.</summary>
    internal static void OpenTown(Host host)
    {
        EditorSession.Of(host).IsDriving = true;
        host.Load("Editor", RoadEditorScene.Fill);
        // The player sits in his car as soon as the town is there. Only then does the key let him fly.
        var player = DefaultWorldHolder.Of(host).Entities.Query().All<PlayerTag>();
        host.StepUntil(() => player.Count > 0 || !EditorSession.Of(host).IsDriving);
        host.Input.Post(InputEvent.KeyDown(Key.E));
        host.Step(0.02f);
        host.Input.Post(InputEvent.KeyUp(Key.E));
    }

    /// <summary>Adds a hump of 0.6 m to the ground, 15 m east and 45 m north of the middle. It slopes to the north and south.</summary>
    internal static void AddHump(Scene scene)
    {
        const float halfWidth = 6;
        Vector3[] line = [new(0, -0.05f, -20), new(0, 0.6f, -5), new(0, 0.6f, 5), new(0, -0.05f, 20)];
        var side = new Vector3(halfWidth, 0, 0);
        var hump = scene.Create("Hump");
        hump.Layer = Layers.Ground;
        hump.Transform.Position = RoadEditorScene.Middle + new Vector3(15, 0, 45);
        hump.Add<MeshCollider>(c => c.Mesh = Content.MeshBuilder.Build("Hump", shape =>
        {
            for (var i = 1; i < line.Length; i++)
                shape.Quad(line[i - 1] - side, line[i] - side, line[i] + side, line[i - 1] + side, Color.White);
        }));
    }

    public void Dispose()
    {
        host.Dispose();
        GC.SuppressFinalize(this);
    }
}
