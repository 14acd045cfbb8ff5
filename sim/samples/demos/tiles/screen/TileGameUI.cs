/*
 * Connects the panels of the road builder's screen with the events of TileGameUIBase. A click
 * travels from a panel to an inherited handler, which raises the base event, while calls such as
 * Populate and SetMode go the other way, down to the panels. TileGameMobileUI overrides two of the
 * handlers to switch its touch buttons too.
 */
namespace Streethaul.Sim.Samples.Demos;

public class TileGameUI : TileGameUIBase
{
    /// <summary>Shown while the player builds.</summary>
    public SceneObject gameplayCanvas = null!;

    /// <summary>Shown while the player sends cars or pedestrians to destinations.</summary>
    public SceneObject controlCanvas = null!;
    public TileGridView tileGridView = null!;
    public ModePanel modePanel = null!;
    public PagePanel pagePanel = null!;
    public GameModePanel gameModePanel = null!;

    protected override void Wake()
    {
        pagePanel.OnPageClicked += OnPageSelectedInternal;
        gameModePanel.OnModeSelected += OnGameModeSelectedInternal;
        // This handler and OnModeSelectedInternal are virtual, so these subscriptions also reach
        // the overrides in TileGameMobileUI.
        tileGridView.OnTileSelected += OnTileSelectedInternal;
        tileGridView.OnVariantSelected += OnVariantSelectedInternal;
        tileGridView.OnVariantPopupOpened += OnPopupOpenedInternal;
        modePanel.OnModeClicked += OnModeSelectedInternal;
    }

    public override void InitPages(int pageCount) => pagePanel.Init(pageCount);
    public override void Populate(IReadOnlyList<TemplateData>? templates) => tileGridView.Populate(templates);
    public override void SetVariant(TemplateType type, int variant) => tileGridView.SetVariant(type, variant);

    public override void SetMode(GameModeType mode)
    {
        gameplayCanvas.SetActive(mode == GameModeType.TileMode);
        controlCanvas.SetActive(mode != GameModeType.TileMode);
        gameModePanel.SelectMode(mode);
    }
}

/// <summary>Adds on-screen buttons for touch screens: they place, rotate and unselect a tile.</summary>
public sealed class TileGameMobileUI : TileGameUI
{
    public TileGameMobileInput mobileInput = null!;

    protected override void Wake()
    {
        // The base method subscribes to the panels; without it no click would be reported.
        base.Wake();
        mobileInput.SwitchButtons(false);
    }

    public override void Unselect() => mobileInput.SwitchButtons(false);

    protected override void OnTileSelectedInternal(int id)
    {
        // The event is raised before the buttons are switched on, so they end up on even if a
        // listener calls Unselect meanwhile.
        base.OnTileSelectedInternal(id);
        mobileInput.SwitchButtons(true);
    }

    protected override void OnModeSelectedInternal(PlacingType type)
    {
        base.OnModeSelectedInternal(type);
        mobileInput.SwitchButtons(false);
        if (type != PlacingType.Remove)
            return;
        // These calls follow SwitchButtons(false), which would otherwise come last and could undo
        // them.
        mobileInput.SwitchAction(true);
        mobileInput.SwitchUnselect(true);
    }
}
