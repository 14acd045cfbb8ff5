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
        var isTyping = false;
        slider.Changed += v =>
        {
            callback(v);
            if (!isTyping)
                inputField.SetWithoutEvent(TextOf(v));
        };
        inputField.Changed += text =>
        {
            if (!float.TryParse(text, CultureInfo.InvariantCulture, out var written) || !float.IsFinite(written))
                return;
            isTyping = true;
            slider.Value = written;
            isTyping = false;
        };
        // The slider limits the number, and keeps the last one if the text isn't a number.
        inputField.Entered += _ => inputField.SetWithoutEvent(TextOf(slider.Value));
    }

    public void Initialize(float value, float maxValue)
    {
        slider.Max = maxValue;
        slider.Value = value;
    }

    static string TextOf(float value) => value.ToString(CultureInfo.InvariantCulture);
}
