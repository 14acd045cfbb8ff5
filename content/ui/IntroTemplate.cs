/*
 * Lays out a title screen as one column at the left edge, with the game's name, four buttons and a
 * line about the graphics; it attaches no click handlers.
 */
namespace Streethaul.Content;

static class IntroTemplate
{
    public static void Fill(SceneObject o)
    {
        o.Add<RectTransform>().Fill();
        // The height of 0 is only an offset: the anchors set next stretch the column to its
        // parent's full height. Buttons 348 wide at 56 leave 56 free on the right.
        var column = o.Box("Column", Anchor.TopLeft, 0, 0, 460, 0);
        (column.Get<RectTransform>()!.AnchorMin, column.Get<RectTransform>()!.AnchorMax) = (new(0, 0), new(0, 1));
        column.Add<Image>(i => i.Color = Look.Panel);
        column.Text("STREETHAUL", 58, Anchor.TopLeft, 56, 84, 380, 70, bold: true);
        column.Text("Real streets. Real deadlines.", 20, Anchor.TopLeft, 56, 150, 380, 30, Look.Accent);
        column.Button("Play", "Let's drive", Icons.Truck, Anchor.TopLeft, 56, 228, 348, 68, 28, isMain: true).HasFirstFocus = true;
        column.Button("Exit", "Abandon current job", Icons.Cross, Anchor.TopLeft, 56, 308, 348, 52);
        column.Button("Test", "test mission", Icons.Flag, Anchor.TopLeft, 56, 372, 348, 52);
        column.Button("Settings", "Settings", Icons.Gear, Anchor.TopLeft, 56, 436, 348, 52);
        column.Text("Graphics set to Medium. Change in <color=#B4DEA6>Settings</color>", 17, Anchor.BottomLeft, 56, 30, 380, 24, Look.Quiet);
    }
}
