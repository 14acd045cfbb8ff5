using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>
/// Marks the chosen tile in the row of tiles, and names it or the one under the pointer. If a new tile doesn't look or join as one would
/// expect, it explains for a few seconds why.
/// </summary>
sealed class TileHelp : SceneComponent
{
    const float ExplanationSeconds = 9;
    const string Removes = "Click a tile to remove it",
        TakesShape = "A tile takes the shape that fits its neighbours. Lay a road beside it, and it becomes a crossing.",
        StaysApart = "Avenues only join streets over an \"Avenue that narrows to a street\". R turns its narrow end to the street.";

    public TileGameManager Game = null!;
    public TileGridView View = null!;
    public Button RemoveButton = null!;
    public SceneObject Panel = null!;
    public Label Text = null!;

    readonly Dictionary<int, string> names = [];
    string explanation = "";
    TemplateType? picked;
    RuntimeRoadTile? chosen;
    float secondsLeft;

    RuntimeRoadTilePlacer Placer => Game.runtimeRoadTilePlacer;

    IEnumerable<TileGridViewElement> Elements =>
        View.gridParent.Children.Select(static tile => tile.Object.Get<TileGridViewElement>()).OfType<TileGridViewElement>();

    protected override void FirstFrame()
    {
        Game.tileFactoryBase.IterateFactory((template, _, _) => names.Add(template.ID, template.Object.Name));
        Game.tileGameUI.OnVariantSelected += (type, _) => picked = type;
        Placer.Changed += placed =>
        {
            explanation = placed is null ? "" : Explain(placed);
            secondsLeft = ExplanationSeconds;
        };
    }

    /// <summary>
    /// Chooses the tile that the player has picked from the list of its type, so that the next click lays it. This is done a little after
    /// the pick: the list closes with that click, which would otherwise lay the tile below it.
    /// </summary>
    void TakePicked()
    {
        if (picked is not { } type)
            return;
        picked = null;
        Elements.Single(element => element.ID == Game.tileFactoryBase.GetTemplate(type, -1)!.ID).button.Press();
    }

    string Explain(RuntimeRoadTile placed)
    {
        if (Placer.StaysApart(placed))
            return StaysApart;
        return placed.TemplateType == Placer.SelectedTile!.TemplateType ? "" : TakesShape;
    }

    protected override void LateFrame()
    {
        TakePicked();
        if (Placer.SelectedTile != chosen)
            secondsLeft = 0;
        chosen = Placer.SelectedTile;
        foreach (var element in Elements)
            element.SwitchSelectionState(element.ID == chosen?.ID);
        RemoveButton.Face!.Color = Game.PlacingType == PlacingType.Remove ? Look.Accent : Look.Button;
        secondsLeft -= Host.Time.UnscaledDelta;
        Text.Text = NameOf(Host.Ui.Pointers.Hovered) ?? (secondsLeft > 0 && explanation != "" ? explanation : NameOfChosen());
        Panel.SetActive(Text.Text != "");
    }

    string? NameOf(Selectable? button)
    {
        if (button is null)
            return null;
        if (button == RemoveButton)
            return Removes;
        var id = button.Get<TileGridViewElement>()?.ID ?? button.Get<PreviewTileGridViewElement>()?.ID;
        return id is { } tile ? names[tile] : null;
    }

    string NameOfChosen()
    {
        if (Game.PlacingType == PlacingType.Remove)
            return Removes;
        return chosen is null ? "" : names[chosen.ID];
    }
}
