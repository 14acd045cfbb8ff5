/*
 * Lays out a fixed table of controls, with the key, its meaning and the gamepad button in three
 * columns. It only shows text: the shortcuts for pause, mirrors and camera are set in
 * DriveHudTemplate, so a change there needs one in the rows here.
 */
namespace Streethaul.Content;

/// <summary>A panel that lists the keys and gamepad buttons of the drive.</summary>
static class ControlsPanel
{
    static readonly (string Key, string Meaning, string Pad)[] rows =
    [
        ("W  S", "Throttle, brake", "RT  LT"),
        ("A  D", "Steer", "Left stick"),
        ("E  Q", "Gear up, down (manual)", "RB  LB"),
        ("Space", "Handbrake", "A"),
        ("C", "Camera", "Y"),
        ("V", "Mirrors", "D-pad down"),
        ("L  K", "Low, high beam", "D-pad up"),
        ("Z  X", "Turn signals", "D-pad left, right"),
        ("H", "Hazard lights", ""),
        ("B", "Horn", "Left stick pressed"),
        ("I", "Engine off, on", ""),
        ("Right click", "Look around", "Right stick"),
        ("Esc", "Pause", "Menu"),
    ];

    public static void Add(SceneObject o)
    {
        // The height follows the row count: 13 rows give 64 + 36 * 13 = 532 units.
        var panel = o.Panel("Controls", Anchor.Right, 80, 0, 560, 64 + 36 * rows.Length);
        panel.Text("Controls", 26, Anchor.TopLeft, 28, 14, 300, 38, bold: true);
        for (var i = 0; i < rows.Length; i++)
        {
            // The last of 13 rows starts at 490.
            var y = 58 + 36 * i;
            panel.Text(rows[i].Key, 20, Anchor.TopLeft, 28, y, 110, 30, Look.Accent, bold: true);
            panel.Text(rows[i].Meaning, 20, Anchor.TopLeft, 152, y, 220, 30);
            panel.Text(rows[i].Pad, 18, Anchor.TopRight, 28, y, 180, 30, Look.Quiet);
        }
    }
}
