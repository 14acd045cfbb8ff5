using System.Globalization;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>A setting with a number, which can be changed by a slider or typed in.</summary>
public class ConfigSliderValueUIItem : ConfigItemBase
{
    public Label valueNameText = null!;
    public Slider slider = null!;
    public NumberField inputField = null!;

    public void Initialize(string name, float value, Action<float> callback, bool wholeNumbers, float maxValue)
    {
        valueNameText.Text = name;
        inputField.Text = TextOf(value);
        slider.StepSize = wholeNumbers ? 1 : 0;
        slider.Max = maxValue;
        slider.Value = value;
        slider.Changed += v =>
        {
            callback(v);
            inputField.Text = TextOf(v);
        };
        inputField.Changed += text =>
        {
            if (!float.TryParse(text, CultureInfo.InvariantCulture, out var written) || !float.IsFinite(written))
                return;
            callback(written);
            slider.Value = written;
        };
    }

    public void Initialize(float value, float maxValue)
    {
        slider.Max = maxValue;
        slider.Value = value;
    }

    static string TextOf(float value) => value.ToString(CultureInfo.InvariantCulture);
}
