using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Templates for the rows of the settings list, and for the tabs above it.</summary>
static class SettingRows
{
    public const float Height = 44;

    const float ValueWidth = 300;

    public static readonly Template Number = new("Number", o =>
    {
        var name = Begin(o);
        var slider = o.Slider("Slider", Anchor.Right, 92, 0, ValueWidth - 84, 32);
        var field = o.NumberField("Field", Anchor.Right, 8, 0, 76, 32);
        o.Add<ConfigSliderValueUIItem>(r =>
        {
            r.valueNameText = name;
            r.slider = slider;
            r.inputField = field;
        });
    });

    public static readonly Template Choice = new("Choice", o =>
    {
        var name = Begin(o);
        var dropdown = o.Dropdown("Value", Anchor.Right, 8, 0, ValueWidth, 34);
        dropdown.TextOf = SettingNames.Of;
        o.Add<ConfigEnumValueUIItem>(r =>
        {
            r.valueNameText = name;
            r.dropDown = dropdown;
        });
    });

    public static readonly Template Switch = new("Switch", o =>
    {
        var name = Begin(o);
        var toggle = o.Toggle("Value", "off", 0, Anchor.Right, 8, 0, 84, 32, size: 16);
        var look = toggle.Display;
        toggle.Display = isOn =>
        {
            look?.Invoke(isOn);
            toggle.Caption().Text = isOn ? "on" : "off";
        };
        o.Add<ConfigBoolValueUIItem>(r =>
        {
            r.valueNameText = name;
            r.toggle = toggle;
        });
    });

    public static readonly Template Tab = new("Tab", o =>
    {
        o.Add<RectTransform>().Place(Anchor.TopLeft, 0, 0, 170, 40);
        var toggle = o.Toggle("Tab", "", 0, Anchor.TopLeft, 0, 0, 166, 40, size: 16);
        // The selected tab can't be pressed, but it shouldn't look disabled.
        toggle.DisplayEnabled = static _ => { };
        var mark = toggle.Object.Panel("Changed", Anchor.TopRight, 6, 6, 8, 8, Look.Good, cut: 0).Get<Image>()!;
        mark.CatchesPointer = false;
        mark.Object.SetActive(false);
        o.Add<ToolbarButton>(b =>
        {
            b.toggle = toggle;
            b.buttonText = toggle.Caption();
            b.indicator = mark;
        });
    });

    static Label Begin(SceneObject o)
    {
        var rect = o.Add<RectTransform>().Fill();
        rect.AnchorMin = new(0, 1);
        rect.Pivot = new(0, 1);
        rect.SizeDelta = new(0, Height);
        var name = o.Filling("Name", 14, 0, ValueWidth + 20).Write("", 17, Look.Text, false, Anchor.Left);
        name.Object.Add<PlainName>();
        return name;
    }
}
