/*
 * Fills a scene with rows of figures, each frozen in one frame of a clip. The three public methods
 * each make a different picture: they add light, camera and floors for the rows they need, then
 * place the figures through Stand, most of them by way of ShowMoments. Rows are stacked upwards,
 * with the feet of row n at the height n * Row. The row count and width passed to AddSurroundings
 * set what the camera sees, so they must cover all figures placed afterwards.
 */
namespace Streethaul.Content;

/// <summary>People who have stopped, to look at their shapes and at the single moments of their movements.</summary>
static class StrideScene
{
    /// <summary>
    /// Must stay even, because ShowMoves gives each half of the picture Moments / 2 figures.
    /// </summary>
    const int Moments = 12;
    const float Row = 2.15f, Column = 1.18f; // m

    static readonly string[] standing = ["Idle", "Talking1", "Talking2", "Talking3", "StandToSit"],
        other = ["SittingIdle", "SitToStand", "GetUpFromBack", "GetUpFromBelly"];

    /// <summary>Everybody, walking and from the front, and standing and from behind in the row above.</summary>
    public static void ShowLooks(Scene scene)
    {
        const int inRow = 10;
        const float apart = 1.45f;
        // Rounds up, so that a row that is only partly filled still counts: 23 figures need 3
        // rows, which are doubled below for the two poses.
        var rows = (People.Figures.Count + inRow - 1) / inRow;
        AddSurroundings(scene, inRow * apart, rows * 2);
        for (var i = 0; i < People.Figures.Count; i++)
        {
            var figure = People.Figures[i];
            // The integer division comes first and picks the pair of rows. Figure 13 is in column
            // 3 of the second pair, at x = (3 - 4.5) * 1.45 = -2.175 and y = 1 * 2 * 2.15 = 4.3.
            var place = new Vector3((i % inRow - (inRow - 1) / 2f) * apart, i / inRow * 2 * Row, 0);
            Stand(scene, figure, figure.Clip("Walking").Frames[6], place, 150);
            Stand(scene, figure, figure.Clip("Idle").Frames[0], place + new Vector3(0, Row, 0), -30);
        }
    }

    /// <summary>Twelve moments of two steps: each build from the side, and one of them from the front.</summary>
    public static void ShowSteps(Scene scene, string clip)
    {
        AddSurroundings(scene, Moments * Column, PersonBuild.All.Count + 1);
        // The builds start one row up, because row 0 is for the front view.
        for (var build = 0; build < PersonBuild.All.Count; build++)
            ShowMoments(scene, SomebodyOf(PersonBuild.All[build]), clip, Moments, new(0, (build + 1) * Row, 0), 90);
        ShowMoments(scene, SomebodyOf(PersonBuild.Tall), clip, Moments, Vector3.Zero, 180);
    }

    /// <summary>All that people do besides walking and running, six moments of each.</summary>
    public static void ShowMoves(Scene scene)
    {
        const float toSide = Moments * Column / 4;
        // The row count is taken from the left half alone, so the right half must not have more
        // clips than the left.
        AddSurroundings(scene, Moments * Column, standing.Length);
        var figure = SomebodyOf(PersonBuild.Tall);
        for (var i = 0; i < standing.Length; i++)
            ShowMoments(scene, figure, standing[i], Moments / 2, new(-toSide, i * Row, 0), 130);
        for (var i = 0; i < other.Length; i++)
            ShowMoments(scene, figure, other[i], Moments / 2, new(toSide, i * Row, 0), 90);
    }

    static void ShowMoments(Scene scene, Figure figure, string clip, int count, Vector3 middle, float yaw)
    {
        // Spreads the moments evenly from the first frame on and leaves out the last one. With 25
        // frames and a count of 12, frames 0, 2, 4 and so on up to 22 are shown, at x from -6.49
        // to 6.49 around the middle.
        var frames = figure.Clip(clip).Frames;
        for (var i = 0; i < count; i++)
            Stand(scene, figure, frames[i * (frames.Count - 1) / count], middle + new Vector3((i - (count - 1) / 2f) * Column, 0, 0), yaw);
    }

    /// <summary>
    /// The position of a figure in People.Figures is also its index in PersonLooks.All. First
    /// throws if nobody of this build wears trousers without a coat.
    /// </summary>
    static Figure SomebodyOf(PersonBuild build) =>
        People.Figures.Where((_, skin) => PersonLooks.All[skin] is { Legwear: Legwear.Trousers, HasCoat: false })
            .First(figure => figure.Skeleton == build.Skeleton);

    static void Stand(Scene scene, Figure figure, SkeletonPose pose, Vector3 place, float yaw)
    {
        var person = scene.Create(figure.Name);
        person.Transform.Place(place, Rotations.Yaw(yaw));
        person.Add<MeshRenderer>(r =>
        {
            // The pose is baked into a new mesh for each figure, so no skeleton or animator is
            // needed here.
            r.Mesh = PosedFigure.At(figure, pose);
            r.Material = CityMaterials.Plain;
        });
    }

    /// <summary>The camera is far away, so that all are seen from the same side.</summary>
    static void AddSurroundings(Scene scene, float width, int rows)
    {
        const float distance = 40;
        var sun = scene.Create("Sun");
        sun.Transform.Rotation = Rotations.Look(new(0.35f, -0.72f, 0.5f));
        sun.Add<Sun>();
        var eye = scene.Create("Camera");
        // Takes the larger of what the rows need and what a 16:9 picture needs to hold the width.
        // Five rows of 14.16 m give max(11.05, 7.97) = 11.05 m, and thus a field of view of about
        // 15.7 degrees.
        var height = MathF.Max(rows * Row + 0.3f, width * 9 / 16);
        eye.Transform.Place(new(0, rows * Row / 2, -distance), Quaternion.Identity);
        eye.Add<Camera>(c => c.FieldOfView = Rotations.Degrees(2 * MathF.Atan(height / 2 / distance)));
        for (var row = 0; row < rows; row++)
        {
            var floor = new MeshBuilder();
            // The top of the floor, not its middle, is at the height of the feet.
            floor.Box(new(-width / 2, row * Row - 0.03f, -0.5f), new(width / 2, row * Row, 0.5f), Color.Hex("8b8f94"));
            scene.Create("Floor").Add<MeshRenderer>(r =>
            {
                r.Mesh = floor.ToMesh("Floor");
                r.Material = CityMaterials.Plain;
            });
        }
    }
}
