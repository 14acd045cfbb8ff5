using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>The letters R, N and D with a marker on the current gear. A click on a letter moves the lever there.</summary>
static class GearLever
{
    static readonly string[] gears = ["R", "N", "D"];

    public static (Slider Lever, Button[] Letters) Add(SceneObject o)
    {
        var panel = o.Panel("Gears", Anchor.Bottom, 170, 16, 132, 48, Look.Panel, Look.ButtonCorner);
        var track = panel.Filling("Lever", 24, 0, 24);
        var marker = track.Panel("Marker", Anchor.Middle, 0, 0, 40, 40, Look.Accent, Look.ButtonCorner);
        marker.Get<Image>()!.CatchesPointer = false;
        var letters = gears.Select((gear, i) => AddLetter(panel, gear, 4 + 42 * i)).ToArray();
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
                    letters[i].Caption().Color = i == (int)value ? Look.Dark : Look.Quiet;
            };
        });
        return (slider, letters);
    }

    static Button AddLetter(SceneObject panel, string gear, float x)
    {
        var letter = panel.Panel("Gear " + gear, Anchor.Left, x, 0, 40, 40, Color.Clear, Look.ButtonCorner);
        letter.Filling("Text").Write(gear, 26, Look.Quiet, true, Anchor.Middle);
        return letter.Add<Button>(b => b.IsNavigable = false);
    }

    /// <summary>
    /// Adds the names of the keys that shift. New players need them, because a truck doesn't reverse when one holds the brake, unless it
    /// shifts by itself. A click on them moves the lever by one step.
    /// </summary>
    public static Button AddKeys(SceneObject o)
    {
        var plate = o.Panel("Gear keys", Anchor.Bottom, 170, 66, 132, 20, Look.Panel, 4);
        plate.KeyHint("Q   gears   E", "LB   gears   RB");
        return plate.Add<Button>(b => b.IsNavigable = false);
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
