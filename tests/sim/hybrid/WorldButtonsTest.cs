/*
 * Checks the buttons that float above traffic nodes: a click selects the node, a button goes when
 * its node goes, and a caller can put other buttons in their place. Start must run first in each
 * test, since it loads the camera and the canvas and sets the selector. Nodes are then added to
 * the host's default entity world, a few frames let the selector make its views from the template,
 * and taps are sent to window positions worked out from the camera.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class WorldButtonsTest : IDisposable
{
    static readonly Template View = new("Select", o =>
    {
        o.Add<RectTransform>().Fill();
        var button = o.Scene.Create("Button", o);
        button.Add<RectTransform>().Place(Anchor.Middle, 0, 0, 60, 30);
        var view = o.Add<WorldInteractView>();
        // The clickable face is a child that fills its parent, so a tap anywhere within the 60 by
        // 30 area in the middle of the view hits it.
        view.worldButton = button.Add<WorldButton>(b =>
        {
            var face = o.Scene.Create("Face", button);
            face.Add<RectTransform>().Fill();
            face.Add<Image>();
            b.button = face.Add<Button>();
            b.buttonText = face.Add<Label>();
        });
    });

    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    TrafficNodeEntitySelectorService selector = null!;

    EntityManager Entities => DefaultWorldHolder.Of(host).Entities;

    public void Dispose() => host.Dispose();

    void Start()
    {
        // The window size fixes where world positions appear. Its middle is (640, 360), where the
        // second test taps.
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        host.Load("City", scene =>
        {
            // The camera looks along +Z from a height of 3 m, the same height above the ground at
            // which the buttons float.
            scene.Create("Eye").Add<Camera>().Transform.Place(new(0, 3, -20), Quaternion.Identity);
            var canvas = scene.Create("Canvas");
            canvas.Add<RectTransform>().Fill();
            selector = canvas.Add<TrafficNodeEntitySelectorService>(s =>
            {
                s.template = View;
                s.poolSize = 2;
                s.draw = true;
                s.sceneMesh = new Mesh();
                s.defaultMaterial = new Material(Shaders.Figure);
                s.selectedMaterial = new Material(Shaders.Figure);
            });
        });
    }

    Entity AddNode(float x)
    {
        var node = Entities.Create(ComponentType.Of<TrafficNodeSettingsComponent>());
        Entities.Add(node, LocalTransform.At(new(x, 0, 0), Quaternion.Identity));
        return node;
    }

    void Wait()
    {
        // Gives the selector a few frames to notice nodes that were added or destroyed and to
        // place its buttons.
        for (var i = 0; i < 3; i++)
            host.Step(0.02f);
    }

    [Fact]
    public void A_click_on_the_button_above_a_node_selects_the_node()
    {
        Start();
        Entity[] nodes = [AddNode(-5), AddNode(5)];
        Wait();
        foreach (var node in nodes)
        {
            // A button floats 3 m above its node, so that point is projected to the window to find
            // where to tap.
            var at = Camera.Main!.WorldToScreen(Entities.Read<LocalTransform>(node).Position + new Vector3(0, 3, 0));
            host.Tap(new Vector2(at.X, at.Y));
            Assert.Equal(node, selector.SelectedEntity);
            Wait();
            // Exactly one mesh may have the selected material. In the second round this also shows
            // that the first node has lost its mark.
            var marker = Assert.Single(
                Entities.Query().All<MeshInstance>().ToArray(),
                m => Entities.Read<MeshInstance>(m).Material == selector.selectedMaterial);
            Assert.Equal(Entities.Read<LocalTransform>(node).Position, Entities.Read<LocalToWorld>(marker).Position);
        }
    }

    [Fact]
    public void A_button_is_removed_with_its_node_and_a_caller_can_replace_all_buttons()
    {
        Start();
        var gone = AddNode(-5);
        AddNode(5);
        Wait();
        // Views whose object is switched off are left out, so what is kept in the pool for later
        // doesn't count as a button.
        int Buttons() => host.FindAll<WorldInteractView>().Count(view => view.Object.IsActiveInHierarchy);
        Assert.Equal(2, Buttons());
        Entities.Destroy(gone);
        Wait();
        Assert.Equal(1, Buttons());

        var clicked = "";
        // One node still exists here. That only one button is counted afterwards shows that the
        // node's own button doesn't come back beside the caller's.
        selector.ClearAll();
        selector.SetSelectedEntities(
            [new() { BindingID = 1000, Position = new(0, 0, 0), OnClick = () => clicked = "lane" }],
            "LaneButtons");
        Wait();
        Assert.Equal(1, Buttons());
        // The button floats 3 m above its position at the origin, at (0, 3, 0). That is straight
        // ahead of the camera, so it appears in the middle of the window.
        host.Tap(new Vector2(640, 360));
        Assert.Equal("lane", clicked);
    }
}
