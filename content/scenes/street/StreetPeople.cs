namespace Streethaul.Content;

using static StreetPlan;

/// <summary>People who walk round the blocks, and some who stand and talk.</summary>
static class StreetPeople
{
    const int OnEachBlock = 13, RoundEachJunction = 9;

    public static void Add(Scene scene, StreetUsers users)
    {
        var random = new Random(3);
        var people = new ShownPeople(scene);
        foreach (var block in Blocks.Where(b => b.Streets == Sides.All))
            for (var i = 0; i < OnEachBlock; i++)
                AddWalker(scene, people, RoundTheBlock(block, 2.5f + i % 3 * 0.55f, i % 2 == 0), users, random);
        foreach (var x in NorthSouth)
            for (var i = 0; i < RoundEachJunction; i++)
                users.Crossing.Add(AddWalker(
                    scene,
                    people,
                    RoundTheJunction(new(x, 0, EastWest[1]), CrossingMiddle + (i % 4 - 1.5f) * 0.5f, i % 2 == 0),
                    users,
                    random));
        foreach (var (position, yaw) in (ReadOnlySpan<(Vector3, float)>)[(new(-10.2f, 0, 32.5f), 70), (new(10.3f, 0, 12), -110),
            (new(9.5f, 0, 36), 20), (new(-10.4f, 0, -2), 160)])
            AddTalkers(scene, people, position with { Y = KerbHeight }, yaw, random);
    }

    static Vector3[] RoundTheBlock(Block block, float fromKerb, bool isClockwise)
    {
        var (min, max) = (block.Min + new Vector2(fromKerb), block.Max - new Vector2(fromKerb));
        Vector3[] way =
        [
            new(min.X, KerbHeight, min.Y),
            new(min.X, KerbHeight, max.Y),
            new(max.X, KerbHeight, max.Y),
            new(max.X, KerbHeight, min.Y)
        ];
        return isClockwise ? way : [.. way.Reverse()];
    }

    /// <summary>Over all four crossings, and along the kerb from one to the next.</summary>
    static Vector3[] RoundTheJunction(Vector3 middle, float crossing, bool isClockwise)
    {
        const float kerb = HalfRoad + 0.25f, asphalt = HalfRoad - 0.1f, corner = 10;
        Vector3[] overOne = [new(-crossing, KerbHeight, -kerb), new(-crossing, 0, -asphalt), new(-crossing, 0, asphalt),
            new(-crossing, KerbHeight, kerb), new(-corner, KerbHeight, corner)];
        Vector3[] way =
            [.. Enumerable.Range(0, 4).SelectMany(turn => overOne.Select(p => middle + Vector3.Transform(p, Rotations.Yaw(90 * turn))))];
        return isClockwise ? way : [.. way.Reverse()];
    }

    static Transform AddWalker(Scene scene, ShownPeople people, Vector3[] way, StreetUsers users, Random random)
    {
        var corner = random.Next(way.Length);
        var walked = random.NextSingle() * Vector3.Distance(way[corner], way[(corner + 1) % way.Length]);
        var speed = 1.15f + random.NextSingle() * 0.5f;
        var person = AddPerson(scene, people, way[0], "Walking", speed / Walker.ClipSpeed, random);
        person.Add<Walker>(w =>
        {
            w.Way = way;
            w.Users = users;
            w.Corner = corner;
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
            p.Seconds = random.NextSingle() * 10;
        });
        return person;
    }
}
