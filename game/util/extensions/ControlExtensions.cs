/*
 * Connects callbacks to controls and switches renderers on or off. The methods for buttons,
 * toggles, sliders and dropdowns clear the control's listeners before they add the new one, while
 * press areas collect their callbacks.
 */
namespace Streethaul.Util;

public enum PressEvent
{
    Pressed,
    Released,
    Dragged,
}

/// <summary>Gives a control a single listener, and removes those that it had before.</summary>
public static class ControlExtensions
{
    public static void AddButtonCallback(this Button button, Action callback)
    {
        // Clearing comes first, so setting up the same button twice still runs one callback per
        // click.
        button.ClearListeners();
        button.Clicked += callback;
    }

    public static void AddToggleCallback(this Toggle toggle, Action<bool> callback)
    {
        toggle.ClearListeners();
        toggle.Changed += callback;
    }

    public static void AddSliderCallback(this Slider slider, Action<float> callback)
    {
        slider.ClearListeners();
        slider.Changed += callback;
    }

    public static void AddDropdownCallback(this Dropdown dropdown, Action<int> callback)
    {
        dropdown.ClearListeners();
        dropdown.Changed += callback;
    }

    /// <summary>Adds a listener without removing the others.</summary>
    public static void AddEventTriggerCallback(this PressArea area, Action callback, PressEvent type)
    {
        // Any value other than Pressed and Released counts as a drag. The drag's argument is
        // dropped by a new lambda, so unsubscribing the callback itself wouldn't remove it.
        if (type == PressEvent.Pressed)
            area.Pressed += callback;
        else if (type == PressEvent.Released)
            area.Released += callback;
        else
            area.Dragged += _ => callback();
    }

    public static bool IsActive(this RectTransform rect) => rect.Object.IsActive;
    /// <summary>
    /// Assigns without checking the present state.
    /// </summary>
    public static void SetRendererEnabledIfNot(this MeshRenderer renderer) => renderer.IsVisible = true;
    public static void SetRendererDisabledIfNot(this MeshRenderer renderer) => renderer.IsVisible = false;
}
