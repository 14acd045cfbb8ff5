using Streethaul.Content.Samples;
using Streethaul.Engine;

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

    public void Dispose()
    {
        host.Dispose();
        GC.SuppressFinalize(this);
    }
}
