/*
 * Assembles the scene in which pipes are laid: camera, yard, PipelineHandler and a separate pipe
 * that grows by buttons. The handler is the link between the parts: the Escape key asks for its
 * state, and LaysFirstPipes calls it to lay three pipelines. These calls come in that component's
 * first frame, after Fill has set the handler up.
 */
using Streethaul.Splines;
using Streethaul.Splines.Examples;

namespace Streethaul.Content.Samples;

/// <summary>A yard in which the user lays pipes with clicks. Beside it is a pipe that buttons extend and tilt.</summary>
static class SplinePipesScene
{
    public static void Fill(Scene scene)
    {
        var camera = SplineStage.Add(
            scene,
            "spline-pipes",
            "Click  lay, join, close     Esc  let go, the first piece stays     ",
            "Stick and A  lay, join or close a pipe     B  let go, the first piece stays     ");
        camera.Transform.Place(new(-3, 37, -43), Rotations.Look(new(0.02f, -0.86f, 1)));
        camera.Object.Add<GamepadPointer>();
        PipeYard.Add(scene);
        var handler = scene.Create("Pipelines").Add<PipelineHandler>(h =>
        {
            // Equals the spacing of the slabs in PipeYard, so that grid points fall on the middles
            // of slabs.
            h.gridSize = 2;
            h.distanceThreshold = 2.5f;
            h.splineResolution = 500;
            h.indicatorTemplateIdle = Marker("Idle", "f2f2ee");
            h.indicatorTemplateCreating = Marker("Creating", "ffc646");
            h.indicatorTemplateCantCreate = Marker("Refused", "e5484d");
            h.indicatorTemplateClick = Marker("Join", "75db32");
            h.coverTemplate = SplineBuilder.Shown("Cover", PipeModels.Cover);
            h.holderTemplate = SplineBuilder.Shown("Holder", PipeModels.Holder);
            // The meshes of pipe and cover are built round their own axis, so they need lifting to
            // the pipe's height. The holder's mesh starts at the ground and already reaches up to
            // the pipe, so it gets no offset.
            h.coverOffset = new(0, PipeModels.Height, 0);
            h.pipeObjects = [new()
            {
                template = SplineBuilder.Shown("Pipe", PipeModels.Pipe),
                offset = new(0, PipeModels.Height, 0),
                fillMode = PopulationFillMode.SCALE_TO_FIT
            }];
        });
        // The state is read anew at each call, so Escape belongs to the handler only while a
        // pipeline is being laid. SampleKeys has to be on the camera already, so this must come
        // after SplineStage.Add.
        camera.Object.Get<SampleKeys>()!.UsesEscape = () => handler.state == PipelineHandler.State.CREATING_PIPELINE;
        scene.Create("First pipes").Add<LaysFirstPipes>(f => f.Handler = handler);
        AddGrowingPipe(scene, camera);
    }

    static Template Marker(string name, string color) => SplineBuilder.Shown(name, PipeModels.Marker(Color.Hex(color)));

    /// <summary>
    /// Places the pipe at x = -31, beyond the edge of the paving at -27, and gives its component
    /// the images, sprites and templates that it works with.
    /// </summary>
    static void AddGrowingPipe(Scene scene, Camera camera)
    {
        var buttons = scene.Create("Pipe buttons");
        buttons.Add<RectTransform>(r => r.RootLayer = 4).Fill();
        // All three buttons are created at the same spot in the middle of the layer. Nothing here
        // moves them apart; the component gets the camera and an offset for the rotation buttons.
        Image Button(string name) => buttons.Box(name, Anchor.Middle, 0, 0, 38, 38).Add<Image>();
        var pipe = scene.Create("Growing pipe");
        pipe.Transform.Place(new(-31, 1.6f, -11), Rotations.Look(Vector3.UnitZ));
        pipe.Add<CreateAndRotateSegments>(c =>
        {
            c.mainCamera = camera;
            c.rotationButtonsOffset = 5.5f;
            c.addButton = Button("Add");
            // Right goes with the sign for down and left with the one for up. The sprites below
            // follow the same pairing, so swap both or neither.
            c.rotateRightButton = Button("Down");
            c.rotateLeftButton = Button("Up");
            c.addButtonSprites = RoundButtons.Plus;
            c.rotateRightButtonSprites = RoundButtons.Down;
            c.rotateLeftButtonSprites = RoundButtons.Up;
            c.pipeTemplate = SplineBuilder.Shown("Pipe", PipeModels.Pipe);
            c.pipeHolders = SplineBuilder.Shown("Clamp", PipeModels.Clamp);
            c.pipeCover = SplineBuilder.Shown("Cover", PipeModels.Cover);
        });
    }
}

/// <summary>Lays some pipes at the start, so that there is something to join.</summary>
sealed class LaysFirstPipes : SceneComponent
{
    public PipelineHandler Handler = null!;

    /// <summary>
    /// All points have even coordinates, to match the handler's grid of 2 m, and lie within the
    /// slabs. Their y is 0 because the handler's offsets add the height.
    /// </summary>
    protected override void FirstFrame()
    {
        Lay([new(-14, 0, 10), new(-4, 0, 10), new(0, 0, 4), new(8, 0, 2)]);
        Lay([new(20, 0, 12), new(20, 0, 2), new(14, 0, -6)]);
        Lay([new(-16, 0, -8), new(-8, 0, -10), new(0, 0, -8)]);
    }

    /// <summary>
    /// Needs at least one point, since the first one starts the pipeline. Each further point adds a
    /// segment, so four points make one start and three segments. Disable comes last, when the
    /// pipeline has all its segments.
    /// </summary>
    void Lay(ReadOnlySpan<Vector3> points)
    {
        var pipeline = Handler.CreatePipeline(points[0]);
        foreach (var point in points[1..])
            pipeline.CreateSegment(point);
        pipeline.Disable();
    }
}
