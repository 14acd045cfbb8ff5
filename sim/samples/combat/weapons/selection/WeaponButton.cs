namespace Streethaul.Sim.Samples;

/// <summary>Chooses one weapon, or puts it away.</summary>
public sealed class WeaponButton : SceneComponent
{
    public Button button = null!;

    /// <summary>Lies over the button while its weapon is the chosen one.</summary>
    public Image overlay = null!;

    public void Initialize(Action onClick) => button.Clicked += onClick;
    public void SwitchSelectionState(bool isSelected) => overlay.Object.SetActive(isSelected);
}
