namespace Streethaul.Content;

using static StreetPlan;

/// <summary>People who walk round the blocks, and some who stand and talk.</summary>
static class StreetPeople
{
    const int OnEachBlock = 13, RoundEachJunction = 9;

    public static void Add(Scene scene, StreetUsers users)
    {
        var random = new Random(3);
        foreach (var block in Blocks.Where(b => b.Streets == Sides.All))
            for (var i = 0; i < OnEachBlock; i++) AddWalker(scene, RoundTheBlock(block, 2.5f + i % 3 * 0.55f, i % 2 == 0), users, random);
        foreach (var x in NorthSouth)
            for (var i = 0; i < RoundEachJunction; i++)
                users.Crossing.Add(AddWalker(scene, RoundTheJunction(new(x, 0, EastWest[1]), CrossingMiddle + (i % 4 - 1.5f) * 0.5f, i % 2 == 0),
                    users, random));
        foreach (var (position, yaw) in (ReadOnlySpan<(Vector3, float)>)[(new(-10.2f, 0, 32.5f), 70), (new(10.3f, 0, 12), -110),
            (new(9.5f, 0, 36), 20), (new(-10.4f, 0, -2), 160)])
            AddTalkers(scene, position with { Y = KerbHeight }, yaw, random);
    }

    static Vector3[] RoundTheBlock(Block block, float fromKerb, bool isClockwise)
    {
        var (min, max) = (block.Min + new Vector2(fromKerb), block.Max - new Vector2(fromKerb));
        Vector3[] way = [new(min.X, KerbHeight, min.Y), new(min.X, KerbHeight, max.Y), new(max.X, KerbHeight, max.Y), new(max.X, KerbHeight, min.Y)];
        return isClockwise ? way : [.. way.Reverse()];
    }

    /// <summary>Over all four crossings, and along the kerb from one to the next.</summary>
    static Vector3[] RoundTheJunction(Vector3 middle, float crossing, bool isClockwise)
    {
        const float kerb = HalfRoad + 0.25f, asphalt = HalfRoad - 0.1f, corner = 10;
        Vector3[] overOne = [new(-crossing, KerbHeight, -kerb), new(-crossing, 0, -asphalt), new(-crossing, 0, asphalt),
            new(-crossing, KerbHeight, kerb), new(-corner, KerbHeight, corner)];
        Vector3[] way = [.. Enumerable.Range(0, 4).SelectMany(turn => overOne.Select(p => middle + Vector3.Transform(p, Rotations.Yaw(90 * turn))))];
        return isClockwise ? way : [.. way.Reverse()];
    }

    static Transform AddWalker(Scene scene, Vector3[] way, StreetUsers users, Random random)
    {
        var (person, look) = AddPerson(scene, way[0], random);
        var corner = random.Next(way.Length);
        person.Add<Walker>(w =>
        {
            (w.Way, w.Users, w.Moments) = (way, users, MomentsOf(look, "Walking"));
            (w.Corner, w.Walked) = (corner, random.NextSingle() * Vector3.Distance(way[corner], way[(corner + 1) % way.Length]));
            w.Speed = 1.15f + random.NextSingle() * 0.5f;
        });
        return person.Transform;
    }

    static void AddTalkers(Scene scene, Vector3 middle, float yaw, Random random)
    {
        foreach (var turn in (ReadOnlySpan<float>)[0, 180])
        {
            var facing = Rotations.Yaw(yaw + turn);
            var (person, look) = AddPerson(scene, middle - Vector3.Transform(new(0, 0, 0.55f), facing), random);
            person.Transform.Rotation = facing;
            person.Add<MomentLoop>(loop => (loop.Moments, loop.Time, loop.Duration) = (MomentsOf(look, "Talking" + (1 + (int)turn / 180)), turn / 150, 4));
        }
    }

    static readonly Dictionary<(int, string), Mesh[]> moments = [];

    static Mesh[] MomentsOf(int look, string clip)
    {
        if (moments.TryGetValue((look, clip), out var known)) return known;
        var frames = People.Figures[look].Clip(clip).Frames;
        return moments[(look, clip)] = [.. frames.Skip(1).Select(pose => PosedFigure.At(People.Figures[look], pose))];
    }

    static (SceneObject Person, int Look) AddPerson(Scene scene, Vector3 position, Random random)
    {
        var look = random.Next(People.Figures.Count);
        var person = scene.Create("Person");
        person.Transform.Position = position;
        person.Add<MeshRenderer>(r => (r.Mesh, r.Material) = (People.Figures[look].Mesh, CityMaterials.Plain));
        return (person, look);
    }
}
