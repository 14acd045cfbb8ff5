/*
 * Sets up walkers on closed paths round blocks and junctions, and pairs of talkers. The code here
 * picks paths, starting points and looks; StreetWalker then moves each walker. All people share
 * one ShownPeople, and all walkers one StreetUsers, in whose CrossingPeople only those at
 * junctions are entered here. A fixed seed makes the choices repeatable as long as the order of
 * draws stays the same.
 */
namespace Streethaul.Content;

using static StreetPlan;

/// <summary>People who walk round the blocks, and some who stand and talk.</summary>
static class StreetPeople
{
    const int PeoplePerBlock = 13, PeoplePerJunction = 9;

    public static void Add(Scene scene, StreetUsers users)
    {
        var random = new Random(3);
        var people = new ShownPeople(scene);
        // Only blocks with streets on all sides have a pavement all the way round.
        foreach (var block in Blocks.Where(b => b.Streets == Sides.All))
            for (var i = 0; i < PeoplePerBlock; i++)
                AddWalker(scene, people, PathRoundBlock(block, 2.5f + i % 3 * 0.55f, i % 2 == 0), users, random);
        // Crossing distances go from 12.8 to 14.3 metres, within the painted 12.2 to 14.9.
        foreach (var x in StreetsNorthX)
            for (var i = 0; i < PeoplePerJunction; i++)
                users.CrossingPeople.Add(AddWalker(
                    scene,
                    people,
                    PathRoundJunction(new(x, 0, StreetsEastZ[1]), CrosswalkDistance + (i % 4 - 1.5f) * 0.5f, i % 2 == 0),
                    users,
                    random));
        foreach (var (position, yaw) in (ReadOnlySpan<(Vector3, float)>)[(new(-10.2f, 0, 32.5f), 70), (new(10.3f, 0, 12), -110),
            (new(9.5f, 0, 36), 20), (new(-10.4f, 0, -2), 160)])
            AddTalkers(scene, people, position with { Y = KerbHeight }, yaw, random);
    }

    static Vector3[] PathRoundBlock(Block block, float fromKerb, bool isClockwise)
    {
        var (min, max) = (block.Min + new Vector2(fromKerb), block.Max - new Vector2(fromKerb));
        Vector3[] path =
        [
            new(min.X, KerbHeight, min.Y),
            new(min.X, KerbHeight, max.Y),
            new(max.X, KerbHeight, max.Y),
            new(max.X, KerbHeight, min.Y)
        ];
        return isClockwise ? path : [.. path.Reverse()];
    }

    /// <summary>A path over all four crosswalks of a junction, and along the kerbs between them.</summary>
    static Vector3[] PathRoundJunction(Vector3 middle, float crossing, bool isClockwise)
    {
        const float kerb = HalfRoadWidth + 0.25f, asphalt = HalfRoadWidth - 0.1f, corner = 10;
        // Order and heights matter: StreetWalker waits at a point whose next point is lower, and
        // then checks the street between the two points after it. That works in both directions.
        Vector3[] overOne = [new(-crossing, KerbHeight, -kerb), new(-crossing, 0, -asphalt), new(-crossing, 0, asphalt),
            new(-crossing, KerbHeight, kerb), new(-corner, KerbHeight, corner)];
        // Each turn of 90 degrees carries the west crosswalk to the next arm, clockwise, which
        // makes 20 points.
        Vector3[] path =
            [.. Enumerable.Range(0, 4).SelectMany(turn => overOne.Select(p => middle + Vector3.Transform(p, Rotations.Yaw(90 * turn))))];
        return isClockwise ? path : [.. path.Reverse()];
    }

    static Transform AddWalker(Scene scene, ShownPeople people, Vector3[] path, StreetUsers users, Random random)
    {
        var corner = random.Next(path.Length);
        var walked = random.NextSingle() * Vector3.Distance(path[corner], path[(corner + 1) % path.Length]);
        var speed = 1.15f + random.NextSingle() * 0.5f;
        // The clip's rate follows the speed, so that feet don't slide: 1.15 to 1.65 metres a
        // second gives about 0.82 to 1.18. The position is provisional, as StreetWalker sets it
        // each frame.
        var person = AddPerson(scene, people, path[0], "Walking", speed / StreetWalker.ClipSpeed, random);
        person.Add<StreetWalker>(w =>
        {
            w.Corners = path;
            w.Users = users;
            w.LastCorner = corner;
            w.Walked = walked;
            w.Speed = speed;
        });
        return person.Transform;
    }

    static void AddTalkers(Scene scene, ShownPeople people, Vector3 middle, float yaw, Random random)
    {
        foreach (var turn in (ReadOnlySpan<float>)[0, 180])
        {
            var facing = Rotations.Yaw(yaw + turn);
            // Each stands 0.55 metres behind the middle and looks at it, so the two face each
            // other.
            var place = middle - Vector3.Transform(new(0, 0, 0.55f), facing);
            AddPerson(scene, people, place, turn == 0 ? "Talking1" : "Talking2", speed: 1, random).Transform.Rotation = facing;
        }
    }

    static SceneObject AddPerson(Scene scene, ShownPeople people, Vector3 position, string clip, float speed, Random random)
    {
        var person = scene.Create("Person");
        person.Transform.Position = position;
        person.Add<ShownPerson>(p =>
        {
            p.People = people;
            p.Skin = random.Next(People.Figures.Count);
            p.Clip = clip;
            p.Speed = speed;
            // Different starting times keep people with the same clip out of step.
            p.Seconds = random.NextSingle() * 10;
        });
        return person;
    }
}
