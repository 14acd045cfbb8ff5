namespace Streethaul.Util;

/// <summary>Gives controls a single listener: whoever listened before no longer does.</summary>
public static class ControlExtensions
{
    public static void AddButtonCallback(this Button button, Action callback)
    {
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

    public static bool IsActive(this RectTransform rect) => rect.Object.IsActive;
    public static void SetRendererEnabledIfNot(this MeshRenderer renderer) => renderer.IsVisible = true;
    public static void SetRendererDisabledIfNot(this MeshRenderer renderer) => renderer.IsVisible = false;
}
