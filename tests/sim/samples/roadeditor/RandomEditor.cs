using System.Diagnostics;
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim.Roads;

namespace Streethaul.Tests.Sim;

/// <summary>
/// A user of the road editor who clicks, drags, presses keys and buttons, and types numbers at random, but never leaves the editor. It
/// reports errors, long frames, and networks that aren't the same when they are read again.
/// </summary>
sealed class RandomEditor : IDisposable
{
    static readonly float[] numbers = [0, 0.001f, 0.5f, 1, 2, 3, 5, 10, 30, 100, 1000, 1_000_000, -0.5f, -1, -10, -1_000_000];

    static readonly Key[] keys =
    [
        Key.Escape, Key.Delete, Key.Delete, Key.CapsLock, Key.Tab, Key.E, Key.W, Key.R, Key.Enter, Key.G,
        Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4, Key.Digit5, Key.Digit6, Key.Digit7, Key.Digit8,
    ];

    /// <summary>Buttons that lead out of the editor, or remove everything.</summary>
    static readonly string[] avoided = ["Drive", "Start over", "Leave"];

    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };
    readonly Host reader = new();
    readonly EditedNetwork read;
    readonly NetworkPart[] parts = [new PiecesPart(), .. EditorTools.CreateParts()];
    readonly Random random;
    Vector2 mouse;
    int errors;

    public RandomEditor(int seed)
    {
        random = new(seed);
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        host.Load(RoadEditorScene.Name, RoadEditorScene.Fill);
        host.StepFor(0.2f);
        EditedNetwork? made = null;
        reader.Load("Reader", scene => made = EditedNetwork.Create(scene));
        read = made!;
    }

    /// <summary>What went wrong, with the action after which it did.</summary>
    public List<string> Faults { get; } = [];

    /// <summary>What the user has done, and is doing now.</summary>
    public List<string> Actions { get; } = [];

    /// <summary>Longest time of an action in seconds.</summary>
    public double Longest { get; private set; }
    public string Text => EditorSession.Of(host).Network!;

    public void Dispose()
    {
        host.Dispose();
        reader.Dispose();
    }

    public void Run(int steps, double patience)
    {
        for (var i = 0; i < steps; i++)
        {
            var before = Text;
            Actions.Add("");
            var clock = Stopwatch.StartNew();
            Act();
            var seconds = clock.Elapsed.TotalSeconds;
            Longest = Math.Max(Longest, seconds);
            if (seconds > patience)
                Report($"took {seconds:0.0} s");
            foreach (var error in host.LogLines.Errors.Skip(errors).Where(static error => !error.Contains("Request scene")))
                Report(error);
            errors = host.LogLines.Errors.Count();
            if (Text != before && FindDifference() is { } difference)
                Report($"read differently: {difference}");
            reader.Step(0.02f); // a host that is never stepped keeps all that was destroyed
        }
    }

    /// <summary>
    /// Drives through the town for a moment, and comes back to the editor. If the roads have mistakes, the editor has to name them.
    /// </summary>
    public void Drive()
    {
        Actions.Add("driving");
        Press(Key.F5);
        host.StepFor(2);
        var session = EditorSession.Of(host);
        if (!session.IsDriving && session.Mistakes.Count == 0 && host.FindAll<RoadSegmentCreator>().Any())
            Report("the roads can't be driven on, and nothing says why");
        if (session.IsDriving)
            Press(Key.F5);
        host.StepFor(0.2f);
        foreach (var error in host.LogLines.Errors.Skip(errors))
            Report(error);
        errors = host.LogLines.Errors.Count();
    }

    void Report(string fault) => Faults.Add($"{Actions.Count}: {Actions[^1]}: {fault}");

    string? FindDifference()
    {
        try
        {
            var missing = NetworkText.Read(Text, read, parts);
            if (missing.Length > 0)
                return $"it lacks {string.Join(", ", missing)}";
            var again = NetworkText.Write(read, parts).ToJsonString();
            var at = again.Zip(Text).TakeWhile(pair => pair.First == pair.Second).Count();
            if (again != Text)
                return $"{Part(Text)} became {Part(again)}";
            var edited = new EditedNetwork(host.FindAll<RoadSegmentPlacer>().First());
            return JointsOf(edited).Except(JointsOf(read)).FirstOrDefault() is { } joint ? $"only the editor has {joint}"
                : JointsOf(read).Except(JointsOf(edited)).FirstOrDefault() is { } other ? $"the editor lacks {other}"
                : null;

            string Part(string text) => text[Math.Max(0, at - 120)..Math.Min(text.Length, at + 40)];
        }
        catch (Exception e)
        {
            return $"{e}";
        }
    }

    /// <summary>Describes how the pieces are joined. The text of a network doesn't tell this.</summary>
    static HashSet<string> JointsOf(EditedNetwork network) =>
    [
        .. from node in network.Nodes
           let next = node.TryToGetConnectedExternalNode()
           where next is not null
           select $"{node.ExternalLanes.Count} lanes from {EditedNetwork.NameOf(node)} to {EditedNetwork.NameOf(next)}",
        .. from node in network.Root.GetInChildren<PedestrianNode>()
           from next in node.DefaultConnectedPedestrianNodes
           where next.Exists()
           select $"a walkway from {EditedNetwork.NameOf(node)} to {EditedNetwork.NameOf(next)}",
    ];

    // ---- actions ----

    void Act()
    {
        switch (random.Next(40))
        {
            case < 10:
                Click(SomePlace(), "the ground");
                break;
            case < 15:
                Drag();
                break;
            case < 23:
                PressButton();
                break;
            case < 37:
                TypeNumber();
                break;
            case < 39:
                Press(keys[random.Next(keys.Length)]);
                break;
            default:
                host.Input.Post(InputEvent.KeyDown(Key.LeftControl));
                Press(Key.Z);
                host.Input.Post(InputEvent.KeyUp(Key.LeftControl));
                break;
        }
    }

    void Move(Vector2 to)
    {
        host.Input.Post(InputEvent.PointerMoved(to, to - mouse));
        mouse = to;
        host.Step(0.02f);
    }

    void Click(Vector2? place, string what)
    {
        if (place is not { } at)
            return;
        Actions[^1] = $"click on {what} at {at}";
        Move(at);
        host.Input.Post(InputEvent.PointerDown(at));
        host.Step(0.02f);
        host.Input.Post(InputEvent.PointerUp(at));
        host.Step(0.02f);
    }

    void Drag()
    {
        if (SomePlace() is not { } from || SomePlace() is not { } to)
            return;
        Actions[^1] = $"drag from {from} to {to}";
        Move(from);
        host.Input.Post(InputEvent.PointerDown(from));
        host.Step(0.02f);
        for (var i = 1; i <= 4; i++)
            Move(Vector2.Lerp(from, to, i / 4f));
        host.Input.Post(InputEvent.PointerUp(to));
        host.Step(0.02f);
    }

    void Press(Key key)
    {
        Actions[^1] += $" key {key}";
        host.Input.Post(InputEvent.KeyDown(key));
        host.Step(0.02f);
        host.Input.Post(InputEvent.KeyUp(key));
        host.Step(0.02f);
    }

    void PressButton()
    {
        Selectable[] shown = [.. All<Selectable>().Where(widget => widget is not NumberField && !avoided.Contains(widget.Object.Name))];
        if (shown.Length > 0 && shown[random.Next(shown.Length)] is var button)
            Click(MiddleOf(button), $"'{NameOf(button)}'");
    }

    void TypeNumber()
    {
        NumberField[] fields = [.. All<NumberField>()];
        if (fields.Length == 0)
        {
            Click(SomePlace(), "the ground");
            return;
        }
        var field = fields[random.Next(fields.Length)];
        var name = NameOf(field);
        Click(MiddleOf(field), $"'{name}'");
        if (!field.IsEdited)
            return;
        var number = numbers[random.Next(numbers.Length)];
        host.Input.Post(InputEvent.KeyDown(Key.Delete));
        foreach (var letter in $"{number:0.###}")
            host.Input.Post(InputEvent.Typed(letter));
        host.Input.Post(InputEvent.KeyUp(Key.Delete));
        host.Step(0.02f);
        Actions[^1] = $"'{name}' = {number}";
        host.Input.Post(InputEvent.KeyDown(Key.Enter));
        host.Input.Post(InputEvent.KeyUp(Key.Enter));
        host.Step(0.02f);
    }

    // ---- what there is ----

    IEnumerable<T> All<T>() where T : Selectable => host.FindAll<T>().Where(static widget => widget.CanUse);

    /// <summary>Scrolls the settings until the widget can be pressed.</summary>
    Vector2? MiddleOf(Selectable widget)
    {
        if (widget.Object.GetInParents<ScrollList>() is { } list)
            list.Show(widget.Rect);
        host.Step(0.02f);
        return widget.Exists() ? Vector2.Transform(widget.Rect.Corner + widget.Rect.Size / 2, widget.Rect.ToPixels) : null;
    }

    static string NameOf(Selectable widget) => widget.Object.Name == "Value"
        ? widget.Object.Transform.Parent!.Object.Name
        : widget.Object.Name;

    /// <summary>A place on the ground that no panel covers, most often at a part of a road.</summary>
    Vector2? SomePlace()
    {
        for (var i = 0; i < 20; i++)
        {
            var pixel = random.Next(4) == 0 ? new(random.Next(1280), random.Next(720)) : PixelOf(SomePart());
            if (pixel is { X: > 0 and < 1280, Y: > 0 and < 720 } && !host.Ui.Pointers.Catches(pixel))
                return pixel;
        }
        return null;
    }

    Vector3 SomePart()
    {
        Vector3[] places =
        [
            .. host.FindAll<TrafficNode>().Select(static node => node.Transform.Position),
            .. host.FindAll<PathNode>().Select(static point => point.Transform.Position),
            .. host.FindAll<PedestrianNode>().Select(static node => node.Transform.Position),
        ];
        Vector3 aside = new(random.NextSingle() * 2 - 1, 0, random.NextSingle() * 2 - 1);
        return places.Length == 0 ? RoadEditorScene.Middle : places[random.Next(places.Length)] + aside * random.Next(3);
    }

    Vector2 PixelOf(Vector3 place)
    {
        var pixel = host.FindAll<Camera>().First().WorldToScreen(place);
        return pixel.Z > 0 ? new(pixel.X, pixel.Y) : default;
    }
}
