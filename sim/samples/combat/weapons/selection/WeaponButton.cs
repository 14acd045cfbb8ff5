namespace Streethaul.Sim.Samples;

/// <summary>A button that selects a weapon, or puts it away.</summary>
public sealed class WeaponButton : SceneComponent
{
    public Button button = null!;

    /// <summary>Covers the button while its weapon is selected.</summary>
    public Image overlay = null!;

    public void Initialize(Action onClick) => button.Clicked += onClick;
    public void SwitchSelectionState(bool isSelected) => overlay.Object.SetActive(isSelected);
}
