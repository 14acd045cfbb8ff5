/*
 * Checks the widgets of the interface without the game, on a canvas in an otherwise empty scene.
 * Put creates a widget and writes its events to the shared list, and the tests compare that list
 * with the order they expect. Tap and Hit are used as complete actions, while an event given to
 * Input.Post takes effect with a following host.Step.
 */
using System.Numerics;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public sealed class WidgetTest : IDisposable
{
    readonly Host host = new();
    readonly SceneObject canvas;
    readonly List<string> events = [];

    public WidgetTest()
    {
        canvas = host.Load("Widgets", static _ => { }).Create("Canvas");
        canvas.Add<RectTransform>().Fill();
    }

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Creates a widget of 100 by 50 under the parent, or under the canvas if none is given. Its
    /// events are logged under its name: a button writes the bare name, a toggle adds its new
    /// state, and a press area adds "down" or "up". The frame at the end lets the interface take in
    /// the widget before a test sends input to it.
    /// </summary>
    T Put<T>(string name, Vector2 anchor, float x, float y, SceneObject? parent = null) where T : UiComponent, new()
    {
        var o = canvas.Scene.Create(name, parent ?? canvas);
        o.Add<RectTransform>().Place(anchor, x, y, 100, 50);
        o.Add<Image>();
        var widget = o.Add<T>();
        if (widget is Button button)
            button.Clicked += () => events.Add(name);
        if (widget is Toggle toggle)
            toggle.Changed += on => events.Add($"{name} {on}");
        if (widget is PressArea area)
        {
            area.Pressed += () => events.Add($"{name} down");
            area.Released += () => events.Add($"{name} up");
        }
        host.Step(0.02f);
        return widget;
    }

    [Fact]
    public void F3_shows_the_frame_times_and_hides_them_again()
    {
        var panel = new Content.FiguresPanel(host);
        panel.Listen();
        Assert.Null(AfterASecond());
        host.Hit(Key.F3);
        Assert.Contains("50 frames a second", AfterASecond());
        host.Hit(Key.F3);
        Assert.Null(AfterASecond());

        string? AfterASecond()
        {
            // Fifty steps of 0.02 seconds make one second, and the panel gets its figures in each
            // of these frames.
            for (var frame = 0; frame < 50; frame++)
            {
                host.Step(0.02f);
                panel.Show(new FrameFigures { Whole = 20 });
            }
            // A hidden panel has no label, which gives null here. More than one label would throw.
            return host.FindAll<Label>().SingleOrDefault()?.Text;
        }
    }

    [Fact]
    public void A_click_only_reaches_the_topmost_enabled_widget()
    {
        // Two of the four taps count. The second is caught by the cover, which was created later
        // and lies on top. The third gets through because the cover no longer blocks the pointer,
        // and the fourth fails because the whole canvas is disabled.
        var button = Put<Button>("button", Anchor.Middle, 0, 0);
        host.Tap(button);
        var cover = Put<Image>("cover", Anchor.Middle, 0, 0);
        host.Tap(button);
        cover.Object.Add<CanvasGroup>().BlocksPointer = false;
        host.Step(0.02f);
        host.Tap(button);
        canvas.Add<CanvasGroup>().Interactable = false;
        host.Tap(button);
        Assert.Equal(["button", "button"], events);
    }

    [Fact]
    public void A_press_area_works_in_a_disabled_group_and_is_released_when_it_disappears()
    {
        var area = Put<PressArea>("pedal", Anchor.BottomRight, 10, 10);
        canvas.Add<CanvasGroup>().Interactable = false;
        host.Input.Post(InputEvent.PointerDown(area.Rect.Middle(), pointer: 2));
        host.Step(0.02f);
        Assert.True(area.IsHeld);
        // No PointerUp is posted and no frame follows, so "pedal up" can only come from switching
        // the canvas off.
        canvas.SetActive(false);
        Assert.Equal(["pedal down", "pedal up"], events);
    }

    [Fact]
    public void Only_one_toggle_of_a_group_is_on_and_the_old_one_is_notified_first()
    {
        var group = new ToggleGroup();
        var a = Put<Toggle>("a", Anchor.Left, 0, 0);
        var b = Put<Toggle>("b", Anchor.Right, 0, 0);
        a.Group = group;
        b.Group = group;
        a.SetWithoutEvent(true);
        // A tap on the toggle that is already on neither turns it off nor raises an event.
        host.Tap(a);
        host.Tap(b);
        // Setting a silently also turns b off silently: b is off in the end, but events has no "b
        // False".
        a.SetWithoutEvent(true);
        Assert.Equal(["a False", "b True"], events);
        Assert.False(b.IsOn);
    }

    [Fact]
    public void Arrows_and_gamepad_move_the_focus_to_the_neighbour_in_that_direction()
    {
        // The four buttons are visited clockwise, and each is pressed once. Keyboard and gamepad
        // take turns at moving and pressing, so the test also shows that they share one focus.
        Put<Button>("upper left", Anchor.TopLeft, 10, 10).HasFirstFocus = true;
        Put<Button>("upper right", Anchor.TopRight, 10, 10);
        Put<Button>("lower right", Anchor.BottomRight, 10, 10);
        Put<Button>("lower left", Anchor.BottomLeft, 10, 10);
        host.Hit(Key.Enter);
        host.Hit(Key.Right);
        host.Hit(Key.Enter);
        host.Hit(GamepadButton.DpadDown);
        host.Hit(GamepadButton.South);
        host.Hit(GamepadButton.DpadLeft);
        host.Hit(Key.Enter);
        Assert.Equal(["upper left", "upper right", "lower right", "lower left"], events);
    }

    [Fact]
    public void A_shortcut_works_exactly_when_a_click_would()
    {
        Put<Button>("pause", Anchor.TopLeft, 10, 10).ShortcutKey = Key.Escape;
        host.Hit(Key.Escape);
        // The fade covers the button only in part. It reaches from 0 to 100 and from 0 to 50, the
        // button from 10 to 110 and from 10 to 60, so the button's middle at 60, 35 lies under it.
        // That is enough to stop the shortcut.
        var cover = Put<Image>("fade", Anchor.TopLeft, 0, 0);
        host.Hit(Key.Escape);
        cover.Object.SetActive(false);
        host.Step(0.02f);
        host.Hit(Key.Escape);
        Assert.Equal(["pause", "pause"], events);
    }

    [Fact]
    public void A_shortcut_takes_the_focus_along()
    {
        Put<Button>("first page", Anchor.TopLeft, 10, 10).HasFirstFocus = true;
        Put<Button>("second page", Anchor.TopRight, 10, 10).ShortcutKey = Key.Digit2;
        host.Hit(Key.Enter);
        host.Hit(Key.Digit2);
        // Enter would press the first page again if the shortcut hadn't moved the focus.
        host.Hit(Key.Enter);
        Assert.Equal(["first page", "second page", "second page"], events);
    }

    /// <summary>
    /// The canvas is never smaller than 1280 by 720 in these cases. The scale is the smaller of
    /// width / 1280 and height / 720, and the window is divided by it. For 2560 by 1080 that is the
    /// smaller of 2 and 1.5, which gives 1706.67 by 720. For 960 by 720 it is 0.75, which gives
    /// 1280 by 960.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 1280, 720)]
    [InlineData(2560, 1080, 1706.67, 720)]
    [InlineData(960, 720, 1280, 960)]
    public void The_canvas_fits_any_window(int width, int height, double canvasWidth, double canvasHeight)
    {
        VisibleWorld.Of(host).WindowSize = new Vector2(width, height);
        Assert.Equal(canvasWidth, host.Ui.CanvasSize.X, 0.01);
        Assert.Equal(canvasHeight, host.Ui.CanvasSize.Y, 0.01);
        var corner = Put<Button>("corner", Anchor.TopRight, 0, 0);
        // Pixels are counted from the bottom, so this point lies 2 pixels inside the upper right
        // corner.
        host.Tap(new Vector2(width - 2, height - 2));
        Assert.Equal(["corner"], events);
        Assert.Equal(width, Vector2.Transform(corner.Rect.Corner + corner.Rect.Size, corner.Rect.ToPixels).X, 0.01);
    }

    [Fact]
    public void An_unchanged_interface_is_not_rebuilt()
    {
        var image = Put<Image>("image", Anchor.Middle, 0, 0);
        // Put has already stepped a frame, so this version includes the image. It may rise only in
        // a frame that follows a change.
        var version = host.Ui.Picture.Version;
        host.Step(0.02f);
        Assert.Equal(version, host.Ui.Picture.Version);
        image.Color = Color.Black;
        host.Step(0.02f);
        Assert.Equal(version + 1, host.Ui.Picture.Version);
        Assert.Equal(Color.Black.ToBytes(), host.Ui.Picture.Vertices[^1].Color);
    }

    [Fact]
    public void A_long_list_scrolls_with_the_wheel_the_finger_and_the_focus()
    {
        var list = Put<ScrollList>("list", Anchor.Middle, 0, 0);
        list.Object.Add<RectMask>();
        var content = canvas.Scene.Create("content", list.Object);
        content.Add<RectTransform>().Place(Anchor.TopLeft, 0, 0, 100, 0);
        // Four rows of 50 with gaps of 10 start at 0, 60, 120 and 180 and are 230 high together.
        // The list shows 50 of that, so the last row is in view at an offset of 180.
        content.Add<LayoutGroup>().Spacing = new Vector2(0, 10);
        list.Content = content.Get<RectTransform>();
        // Select is lazy, so without ToArray no row would be created.
        var rows = Enumerable.Range(0, 4).Select(i => Put<Button>($"row {i}", Anchor.TopLeft, 0, 0, content)).ToArray();
        var middle = list.Rect.Middle();
        host.Input.Post(InputEvent.PointerMoved(middle, Vector2.Zero));
        host.Input.Post(InputEvent.Scrolled(new Vector2(0, -1)));
        host.Step(0.02f);
        Assert.Equal(60, list.Offset, 0.01);
        host.Input.Post(InputEvent.PointerDown(middle));
        host.Input.Post(InputEvent.PointerMoved(middle + new Vector2(0, 60), new Vector2(0, 60)));
        host.Input.Post(InputEvent.PointerUp(middle + new Vector2(0, 60)));
        host.Step(0.02f);
        Assert.Equal(120, list.Offset, 0.01);
        // The finger went down and up over rows, but a drag must not count as a click.
        Assert.Empty(events);
        // At an offset of 120 the list shows row 2, which gets both the tap and the focus.
        host.Tap(middle);
        host.Input.Post(InputEvent.KeyDown(Key.Down));
        // The press must still move the focus although the key is up again when the frame begins.
        // Row 3 then scrolls into view, from 120 to 180.
        host.Input.Post(InputEvent.KeyUp(Key.Down)); // both before the next frame
        host.Step(0.02f);
        host.Hit(Key.Enter);
        Assert.Equal(["row 2", "row 3"], events);
        Assert.Equal(180, list.Offset, 0.01);
    }
}
