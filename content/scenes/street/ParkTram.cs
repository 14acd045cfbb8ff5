/*
 * Lays a track along the south edge of one block and puts a tram of three meshes on it. The meshes
 * belong to one kinematic body with one collider, so BackAndForth moves them all by moving that
 * body. Track and turning points come from the same two ends.
 */
namespace Streethaul.Content;

using static StreetPlan;

/// <summary>A tram that travels back and forth along the edge of a park.</summary>
static class ParkTram
{
    const float KerbDistance = 7, DistanceFromCorner = 19, Gauge = 1.44f;

    public static void Add(Scene scene)
    {
        // Blocks lists the inner blocks first, so index 1 is column 0, row 1, whose south side has
        // no houses. The track runs from x = -77 to -26 at z = 36.
        var park = Blocks[1];
        var from = new Vector3(park.Min.X + DistanceFromCorner, KerbHeight, park.Min.Y + KerbDistance);
        var to = new Vector3(park.Max.X - DistanceFromCorner, KerbHeight, park.Min.Y + KerbDistance);
        AddTrack(scene, from, to);
        var tram = scene.Create("Tram");
        // The cars are lined up along local z; this turns the line to x, like the track.
        tram.Transform.Rotation = Rotations.Yaw(90);
        var paint = new PropertyBlock();
        paint.SetColor("_Color", Color.Hex("f2b827"));
        AddCar(tram, RailModels.TramCab, 1, 0, paint);
        AddCar(tram, RailModels.TramMiddle, 0, 0, paint);
        AddCar(tram, RailModels.TramCab, -1, 180, paint);
        tram.Add<BoxCollider>(c =>
        {
            c.Center = new(0, 1.8f, 0);
            c.Size = new(2.6f, 3.4f, 3 * RailModels.TramLength);
        });
        tram.Add<Body>(b => b.IsKinematic = true);
        // BackAndForth moves the middle of the tram, so it has to stop half a tram short of both
        // ends.
        var half = new Vector3(1.5f * RailModels.TramLength, 0, 0);
        tram.Add<BackAndForth>(t =>
        {
            t.From = from + half;
            t.To = to - half;
        });
    }

    static void AddCar(SceneObject tram, Mesh mesh, int place, float yaw, PropertyBlock paint)
    {
        var car = Parts.AddMesh(tram, mesh, CityMaterials.Plain, new(0, 0, place * RailModels.TramLength));
        car.Transform.LocalRotation = Rotations.Yaw(yaw);
        car.Get<MeshRenderer>()!.Properties = paint;
    }

    static void AddTrack(Scene scene, Vector3 from, Vector3 to)
    {
        var m = new MeshBuilder();
        m.Box(from + new Vector3(0, 0, -1.3f), to + new Vector3(0, 0.02f, 1.3f), Color.Hex("b5aea2"));
        foreach (var side in (ReadOnlySpan<float>)[-Gauge / 2, Gauge / 2])
            m.Box(from + new Vector3(0, 0, side - 0.04f), to + new Vector3(0, 0.06f, side + 0.04f), Palette.Steel * 0.7f);
        scene.Create("Track").Add<MeshRenderer>(r =>
        {
            r.Mesh = m.ToMesh("Track");
            r.Material = CityMaterials.Plain;
            r.CastsShadow = false;
        });
    }
}
