/*
 * Builds the screen that lies over the view while driving: street name, compass, speedometer, gear
 * lever, pedals, steering areas, mirrors and hints. Fill creates the parts, partly through other
 * panels' Add methods and partly through the helpers below, and then passes them to UIDriveHud in
 * the refs. It holds no driving logic; the only state it touches is DriveViews, which supplies the
 * mirror pictures and is told whether each mirror is shown.
 */
using Streethaul.Ui;

namespace Streethaul.Content;

static class DriveHudTemplate
{
    public static void Fill(SceneObject o)
    {
        o.Add<RectTransform>().Fill();
        // Comes first, so that the parts added later are drawn over the crossing names. It also
        // stores the canvas in DriveViews.
        CrossingNames.AddCanvas(o);
        PenaltyPanel.Add(o);
        MissionMapPanel.Add(o);
        var (nameArea, name) = StreetName(o);
        var (compassArea, arrow, distance) = AddCompass(o);
        var (speedometer, ring, speed) = SpeedometerPanel.Add(o);
        var (gear, letters) = GearLever.Add(o);
        var step = GearLever.AddKeys(o);
        // Pause, chat and forms form a column: each is 44 high with a gap of 8, hence the steps of
        // 52 from 16 to 120.
        var pause = o.IconButton("Pause", Icons.Pause, Anchor.TopRight, 312, 16, 44, 44, "Esc", "Menu");
        var chat = o.IconButton("Chat", Icons.Chat, Anchor.TopRight, 312, 68, 44, 44);
        var forms = o.IconButton("Forms", Icons.Form, Anchor.TopRight, 312, 120, 44, 44);
        var mirrors = o.IconButton("Mirrors", Icons.Mirror, Anchor.Bottom, -178, 16, 44, 48, "V", "D-pad");
        var camera = o.IconButton("Camera", Icons.Camera, Anchor.Bottom, -126, 16, 44, 48, "C", "Y");
        foreach (var button in (Button[])[pause, chat, forms, mirrors, camera])
            button.IsNavigable = false;
        // The key names passed to IconButton above are captions. A changed shortcut needs a new
        // caption there and a new row in ControlsPanel.
        SetShortcut(pause, Key.Escape, GamepadButton.Menu);
        SetShortcut(mirrors, Key.V, GamepadButton.DpadDown);
        SetShortcut(camera, Key.C, GamepadButton.North);
        o.Screen<UIDriveHud, UIDriveHudRefs>(r =>
        {
            r.eventTriggerTurnLeft = Area(o, Icons.TurnLeft, Anchor.BottomLeft, 16, 104, "A");
            r.eventTriggerTurnRight = Area(o, Icons.TurnRight, Anchor.BottomLeft, 128, 104, "D");
            // The throttle area is 136 high and the other three are 104, so it stands out beside
            // the brake.
            r.eventTriggerThrottle = Area(o, Icons.Throttle, Anchor.BottomRight, 16, 136, "W");
            r.eventTriggerBrake = Area(o, Icons.Brake, Anchor.BottomRight, 128, 104, "S");
            r.buttonPause = pause;
            r.buttonChat = chat;
            r.buttonForms = forms;
            r.buttonToggleMirror = mirrors;
            r.buttonSwitchCamera = camera;
            r.canvasGroupSpeedometer = speedometer;
            r.imageSpeedFill = ring;
            r.tmp_textSpeedometerText = speed;
            r.sliderGearChange = gear;
            r.buttonGearChange = step;
            r.gearLetters = letters;
            // The same object as buttonGearChange, here as a rectangle, so hiding it also takes
            // the button away.
            r.gearKeys = step.Rect;
            // The four gear hints have the same position and size and start hidden. Two shown
            // together would cover each other.
            r.reverseHint = GearLever.AddReverseHint(o);
            r.brakeHint = GearLever.AddBrakeHint(o);
            r.engineHint = GearLever.AddEngineHint(o);
            r.neutralHint = GearLever.AddNeutralHint(o);
            r.canvasGroupStreetNameArea = nameArea;
            r.tmp_textStreetName = name;
            r.canvasGroupGPS = compassArea;
            r.rectTransformDirectionImageTransform = arrow;
            r.tmp_textDistanceText = distance;
            var views = DriveViews.Of(o.Scene.Host);
            // The frame reports its visibility through the callback, which keeps the flag in
            // DriveViews in step with it.
            r.rectTransformMirrorLeft = Mirror(o, Anchor.TopLeft, views.MirrorLeft, shown => views.ShowsMirrorLeft = shown);
            r.rectTransformMirrorRight = Mirror(o, Anchor.TopRight, views.MirrorRight, shown => views.ShowsMirrorRight = shown);
            r.rectTransformTutorialDrive = o.Tag("", Anchor.BottomRight, 16, 206, 260, 84);
            // Relies on the tag having a child named "Text". The hint holds one wording each for
            // pointer, keyboard and gamepad.
            r.rectTransformTutorialDrive.Object.Child("Text")!.Add<KeyHint>(h =>
            {
                h.Pointer = "Follow the blue line: hold W,\nor hold the pedal\nand drag it to steer";
                h.Key = "Follow the blue line:\nhold W to drive";
                h.Button = "Follow the blue line:\nhold RT to drive";
            });
            r.rectTransformChatMessage = o.Tag("Talk to other drivers", Anchor.TopRight, 312, 184, 220, 36);
            r.tmp_textFPS = o.Text("", 14, Anchor.BottomRight, 8, 2, 80, 16, Look.Quiet);
        });
    }

    static void SetShortcut(Button button, Key key, GamepadButton gamepadButton)
    {
        button.ShortcutKey = key;
        button.ShortcutButton = gamepadButton;
    }

    static (CanvasGroup, Label) StreetName(SceneObject o)
    {
        var area = o.Panel("Street name", Anchor.Top, 0, 16, 480, 44);
        area.Get<Image>()!.CatchesPointer = false;
        // Cuts off what reaches beyond the panel, such as a very long street name.
        area.Add<RectMask>();
        return (area.Add<CanvasGroup>(), area.Text("", 24, Anchor.Middle, 0, 0, 448, 36, bold: true));
    }

    /// <summary>
    /// A small compass that points to the destination, and the distance to it in a straight line. It is no more than a hint: the player
    /// follows the blue line on the map, which often leads another way at first.
    /// </summary>
    static (CanvasGroup, RectTransform, Label) AddCompass(SceneObject o)
    {
        // Starts at 64, just below the street name, which ends at 16 + 44 = 60.
        var panel = o.Panel("Way", Anchor.Top, 0, 64, 176, 28, Look.Panel, Look.ButtonCorner);
        panel.Get<Image>()!.CatchesPointer = false;
        var compass = panel.Box("Compass", Anchor.Left, 5, 0, 20, 20);
        compass.Add<Image>(i =>
        {
            i.Color = Look.Quiet;
            i.RingWidth = 1;
            i.CatchesPointer = false;
        });
        // Only the arrow's rectangle is returned for turning; the ring around it stays as it is.
        var arrow = compass.Icon(Icons.Arrow, Anchor.Middle, 0, 0, 14, Look.Quiet);
        var distance = panel.Text("", 30, Anchor.Left, 30, 0, 60, 26);
        distance.TextScale = 0.55f;
        distance.UnitColor = Look.Quiet;
        panel.Text("straight line", 14, Anchor.Right, 8, 0, 80, 26, Look.Quiet);
        return (panel.Add<CanvasGroup>(), arrow.Rect, distance);
    }

    static PressArea Area(SceneObject o, int icon, Vector2 anchor, float x, float height, string key)
    {
        var area = o.Panel(key, anchor, x, 16, 104, height, Look.Panel, Look.PanelCorner);
        area.Icon(icon, Anchor.Middle, 0, 4, 52);
        area.KeyHint(key, "");
        // The group fades the panel together with its icon and key name, so the road stays visible
        // behind the area.
        area.Add<CanvasGroup>().Alpha = 0.45f;
        return area.Add<PressArea>();
    }

    static RectTransform Mirror(SceneObject o, Vector2 anchor, Texture picture, Action<bool> shown)
    {
        // The offset of 16 counts from the given anchor, so one call serves both the left and the
        // right mirror.
        var frame = o.Panel("Mirror", anchor, 16, 214, 150, 210, Look.Dark);
        frame.Get<Image>()!.CatchesPointer = false;
        frame.Filling("Picture", 5, 5, 5, 5).Add<Image>(i =>
        {
            i.Sprite = Sprite.Of(picture);
            i.Cut = 10;
            i.CatchesPointer = false;
        });
        // The callback is attached before the frame is hidden, so it is in place for every later
        // change.
        frame.Add<ShownSwitch>(s => s.Changed = shown);
        frame.SetActive(false);
        return frame.Get<RectTransform>()!;
    }
}
