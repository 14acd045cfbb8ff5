namespace Streethaul.Sim.Samples.Demos;

/// <summary>An on-screen joystick: a knob that is dragged from the middle of its base.</summary>
public abstract class JoystickBase : SceneComponent
{
    public enum Axis
    {
        Both, Horizontal, Vertical,
    }

    /// <summary>How far the knob can be dragged, as a share of the base's radius.</summary>
    public float handleRange = 1;

    /// <summary>A smaller deflection than this counts as zero. At the edge of the base, the deflection is 1.</summary>
    public float deadZone;
    public Axis axisOptions;

    public bool snapX, snapY; // whether the axis only has the values -1, 0 and 1
    public RectTransform background = null!, handle = null!;

    RectTransform? baseRect;

    /// <summary>The camera for conversions from the screen. It is null, because the canvas covers the window and needs none.</summary>
    protected Camera? cam;
    protected Vector2 input;

    public float HandleRange { get => handleRange; set => handleRange = MathF.Abs(value); }
    public float DeadZone { get => deadZone; set => deadZone = MathF.Abs(value); }
    public Axis AxisOptions { get => axisOptions; set => axisOptions = value; }
    public bool SnapX { get => snapX; set => snapX = value; }
    public bool SnapY { get => snapY; set => snapY = value; }

    public float Horizontal => snapX ? SnapFloat(input.X, Axis.Horizontal) : input.X;
    public float Vertical => snapY ? SnapFloat(input.Y, Axis.Vertical) : input.Y;
    public Vector2 Direction => new(Horizontal, Vertical);

    /// <summary>Whether a finger or the mouse holds the knob.</summary>
    public bool IsHeld { get; private set; }

    protected override void FirstFrame() => SetUp();

    protected virtual void SetUp()
    {
        HandleRange = handleRange;
        DeadZone = deadZone;
        baseRect = Get<RectTransform>();
        if (baseRect is null)
        {
            Log.Error("The Joystick is not placed inside a canvas");
            return;
        }
        background.Pivot = Anchor.Middle;
        handle.AnchorMin = handle.AnchorMax = handle.Pivot = Anchor.Middle;
        handle.AnchoredPosition = Vector2.Zero;

        var area = Object.GetOrAdd<PressArea>();
        area.Pressed += () => PointerDown(area.HeldAt);
        area.Dragged += _ => Drag(area.HeldAt);
        area.Released += PointerUp;
    }

    protected virtual void PointerDown(Vector2 pixels)
    {
        IsHeld = true;
        Drag(pixels);
    }

    protected virtual void Drag(Vector2 pixels)
    {
        var radius = background.Size / 2;
        Tilt((pixels - background.PixelPosition) / (radius * Host.Ui.Scale));
    }

    protected virtual void PointerUp()
    {
        IsHeld = false;
        input = Vector2.Zero;
        handle.AnchoredPosition = Vector2.Zero;
    }

    /// <summary>Moves the knob, also without a finger or mouse. A length of 1 is the edge of the base.</summary>
    public void Tilt(Vector2 value)
    {
        input = axisOptions switch
        {
            Axis.Horizontal => value with { Y = 0 },
            Axis.Vertical => value with { X = 0 },
            _ => value,
        };
        var radius = background.Size / 2;
        var magnitude = input.Length();
        HandleInput(magnitude, magnitude > 1e-5f ? input / magnitude : Vector2.Zero, radius, cam);
        handle.AnchoredPosition = input * radius * handleRange;
    }

    protected virtual void HandleInput(float magnitude, Vector2 normalised, Vector2 radius, Camera? camera)
    {
        if (magnitude <= deadZone)
            input = Vector2.Zero;
        else if (magnitude > 1)
            input = normalised;
    }

    /// <summary>With both axes, the circle is divided into eight directions of the same width.</summary>
    float SnapFloat(float value, Axis axis)
    {
        if (value == 0)
            return 0;
        if (axisOptions != Axis.Both)
            return MathF.Sign(value);
        var fromUp = Rotations.Degrees(MathF.Atan2(MathF.Abs(input.X), input.Y));
        var isAcross = axis == Axis.Horizontal ? fromUp is < 22.5f or > 157.5f : fromUp is > 67.5f and < 112.5f;
        return isAcross ? 0 : MathF.Sign(value);
    }

    /// <summary>Needed by joysticks whose base follows the finger.</summary>
    protected Vector2 ScreenPointToAnchoredPosition(Vector2 pixels) =>
        baseRect is null
            ? Vector2.Zero
            : baseRect.ScreenToLocal(pixels) - background.AnchorMax * baseRect.Size + baseRect.Pivot * baseRect.Size;
}

/// <summary>A joystick whose base stays in its place.</summary>
public class FixedJoystick : JoystickBase;
