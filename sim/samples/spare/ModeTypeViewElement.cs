/*
 * Passes clicks on a button on as an event.
 */
namespace Streethaul.Sim.Samples.Demos;

/// <summary>A button that selects a <see cref="PlacingType"/>.</summary>
public sealed class ModeTypeViewElement : SceneComponent
{
    public PlacingType placingType;
    public Button button = null!;

    public event Action<PlacingType> OnClicked = delegate { };

    protected override void Wake()
    {
        button.ClearListeners();
        // The lambda reads placingType at each click, so later changes to the field count.
        button.Clicked += () => OnClicked(placingType);
    }
}
