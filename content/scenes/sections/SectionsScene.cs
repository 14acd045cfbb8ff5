using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// A town whose roads, houses and trees are there only round a traveller. A
/// green post stands in each section of the roads while it is loaded.
/// </summary>
public static class SectionsScene
{
    const int Crossroads = 3;
    const float Apart = 110, First = 60; // metres

    const string BesideRoads = "Beside the roads";

    static readonly Vector3 place = new(500, 0, 500);

    /// <summary>Nobody lives where the roads may be gone.</summary>
    static readonly DriveReach reach = new(Visible: 50, Most: 85, Cars: 16, CarsAtOnce: 2);

    public static void Fill(Scene scene)
    {
        var eye = TownScene.AddCamera(scene);
        eye.Transform.Place(place + new Vector3(First + Apart, 150, -75), Rotations.Look(new(0, -0.95f, 1)));
        TownGuide.Add(
            scene,
            "Sections",
            "Lanes, traffic, houses and trees are there only round the red balloon. Green posts stand where lanes are loaded");
        var town = new Town(scene, place);
        for (var x = 0; x < Crossroads; x++)
            for (var z = 0; z < Crossroads; z++)
                town.Crossroad(First + x * Apart, First + z * Apart);
        town.Finish();
        town.Roads.Object.Add<RoadSceneAuthoring>();
        town.Roads.Object.Add<RoadStreamingConfigAuthoring>();
        CutLevel(town);

        var traveller = scene.Create("Traveller");
        var balloon = new MeshBuilder();
        balloon.Box(new(-4, 18, -4), new(4, 26, 4), Color.Hex("e5343a"), bevel: 2.5f);
        scene.Create("Balloon", traveller).Add<MeshRenderer>(r =>
        {
            r.Mesh = balloon.ToMesh("Balloon");
            r.Material = CityMaterials.Plain;
        });
        const float Last = First + (Crossroads - 1) * Apart;
        traveller.Transform.Position = At(First, First);
        traveller.Add<RoundTrip>(t => t.course.AddRange([At(First, First), At(First, Last), At(Last, Last), At(Last, First)]));
        TownCity.Add(town, traveller, reach);
        scene.Create("Posts").Add<SectionPosts>();
    }

    /// <summary>The streets themselves stay, for cars drive on their surface.</summary>
    static void CutLevel(Town town)
    {
        foreach (var part in town.Root.Transform.Children.Select(child => child.Object))
            if (part.Name == TownHouses.Name || part.Layer == Layers.Props)
                part.Tag = BesideRoads;
        town.Roads.Object.Add<SubSceneChunkCreator>(c =>
        {
            c.targetTag = BesideRoads;
            c.chunkSize = 50;
        });
        town.Roads.Object.Add<StreamingLevelConfigAuthoring>();
    }

    static Vector3 At(float x, float z) => place + new Vector3(x, 0, z);
}
