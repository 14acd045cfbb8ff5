using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>A town whose roads are there only round a traveller. A green post stands in each section while it is loaded.</summary>
public static class SectionsScene
{
    const int Crossroads = 3;
    const float Apart = 110, First = 60; // metres

    static readonly Vector3 place = new(500, 0, 500);

    /// <summary>Nobody lives where the roads may be gone.</summary>
    static readonly DriveReach reach = new(Visible: 50, Most: 85, Cars: 16, CarsAtOnce: 2);

    public static void Fill(Scene scene)
    {
        var town = new Town(scene, place);
        for (var x = 0; x < Crossroads; x++)
            for (var z = 0; z < Crossroads; z++)
                town.Crossroad(First + x * Apart, First + z * Apart);
        town.Finish();
        town.Roads.Object.Add<RoadSceneAuthoring>();
        town.Roads.Object.Add<RoadStreamingConfigAuthoring>();

        var traveller = scene.Create("Traveller");
        var balloon = new MeshBuilder();
        balloon.Box(new(-1.5f, 14, -1.5f), new(1.5f, 17, 1.5f), Color.Hex("e5343a"), bevel: 1);
        scene.Create("Balloon", traveller).Add<MeshRenderer>(r => (r.Mesh, r.Material) = (balloon.ToMesh("Balloon"), CityMaterials.Plain));
        const float Last = First + (Crossroads - 1) * Apart;
        traveller.Transform.Position = At(First, First);
        traveller.Add<RoundTrip>(t => t.course.AddRange([At(First, First), At(First, Last), At(Last, Last), At(Last, First)]));
        AddCamera(traveller);
        TownCity.Add(town, traveller, reach);
        scene.Create("Posts").Add<SectionPosts>();
    }

    /// <summary>Looks down on the traveller from behind.</summary>
    static void AddCamera(SceneObject traveller)
    {
        var eye = traveller.Scene.Create("Camera", traveller);
        eye.Transform.LocalPosition = new(0, 110, -105);
        eye.Transform.LocalRotation = Rotations.Look(new(0, -1, 1));
        eye.Add<Camera>(c => c.Effects = new ScreenEffects());
        var light = CityLight.Add(traveller.Scene, eye.Transform);
        if (FixedHour.Of(traveller.Scene.Host).Value is null) FixedHour.Set(light, 11);
    }

    static Vector3 At(float x, float z) => place + new Vector3(x, 0, z);
}
