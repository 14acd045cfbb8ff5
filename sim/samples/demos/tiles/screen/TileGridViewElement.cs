namespace Streethaul.Sim.Samples.Demos;

/// <summary>A button that selects a template.</summary>
public abstract class TileGridViewBase<T> : ViewButtonElementBase<T> where T : TileGridViewBase<T>
{
    public int ID { get; private set; }

    public void Initialize(int id, Sprite? sprite)
    {
        ID = id;
        Init(sprite);
    }
}

/// <summary>The button of a variant, in the list that opens beside the button of its type.</summary>
public sealed class PreviewTileGridViewElement : TileGridViewBase<PreviewTileGridViewElement>;

/// <summary>The button for a type of tile. It shows the selected variant.</summary>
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
