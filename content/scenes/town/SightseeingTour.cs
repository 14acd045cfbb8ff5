using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>A place from which something in a town is seen well.</summary>
/// <param name="Shows">Told to the visitor while he is there.</param>
/// <param name="Eye">In the world.</param>
/// <param name="Ahead">Where he looks, of any length.</param>
readonly record struct Sight(string Shows, Vector3 Eye, Vector3 Ahead);

/// <summary>Flies a visitor from one sight of a town to the next, and back to where he began.</summary>
sealed class SightseeingTour : SceneComponent
{
    public const string Keys = "Left, Right  sights", Buttons = "LB / RB  next sight";

    const float Flight = 1.5f; // seconds

    IReadOnlyList<Sight> sights = [];
    Label about = null!;
    string title = "";
    Transform eye = null!;
    int shown;
    float flown = Flight;
    Vector3 startPlace;
    Quaternion startLook;

    /// <param name="about">Is told where he begins.</param>
    public static void Add(SceneObject guide, string title, string about, IReadOnlyList<Sight> sights) => guide.Add<SightseeingTour>(t =>
    {
        t.title = title;
        t.about = guide.GetInChildren<Label>().First();
        t.sights = [new(about, default, default), .. sights];
    });

    protected override void FirstFrame()
    {
        eye = VisibleWorld.Of(Host).MainCamera!.Transform;
        sights = [sights[0] with { Eye = eye.Position, Ahead = eye.Forward }, .. sights.Skip(1)];
    }

    protected override void EachFrame()
    {
        var input = Host.Input;
        if (input.WentDown(Key.Right) || input.WentDown(GamepadButton.RightShoulder))
            GoTo(shown + 1);
        if (input.WentDown(Key.Left) || input.WentDown(GamepadButton.LeftShoulder))
            GoTo(shown - 1 + sights.Count);
        if (flown < Flight)
            Fly();
    }

    void GoTo(int sight)
    {
        shown = sight % sights.Count;
        about.Text = HintPanel.Headline(title, sights[shown].Shows);
        startPlace = eye.Position;
        startLook = eye.Rotation;
        flown = 0;
    }

    void Fly()
    {
        flown = MathF.Min(flown + Host.Time.Delta, Flight);
        var share = flown / Flight;
        share *= share * (3 - 2 * share);
        var to = sights[shown];
        eye.Place(Vector3.Lerp(startPlace, to.Eye, share), Quaternion.Slerp(startLook, Rotations.Look(to.Ahead), share));
    }
}
