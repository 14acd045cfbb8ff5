using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>
/// A finished block of streets with four junctions, which the player adds and removes with one button. The roads beside it join it by
/// themselves.
/// </summary>
static class TileChunk
{
    static readonly Cell size = new(3, 3), court = new(1, 1);

    /// <summary>The cells of the block if its first one is this one.</summary>
    public static IEnumerable<Cell> CellsFrom(Cell first) => size.From(first);


    static readonly Template button = new("Chunk button", o =>
    {
        o.Add<RectTransform>().Fill();
        var place = o.Panel("Place", Anchor.Middle, 0, 0, 176, 84);
        place.Text("A quarter, ready made", 14, Anchor.Top, 0, 8, 168, 20, align: Anchor.Middle);
        var face = place.Button("Face", "On", 0, Anchor.Bottom, 0, 8, 110, 44, isMain: true);
        face.IsNavigable = false;
        var world = place.Add<WorldButton>(b =>
        {
            b.button = face;
            b.buttonText = face.Caption();
        });
        place.Add<ChunkButton>(b => b.Text = face.Caption());
        o.Add<WorldInteractView>(v => v.worldButton = world);
    });

    /// <summary>Adds the block, which is hidden at first. Its cells are reserved, so that no other tile can be laid there.</summary>
    public static RuntimeRoadChunkTile Add(Scene scene, Cell first, TileGrid grid)
    {
        var o = scene.Create("Chunk");
        o.Transform.Position = CellUtils.TileToWorld(first + court, TileKind.Size);
        var shown = scene.Create("Shown", o);
        foreach (var cell in size.From(first))
            if (cell != first + court)
                AddStreet(o, shown, cell, cell - first);
        MergeEnds([.. o.GetInChildren<TrafficNode>()]);

        var segment = o.Add<RuntimeSegment>();
        segment.Bake();
        shown.SetActive(false);
        foreach (var cell in size.From(first))
            grid.data[cell] = segment;
        var view = scene.Create(button).Get<WorldInteractView>()!;
        return o.Add<RuntimeRoadChunkTile>(c =>
        {
            c.runtimeSegment = segment;
            c.meshParent = shown;
            c.worldButton = view;
        });
    }

    static void AddStreet(SceneObject chunk, SceneObject shown, Cell cell, Cell place)
    {
        var kind = place.X != court.X && place.Y != court.Y ? TilePages.Cross : TilePages.Straight;
        var rotation = Rotations.Yaw(place.X == court.X ? 90 : 0);
        var road = chunk.Scene.Create(TownPieces.Template, chunk).Get<RoadSegmentCreator>()!;
        road.Transform.Place(CellUtils.TileToWorld(cell, TileKind.Size), rotation);
        kind.LayRoad!(road);

        // The light posts are shown and hidden together with the streets.
        road.TrafficLights.SetParent(shown.Transform);
        road.PedestrianLights.SetParent(shown.Transform);
        var street = chunk.Scene.Create(kind.Name, shown);
        street.Transform.Place(road.Transform.Position, rotation);
        kind.Show(street);
    }

    /// <summary>Merges the nodes at which two streets meet.</summary>
    static void MergeEnds(TrafficNode[] ends)
    {
        for (var i = 0; i < ends.Length; i++)
            for (var j = 0; j < i; j++)
                if (Vector3.Distance(ends[i].Transform.Position, ends[j].Transform.Position) < 0.1f)
                    ends[i].SetMerge(ends[j]);
    }
}

/// <summary>Says on the button of the block what a click does, and keeps the button within the window.</summary>
sealed class ChunkButton : SceneComponent
{
    const float Above = 80, Below = 190, Beside = 14, Gap = 10; // room in canvas units that the panels at the window's edges need

    public Label Text = null!;

    /// <summary>The explanation of the game, on the right of the window. While it is open, the button stays above it.</summary>
    public RectTransform? Introduction;

    /// <summary>This runs after the button has followed its place in the city.</summary>
    public override int Order => 1;

    protected override void LateFrame()
    {
        Text.Text = Text.Text switch
        {
            "On" => "Add it",
            "Off" => "Remove it",
            var other => other,
        };
        var place = Get<RectTransform>()!;
        var window = VisibleWorld.Of(Host).WindowSize / Host.Ui.Scale;
        var half = place.SizeDelta / 2;
        var at = place.AnchoredPosition;
        if (at.X < -half.X || at.X > window.X + half.X || at.Y < 0 || at.Y > window.Y)
            return; // its block is out of view
        var below = Introduction is { Object.IsActiveInHierarchy: true } open
            ? window.Y / 2 + open.AnchoredPosition.Y + open.SizeDelta.Y / 2 + Gap
            : Below;
        var most = window.Y - half.Y - Above;
        place.AnchoredPosition = new(
            Math.Clamp(at.X, half.X + Beside, window.X - half.X - Beside),
            Math.Clamp(at.Y, MathF.Min(half.Y + below, most), most));
    }
}
