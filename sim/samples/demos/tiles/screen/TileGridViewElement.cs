namespace Streethaul.Sim.Samples.Demos;

/// <summary>A button that stands for a template of tiles.</summary>
public abstract class TileGridViewBase<T> : ViewButtonElementBase<T> where T : TileGridViewBase<T>
{
    public int ID { get; private set; }

    public void Initialize(int id, Sprite? sprite)
    {
        ID = id;
        Init(sprite);
    }
}

/// <summary>A variant in the list that opens beside a tile.</summary>
public sealed class PreviewTileGridViewElement : TileGridViewBase<PreviewTileGridViewElement>;

/// <summary>A type of tiles, of which one variant is chosen.</summary>
public sealed class TileGridViewElement : TileGridViewBase<TileGridViewElement>
{
    public Transform variantPopupPanel = null!;
    public Button? openPopupButton;

    public event Action<TileGridViewElement> OnPopupButtonClicked = delegate { };

    public Transform VariantPopupPanel => variantPopupPanel;

    protected override void Wake()
    {
        base.Wake();
        if (openPopupButton is null)
            return;
        openPopupButton.ClearListeners();
        openPopupButton.Clicked += () => OnPopupButtonClicked(this);
    }

    public void SwitchPopupButton(bool isActive) => openPopupButton?.Object.SetActive(isActive);
    public void SwitchPopup(bool isActive) => variantPopupPanel.Object.SetActive(isActive);
}
