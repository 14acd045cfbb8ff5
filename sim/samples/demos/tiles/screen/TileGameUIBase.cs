namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// The user interface of the road builder. It only reports the player's clicks by events. <see cref="TileGameManager"/> then tells it what
/// to show.
/// </summary>
public abstract class TileGameUIBase : SceneComponent
{
    public event Action<int> OnPageSelected = delegate { };
    public event Action<GameModeType> OnGameModeSelected = delegate { };

    /// <summary>Raised with the id of the template.</summary>
    public event Action<int> OnTileSelected = delegate { };
    public event Action<TemplateType, int> OnVariantSelected = delegate { };
    public event Action<PlacingType> OnModeClicked = delegate { };
    public event Action OnVariantPopupOpened = delegate { };

    public abstract void InitPages(int pageCount);
    public abstract void Populate(IReadOnlyList<TemplateData>? templates);
    public abstract void SetVariant(TemplateType type, int variant);
    public virtual void SetMode(GameModeType mode) { }
    public virtual void Unselect() { }

    protected virtual void OnTileSelectedInternal(int id) => OnTileSelected(id);
    protected virtual void OnModeSelectedInternal(PlacingType type) => OnModeClicked(type);
    protected void OnPageSelectedInternal(int page) => OnPageSelected(page);
    protected void OnGameModeSelectedInternal(GameModeType mode) => OnGameModeSelected(mode);
    protected void OnVariantSelectedInternal(TemplateType type, int variant) => OnVariantSelected(type, variant);
    protected void OnPopupOpenedInternal() => OnVariantPopupOpened();
}
