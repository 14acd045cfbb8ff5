namespace Streethaul.Sim.Samples.Demos;

/// <summary>A button with an icon. It can be marked as selected.</summary>
/// <typeparam name="T">The element's own type.</typeparam>
public abstract class ViewButtonElementBase<T> : SceneComponent where T : ViewButtonElementBase<T>
{
    public Image? icon;
    public Button button = null!;
    public Color normalColor = Color.White, selectedColor = Color.Clear;

    public event Action<T> OnClicked = delegate { };

    public Sprite? Icon => icon?.Sprite;

    protected override void Wake()
    {
        button.ClearListeners();
        button.Clicked += () => OnClicked((T)this);
    }

    public void Init(Sprite? sprite)
    {
        if (icon is not null)
            icon.Sprite = sprite;
    }

    public void SwitchSelectionState(bool isSelected) => button.Face!.Color = isSelected ? selectedColor : normalColor;
}
