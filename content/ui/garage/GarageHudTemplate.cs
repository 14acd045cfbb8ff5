using Streethaul.Ui;

namespace Streethaul.Content;

static class GarageHudTemplate
{
    public static void Fill(SceneObject o)
    {
        o.Add<RectTransform>().Fill();
        var group = new ToggleGroup();
        Toggle Page(string name, int icon, int place, Key key)
        {
            var toggle = o.Toggle(name, name, icon, Anchor.TopLeft, 24 + 144 * place, 20, 136, 48, group, Look.Panel);
            toggle.ShortcutKey = key;
            toggle.Display += isOn => toggle.HasFirstFocus = isOn;
            return toggle;
        }
        var main = Page("Home", Icons.Home, 0, Key.Digit1);
        var garage = Page("Truck", Icons.Truck, 1, Key.Digit2);
        var jobs = Page("Jobs", Icons.Clipboard, 2, Key.Digit3);
        main.SetWithoutEvent(true);
        var gems = Balance(o, "Gems", Icons.Diamond, Look.Route, 232);
        var cash = Balance(o, "Cash", Icons.Cash, Look.SoftGood, 84);
        var settings = o.IconButton("Settings", Icons.Gear, Anchor.TopRight, 24, 20, 48, 48);
        settings.GoesBack = true;
        settings.ShortcutButton = GamepadButton.Menu;
        var chat = o.IconButton("Chat", Icons.Chat, Anchor.TopRight, 380, 20, 48, 48);
        var forms = o.IconButton("Forms", Icons.Form, Anchor.TopRight, 436, 20, 48, 48);
        var drive = o.Button("Drive", "DRIVE", Icons.Trailer, Anchor.BottomRight, 24, 24, 240, 72, 30, isMain: true);
        var job = o.Panel("Chosen job", Anchor.BottomRight, 24, 102, 240, 30, Look.Panel, Look.ButtonCorner);
        o.Screen<UIGarageHud, UIGarageHudRefs>(r =>
        {
            r.toggleMain = main;
            r.toggleGarage = garage;
            r.toggleJobs = jobs;
            r.textJob = job.Text("", 16, Anchor.Middle, 0, 0, 228, 26, bold: true);
            r.tmp_textGems = gems;
            r.tmp_textCash = cash;
            r.buttonSettings = settings;
            r.buttonChat = chat;
            r.buttonForms = forms;
            r.buttonDrive = drive;
            r.rectTransformTutorialJobs = o.Tag("Find your first job here", Anchor.TopLeft, 464, 20, 260);
            r.rectTransformTutorialGarage = FarHint(o, "Learn to wash: open Truck", 260, place: 1);
            r.rectTransformTutorialMain = FarHint(o, "A new city is open: go Home", 290, place: 0);
            r.rectTransformChatMessage = o.Tag("Talk to other drivers", Anchor.TopRight, 380, 76, 220, 36);
        });
    }

    static RectTransform FarHint(SceneObject o, string text, float width, int place) =>
        o.TagWithBadge(text, 464, 20, width, 24 + 144 * place + 136);

    static Label Balance(SceneObject o, string name, int icon, Color color, float x)
    {
        var panel = o.Panel(name, Anchor.TopRight, x, 20, 136, 48);
        panel.Icon(icon, Anchor.Left, 14, 0, 24, color);
        return panel.Text("", 21, Anchor.Left, 48, 0, 80, 40, bold: true);
    }
}
