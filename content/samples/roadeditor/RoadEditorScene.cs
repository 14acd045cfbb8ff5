using Streethaul.Sim;
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// The road editor: a lawn on which the user lays roads. "Drive" turns them into a town with cars and people, from which the user can
/// return to the tools.
/// </summary>
static class RoadEditorScene
{
    public const string Name = "road-editor";

    /// <summary>
    /// The middle of the lawn. It is far from the world's origin, because the simulation takes the position (0, 0, 0) for one that isn't
    /// set.
    /// </summary>
    public static readonly Vector3 Middle = new(1000, 0, 1000);

    const float LawnReach = 5000; // metres

    public static void Fill(Scene scene)
    {
        var session = EditorSession.Of(scene.Host);
        if (session is { IsDriving: true, Network: { } network })
        {
            if (DrivenTown.TryFill(scene, session, network))
                return;
            session.IsDriving = false;
        }
        FillEditor(scene, session);
    }

    static void FillEditor(Scene scene, EditorSession session)
    {
        scene.Host.ServiceOrNew<TrafficGroupMaskSettings>(); // tells which cars may park
        var camera = SampleStage.Add(scene, Name, "Click  put down", "Stick and A  put down");
        camera.Object.Add<GamepadPointer>();
        // Roads may be laid anywhere, so no hills stand in their way. The user looks down, and doesn't see the lawn's edge.
        TownGround.AddFlatLawn(scene.Create("Lawn"), Middle, LawnReach);
        var view = EditorView.Add(scene, camera, session.ViewPlace ?? Middle, session.ViewHeight);
        var editor = new RoadEditor(scene, session);
        DebugDraw.IsOn = true;
        var lanes = scene.Create("Lanes").Add<PathDebugger>(static d => d.drawEditorTrafficPath = d.drawPedestrianConnectionPath = true);

        var keys = camera.Object.Get<SampleKeys>()!;
        var screen = new EditorScreen(scene, editor, view, keys.Reset.Object.Child("Panel")!);
        var pointer = new EditorPointer(editor, view);
        keys.UsesEscape = pointer.Escape;
        keys.HidesLines = isHidden => lanes.Enabled = !isHidden;
        var labels = new GroundLabels(scene, camera);
        editor.Label = labels.Write;
        var revision = editor.Revision;
        scene.Create("Editor").Add<EditorFrames>(f => f.Step = () =>
        {
            pointer.Follow();
            if (!pointer.IsHeld)
                editor.ApplyChanges();
            if (revision != editor.Revision)
                view.Uncover(EndsOfSelected(editor));
            revision = editor.Revision;
            screen.Refresh(editor.IsDragging);
            editor.Tool.Draw();
            foreach (var crossing in editor.IsDragging ? RoadCrossing.FindOf(MovedPieces(editor), editor.Network) : editor.OpenCrossings)
                crossing.Draw(editor);
            foreach (var end in editor.IsDragging ? [] : editor.LooseEnds)
                EndsOnJunctions.Draw(end, editor);
            foreach (var mistake in editor.Mistakes)
                EditorMarks.Mistake(mistake.Place);
            labels.EndFrame();
        });
    }

    /// <summary>Returns the pieces that change while a selected part is dragged: its own, and those that are joined to it.</summary>
    static HashSet<RoadSegmentCreator> MovedPieces(RoadEditor editor)
    {
        var dragged = PiecesOf(editor.Selection.Of<SceneComponent>());
        var neighbours = dragged.SelectMany(static piece => piece.createdTrafficNodes).Select(static node => node.MergeNode);
        return [.. dragged, .. PiecesOf(neighbours.OfType<TrafficNode>())];

        static RoadSegmentCreator[] PiecesOf(IEnumerable<SceneComponent> parts) =>
            [.. parts.Select(EditedNetwork.PieceOf).OfType<RoadSegmentCreator>()];
    }

    static IEnumerable<Vector3> EndsOfSelected(RoadEditor editor) =>
        editor.Selection.Of<RoadSegmentCreator>().SelectMany(static piece => piece.createdTrafficNodes)
            .Concat(editor.Selection.Of<TrafficNode>())
            .Select(static node => node.Transform.Position);

    /// <summary>Calls an action in each frame, for objects that aren't components.</summary>
    sealed class EditorFrames : SceneComponent
    {
        public Action Step = static () => { };

        protected override void EachFrame() => Step();
    }
}
