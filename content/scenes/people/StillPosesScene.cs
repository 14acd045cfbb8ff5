namespace Streethaul.Content;

/// <summary>People in still poses, to examine their shapes and the phases of their movements.</summary>
static class StillPosesScene
{
    const int PosesInRow = 12;
    const float RowHeight = 2.15f, ColumnWidth = 1.18f;

    static readonly string[] standing = ["Idle", "Talking1", "Talking2", "Talking3", "StandToSit"],
        other = ["SittingIdle", "SitToStand", "GetUpFromBack", "GetUpFromBelly"];

    /// <summary>Shows each character walking, seen from the front, and above that standing in other clothes, seen from behind.</summary>
    public static void ShowLooks(Scene scene)
    {
        const int inRow = 10;
        const float apart = 1.45f;
        // The second half of the list are the same characters in other clothes.
        var characters = People.Figures.Count / 2;
        AddSurroundings(scene, inRow * apart, (characters + inRow - 1) / inRow * 2);
        for (var i = 0; i < characters; i++)
        {
            var walking = People.Figures[i];
            var standing = People.Figures[i + characters];
            var place = new Vector3((i % inRow - (inRow - 1) / 2f) * apart, i / inRow * 2 * RowHeight, 0);
            AddFigure(scene, walking, walking.Clip("Walking").Frames[6], place, 150);
            AddFigure(scene, standing, standing.Clip("Idle").Frames[0], place + new Vector3(0, RowHeight, 0), -30);
        }
    }

    /// <summary>Shows twelve moments of two steps: each build from the side, and one of them from the front too.</summary>
    public static void ShowSteps(Scene scene, string clip)
    {
        AddSurroundings(scene, PosesInRow * ColumnWidth, PersonBuild.All.Count + 1);
        for (var build = 0; build < PersonBuild.All.Count; build++)
            ShowPoses(scene, FigureOf(PersonBuild.All[build]), clip, PosesInRow, new(0, (build + 1) * RowHeight, 0), 90);
        ShowPoses(scene, FigureOf(PersonBuild.Tall), clip, PosesInRow, Vector3.Zero, 180);
    }

    /// <summary>Shows six moments of each movement besides walking and running.</summary>
    public static void ShowMoves(Scene scene)
    {
        const float toSide = PosesInRow * ColumnWidth / 4;
        AddSurroundings(scene, PosesInRow * ColumnWidth, standing.Length);
        var figure = FigureOf(PersonBuild.Tall);
        for (var i = 0; i < standing.Length; i++)
            ShowPoses(scene, figure, standing[i], PosesInRow / 2, new(-toSide, i * RowHeight, 0), 130);
        for (var i = 0; i < other.Length; i++)
            ShowPoses(scene, figure, other[i], PosesInRow / 2, new(toSide, i * RowHeight, 0), 90);
    }

    static void ShowPoses(Scene scene, Figure figure, string clip, int count, Vector3 middle, float yaw)
    {
        var frames = figure.Clip(clip).Frames;
        for (var i = 0; i < count; i++)
            AddFigure(
                scene,
                figure,
                frames[i * (frames.Count - 1) / count],
                middle + new Vector3((i - (count - 1) / 2f) * ColumnWidth, 0, 0),
                yaw);
    }

    static Figure FigureOf(PersonBuild build) =>
        People.Figures.Where((_, skin) => PersonLooks.All[skin] is { Legwear: Legwear.Trousers, HasCoat: false })
            .First(figure => figure.Skeleton == build.Skeleton);

    static void AddFigure(Scene scene, Figure figure, SkeletonPose pose, Vector3 place, float yaw)
    {
        var person = scene.Create(figure.Name);
        person.Transform.Place(place, Rotations.Yaw(yaw));
        person.Add<MeshRenderer>(r =>
        {
            r.Mesh = PosedFigure.At(figure, pose);
            r.Material = CityMaterials.Plain;
        });
    }

    /// <summary>
    /// Adds light, a camera and a floor for each row of people. The camera is far away, so that all people are seen at the same angle.
    /// </summary>
    static void AddSurroundings(Scene scene, float width, int rows)
    {
        const float distance = 40;
        PlainStage.AddSun(scene);
        var camera = scene.Create("Camera");
        var height = MathF.Max(rows * RowHeight + 0.3f, width * 9 / 16);
        camera.Transform.Place(new(0, rows * RowHeight / 2, -distance), Quaternion.Identity);
        camera.Add<Camera>(c => c.FieldOfView = Rotations.Degrees(2 * MathF.Atan(height / 2 / distance)));
        for (var row = 0; row < rows; row++)
        {
            var floor = new MeshBuilder();
            floor.Box(new(-width / 2, row * RowHeight - 0.03f, -0.5f), new(width / 2, row * RowHeight, 0.5f), Color.Hex("8b8f94"));
            scene.Create("Floor").Add<MeshRenderer>(r =>
            {
                r.Mesh = floor.ToMesh("Floor");
                r.Material = CityMaterials.Plain;
            });
        }
    }
}
