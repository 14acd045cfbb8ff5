using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>Shows a button over a place in the world where the player can do something.</summary>
public sealed class PlayerInteractTriggerPresenter : SceneComponent
{
    WorldInteractView? worldInteractView;
    bool worldButtonIsLocked;

    public Transform worldCanvasParent = null!;

    /// <summary>Makes an object with a <see cref="WorldInteractView"/>.</summary>
    public Template worldInteractViewTemplate = null!;

    public void SetWorldButton(Vector3 worldPosition, Action? onClickAction, string text = "") =>
        worldInteractView?.SetWorldButton(worldPosition, onClickAction, text);

    public void SwitchWorldButtonState(bool isActive)
    {
        if (!worldButtonIsLocked)
            worldInteractView?.SwitchWorldButtonState(isActive);
    }

    /// <summary>Like <see cref="SwitchWorldButtonState"/>, but the other method can't hide a button that was shown by this one.</summary>
    public void SwitchWorldButtonStateQuest(bool isActive)
    {
        worldButtonIsLocked = isActive;
        worldInteractView?.SwitchWorldButtonState(isActive);
    }

    protected override void FirstFrame()
    {
        var view = Object.Scene.Create(worldInteractViewTemplate, worldCanvasParent.Object);
        view.SetActive(false);
        worldInteractView = view.Get<WorldInteractView>();
    }
}
