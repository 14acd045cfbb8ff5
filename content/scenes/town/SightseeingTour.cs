using Streethaul.Sim;
using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>A position of the camera from which something in a town can be seen well.</summary>
/// <param name="Text">Text for the player while the camera is there.</param>
/// <param name="Position">Position in the world.</param>
/// <param name="Direction">Direction of the camera, of any length.</param>
readonly record struct Viewpoint(string Text, Vector3 Position, Vector3 Direction);

/// <summary>
/// Moves the camera to the next or the previous sight of a town when the player presses a key. The start is the first sight.
/// </summary>
sealed class SightseeingTour : SceneComponent
{
    public const string Keys = "Left, Right  sights", Buttons = "LB / RB  next sight";

    const float FlightSeconds = 1.5f;
    const float AboveRoofs = 13; // metres

    IReadOnlyList<Viewpoint> sights = [];
    Label about = null!;
    string title = "";
    Transform camera = null!;
    int current;
    float secondsFlown = FlightSeconds;
    Vector3 startPlace;
    Quaternion startRotation;

    /// <param name="about">Text for the player at the start.</param>
    public static void Add(
        SceneObject guide,
        string title,
        string about,
        IReadOnlyList<Viewpoint> sights) => guide.Add<SightseeingTour>(t =>
    {
        t.title = title;
        t.about = guide.GetInChildren<Label>().First();
        t.sights = [new(about, default, default), .. sights];
    });

    protected override void FirstFrame()
    {
        camera = VisibleWorld.Of(Host).MainCamera!.Transform;
        sights = [sights[0] with { Position = camera.Position, Direction = camera.Forward }, .. sights.Skip(1)];
    }

    protected override void EachFrame()
    {
        var input = Host.Input;
        if (input.WentDown(Key.Right) || input.WentDown(GamepadButton.RightShoulder))
            GoTo(current + 1);
        if (input.WentDown(Key.Left) || input.WentDown(GamepadButton.LeftShoulder))
            GoTo(current - 1 + sights.Count);
        if (secondsFlown < FlightSeconds)
            Fly();
    }

    void GoTo(int sight)
    {
        current = sight % sights.Count;
        about.Text = HintPanel.Headline(title, sights[current].Text);
        startPlace = camera.Position;
        startRotation = camera.Rotation;
        secondsFlown = 0;
    }

    /// <summary>The camera rises, flies over the houses between, and sinks.</summary>
    void Fly()
    {
        secondsFlown = MathF.Min(secondsFlown + Host.Time.Delta, FlightSeconds);
        var time = secondsFlown / FlightSeconds;
        var to = sights[current];
        var height = MathF.Max(AboveRoofs, MathF.Max(startPlace.Y, to.Position.Y));
        var place = Vector3.Lerp(startPlace, to.Position, Smooth(time, 0.2f, 0.8f));
        place.Y = time < 0.5f
            ? float.Lerp(startPlace.Y, height, Smooth(time, 0, 0.4f))
            : float.Lerp(height, to.Position.Y, Smooth(time, 0.6f, 1));
        camera.Place(place, Between(startRotation, Rotations.Look(to.Direction), SmoothStep.Of(time)));
    }

    static float Smooth(float time, float start, float end) => SmoothStep.Of(Math.Clamp((time - start) / (end - start), 0, 1));

    /// <summary>Turns and tilts the view separately, because a single rotation between the two would also tilt the horizon.</summary>
    static Quaternion Between(Quaternion start, Quaternion end, float share)
    {
        Vector3 from = VectorExtensions.EulerOf(start), to = VectorExtensions.EulerOf(end);
        var yaw = from.Y + MathF.IEEERemainder(to.Y - from.Y, 360) * share;
        return Rotations.Euler(float.Lerp(from.X, to.X, share), yaw, 0);
    }
}
