using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>The letters R, N and D with a marker on the current gear. A click on a letter moves the lever there.</summary>
static class GearLever
{
    static readonly string[] gears = ["R", "N", "D"];

    public static (Slider Lever, Button Bounce, Button[] Letters) Add(SceneObject o)
    {
        var panel = o.Panel("Gears", Anchor.Bottom, 170, 16, 132, 48, Look.Panel, Look.ButtonCorner);
        var track = panel.Filling("Lever", 24, 0, 24);
        var marker = track.Panel("Marker", Anchor.Middle, 0, 0, 40, 40, Look.Accent, Look.ButtonCorner);
        marker.Get<Image>()!.CatchesPointer = false;
        var letters = gears.Select((gear, i) =>
            panel.Text(gear, 26, Anchor.Left, 4 + 42 * i, 0, 40, 40, Look.Quiet, bold: true, align: Anchor.Middle))
            .ToArray();
        var slider = track.Add<Slider>(s =>
        {
            s.Max = 2;
            s.StepSize = 1;
            s.IsReadOnly = true;
            s.IsNavigable = false;
            s.Handle = marker.Get<RectTransform>();
            s.Display = value =>
            {
                for (var i = 0; i < letters.Length; i++)
                    letters[i].Color = i == (int)value ? Look.Dark : Look.Quiet;
            };
        });
        var button = panel.Add<Button>();
        button.IsNavigable = false;
        return (slider, button, [.. letters.Select(Clickable)]);
    }

    static Button Clickable(Label letter)
    {
        letter.CatchesPointer = true;
        var button = letter.Object.Add<Button>();
        button.IsNavigable = false;
        return button;
    }

    /// <summary>
    /// Adds the names of the keys that shift. New players need them, because holding the brake doesn't make a truck with gears reverse.
    /// </summary>
    public static RectTransform AddKeys(SceneObject o)
    {
        var plate = o.Panel("Gear keys", Anchor.Bottom, 170, 66, 132, 20, Look.Panel, 4);
        plate.Get<Image>()!.CatchesPointer = false;
        plate.KeyHint("Q   gears   E", "LB   gears   RB");
        return plate.Get<RectTransform>()!;
    }

    public static RectTransform AddReverseHint(SceneObject o) => AddHint(
        o,
        "To back out: click the lever to R, then drive",
        "To back out: Q until R, then hold W",
        "To back out: LB until R, then hold RT");

    /// <summary>For a truck that shifts by itself: braking while it stands makes it reverse.</summary>
    public static RectTransform AddBrakeHint(SceneObject o) =>
        AddHint(o, "To back out: hold the brake pedal", "To back out: hold S", "To back out: hold LT");

    public static RectTransform AddNeutralHint(SceneObject o) => AddHint(
        o,
        "The truck is in neutral: click the lever to D",
        "The truck is in neutral: press E for D",
        "The truck is in neutral: press RB for D");

    static RectTransform AddHint(SceneObject o, string pointer, string key, string button)
    {
        var tag = o.Tag("", Anchor.Bottom, 304, 108, 400, 44);
        tag.Object.Child("Text")!.Add<KeyHint>(h =>
        {
            h.Pointer = pointer;
            h.Key = key;
            h.Button = button;
        });
        tag.Object.SetActive(false);
        return tag;
    }

    public static RectTransform AddEngineHint(SceneObject o)
    {
        var tag = o.Tag("The engine is off: press I to start it", Anchor.Bottom, 304, 108, 400, 44);
        tag.Object.SetActive(false);
        return tag;
    }
}
