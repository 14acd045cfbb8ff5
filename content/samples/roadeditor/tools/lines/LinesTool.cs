using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content.Samples;

/// <summary>Draws lines for the middles of streets, and builds roads and junctions from all lines at once.</summary>
sealed class LinesTool(RoadEditor editor) : EditorTool(editor)
{
    /// <summary>Distance in metres within which a click selects a line.</summary>
    const float LineReach = 1.5f;

    /// <summary>Length in metres of the shortest street on which a car has room.</summary>
    const float ShortestStreet = 10;

    const string Prefix = "line ";

    /// <summary>Whether clicks add points to the selected line, or begin a new one.</summary>
    bool isDrawing;

    /// <summary>The point of the selected line that was clicked last, or -1.</summary>
    int clickedPoint = -1;
    Vector3? pointer;
    string kind = DrawnStreets.Usual;

    /// <summary>The selected line, or a new one, as it would become with a click at the pointer. It isn't a part of the network.</summary>
    DrawnStreet? preview;

    /// <summary>The editor's revision at which the lines last got their directions at other roads.</summary>
    int directed = -1;

    public override string Name => "Streets";

    public override string Keys =>
        isDrawing ? "Click  the next point, or the last one again to end the line     Esc  end the line"
        : Chosen is null ? "Click  where a street begins: at an open end, on a road or beside it     Drag  points"
        : "Click  the line for one more point     Drag  points     Delete  remove     Esc  let go";

    public override IReadOnlyList<ToolButton> Buttons =>
    [
        new("New", Begin, IsOn: () => isDrawing),
        new("Remove", Delete, CanPress: () => Chosen is not null),
        .. DrawnStreets.Kinds.Select((name, i) =>
            new ToolButton(name, () => ChooseKind(name), IsOn: () => KindOf(Chosen) == name, BeginsGroup: i == 0)),
        new("Build", Build, BeginsGroup: true),
    ];

    // ---- the selected line ----

    DrawnStreet[] All => LinesPart.Of(Network);

    DrawnStreet? Chosen => All.FirstOrDefault(line => Selection.Contains(NameOf(line)));

    string NameOf(DrawnStreet line) => $"{Prefix}{Array.IndexOf(All, line) + 1}";

    void Choose(DrawnStreet line, int point)
    {
        Selection.Set([NameOf(line)]);
        clickedPoint = point;
    }

    string KindOf(DrawnStreet? line) => line is null ? kind : DrawnStreets.Kinds.First(line.Name.StartsWith);

    void ChooseKind(string name)
    {
        kind = name;
        if (Chosen is not { } line)
            return;
        line.Object.Name = NewName();
        Editor.MarkChanged<LinesPart>();
    }

    /// <summary>Every line has a unique name, because roads refer to their line by it.</summary>
    string NewName() => Enumerable.Range(1, All.Length + 1).Select(number => $"{kind} {number}")
        .First(name => All.All(line => line.Name != name));

    // ---- drawing ----

    void Begin()
    {
        var begins = !isDrawing;
        EndLine();
        isDrawing = begins;
    }

    /// <summary>Removes lines with a single point, because they are no streets. Undo may have left one that isn't selected.</summary>
    void EndLine()
    {
        isDrawing = false;
        foreach (var line in All.Where(static line => !line.IsAvailable))
        {
            line.Object.DestroyNow();
            Editor.MarkChanged<LinesPart>();
        }
        Selection.Clear();
        clickedPoint = -1;
    }

    public override void Click(PointerPlace at)
    {
        if (isDrawing)
            ContinueLine(at);
        else if (Chosen is { } line && PointAt(line, at) is var point and >= 0)
            clickedPoint = point;
        else if (Chosen is { } chosen && LineSegmentAt(chosen, at) is var stretch and >= 0)
            AddPoint(chosen, stretch + 1, GroundAt(at));
        else if (All.FirstOrDefault(line => LineSegmentAt(line, at) >= 0) is { } other)
        {
            Choose(other, point: -1);
            Editor.Say("This street is selected. To begin another one here, press New first.");
        }
        else if (Selection.IsEmpty)
        {
            isDrawing = true;
            ContinueLine(at);
        }
        else
            EndLine();
    }

    void ContinueLine(PointerPlace at)
    {
        if (Chosen is { } line && at.IsNear(line.Points[^1], EditorMarks.PointSize))
        {
            EndLine();
            return;
        }
        var place = PlaceAt(at);
        if (SharpBends.Find(Preview(Chosen, place)).Any())
        {
            Editor.Say("The street can't turn that sharply. Click farther out first, so that it leads there in a wider bend.");
            return;
        }
        var drawn = Chosen ?? LinesPart.Add(Network, NewName());
        AddPoint(drawn, drawn.Points.Count, place);
        if (!drawn.IsAvailable)
            return;
        if (StreetJoints.EndAt(place, Network) is not null)
            EndLine();
        Editor.Say("Press Build when all streets are drawn.");
    }

    void AddPoint(DrawnStreet line, int index, Vector3 place)
    {
        line.Points.Insert(index, place);
        line.Fit();
        Choose(line, index);
        Editor.MarkChanged<LinesPart>();
    }

    /// <summary>Snaps to an existing point or a built road, so that streets meet, or else to the ground.</summary>
    Vector3 PlaceAt(PointerPlace at)
    {
        Vector3[] near = [.. All.SelectMany(static line => line.Points).Where(point => at.IsNear(point, EditorMarks.PointSize))];
        return near.Length == 0
            ? StreetJoints.At(at, Network) ?? GroundAt(at)
            : near.MinBy(at.DistanceTo);
    }

    /// <summary>
    /// The height is rounded: the pointer hits the ground a little too high or too low, and streets of different heights would pass over
    /// each other.
    /// </summary>
    Vector3 GroundAt(PointerPlace at)
    {
        var place = Network.Config.SnapDragged(at.Ground);
        return place with { Y = MathF.Round(place.Y, 2) };
    }

    // ---- what lies below the pointer ----

    static int PointAt(DrawnStreet line, PointerPlace at) => line.Points.FindIndex(point => at.IsNear(point, EditorMarks.PointSize));

    /// <summary>Returns the number of the point before the clicked part of the line, or -1.</summary>
    static int LineSegmentAt(DrawnStreet line, PointerPlace at)
    {
        var course = line.GetCourse(out var starts);
        for (var i = 1; i < course.Count; i++)
        {
            var (from, to) = (course[i - 1], course[i]);
            if (at.DistanceTo(at.PointOn(place => Math3d.ProjectPointOnLineSegment(from, to, place))) < LineReach)
                return starts.FindLastIndex(start => start < i);
        }
        return -1;
    }

    // ---- changing ----

    public override bool BeginDrag(PointerPlace at)
    {
        if (isDrawing || All.OrderByDescending(line => line == Chosen).FirstOrDefault(line => PointAt(line, at) >= 0) is not { } line)
            return false;
        Choose(line, PointAt(line, at));
        return true;
    }

    public override void DragTo(PointerPlace at)
    {
        if (Chosen is not { } line || clickedPoint < 0)
            return;
        var place = StreetJoints.At(at, Network) ?? GroundAt(at);
        // If the line is closed, its last point has the place of the first one, and moves with it.
        var last = line.Points.FindLastIndex(point => point == line.Points[clickedPoint]);
        line.Points[clickedPoint] = line.Points[last] = place;
        line.Fit();
        Editor.MarkChanged<LinesPart>();
        StreetJoints.Direct(line, Network);
    }

    public override void Delete()
    {
        if (Chosen is not { } line)
            return;
        if (clickedPoint >= 0 && line.Points.Count > 2)
        {
            line.Points.RemoveAt(clickedPoint);
            line.Fit();
            clickedPoint = -1;
        }
        else
        {
            line.Object.DestroyNow();
            Selection.Clear();
        }
        Editor.MarkChanged<LinesPart>();
    }

    public override bool Deselect()
    {
        if (!isDrawing && Selection.IsEmpty)
            return false;
        EndLine();
        return true;
    }

    public override void Stop() => clickedPoint = -1;

    /// <summary>Builds the streets, because a user who goes on without pressing Build expects them all the same.</summary>
    public override void Leave()
    {
        EndLine();
        if (All.Length > 0 && Network.Config.DestroySourceAfterGeneration)
            Build();
    }

    // ---- building ----

    void Build()
    {
        EndLine();
        pointer = null; // it is on the button, and the mark of the last place would stay
        if (All.Length == 0)
        {
            Editor.Say("Draw a line first: click where the street begins, and where it leads.");
            return;
        }
        foreach (var line in All)
            StreetJoints.Direct(line, Network);
        if (All.SelectMany(FindMistakes).ToArray() is { Length: > 0 } mistakes)
            throw new UndrivableRoadsException(mistakes);
        var kept = DrawnStreets.Build(Network, Editor.Pieces);
        Editor.MarkChanged<PiecesPart>();
        Editor.MarkChanged<LinesPart>();
        Editor.RequireDrivableRoads();
        var built = DrawnStreets.GeneratorOf(Network).generatedSegments.Count;
        var keptText = kept > 0 ? $", and kept {kept} that you had changed" : "";
        Editor.Say($"Built {built} {(built == 1 ? "piece" : "pieces")} of road{keptText}.");
    }

    static IEnumerable<TownMistake> FindMistakes(DrawnStreet line)
    {
        var course = line.GetCourse();
        return course.Zip(course.Skip(1), Vector3.Distance).Sum() < ShortestStreet
            ? [new(course[0], "This street is too short. Drag its points apart, or remove it.")]
            : SharpBends.Find(line).Select(static bend => new TownMistake(bend, SharpBends.Advice));
    }

    // ---- marks ----

    public override void Hover(PointerPlace at) => pointer = PlaceAt(at);

    public override void Draw()
    {
        if (directed != Editor.Revision)
        {
            foreach (var line in All)
                StreetJoints.Direct(line, Network);
            directed = Editor.Revision;
        }
        var chosen = Chosen;
        foreach (var line in All)
            LineMarks.Draw(line, line == chosen, clickedPoint);
        if ((isDrawing || Selection.IsEmpty) && pointer is { } next)
            DrawNext(chosen, next);
    }

    /// <summary>Returns the line as it would become with a click at this place.</summary>
    DrawnStreet Preview(DrawnStreet? line, Vector3 next)
    {
        preview ??= Network.Root.Scene.Create("Next street").Add<DrawnStreet>();
        preview.Points.Clear();
        preview.Points.AddRange(line?.Points ?? []);
        if (preview.Points.LastOrDefault() != next)
            preview.Points.Add(next);
        preview.Fit();
        StreetJoints.Direct(preview, Network);
        return preview;
    }

    /// <summary>Shows the street that a click at the pointer would add, and where it would be joined to others.</summary>
    void DrawNext(DrawnStreet? line, Vector3 next)
    {
        var street = Preview(line, next);
        LineMarks.DrawNext(street);
        if (StreetJoints.EndAt(next, Network) is not null)
            EditorMarks.Joint(next);
        foreach (var bend in SharpBends.Find(street))
            SharpBends.Draw(bend, Editor);
        if (!street.IsAvailable || !RoadCrossing.AreJoined(Network))
            return;
        foreach (var crossing in RoadCrossing.FindFor([.. street.GetCourse()], Network))
            crossing.Draw(Editor);
    }
}
