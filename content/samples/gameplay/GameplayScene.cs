using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using EntityType = Streethaul.Sim.Traffic.EntityType;

namespace Streethaul.Content.Samples;

/// <summary>The scenes in which one walks, shoots and takes cars. They differ only in their records.</summary>
static class GameplayScene
{
    const string Keys = "WASD  walk, drive     Mouse  shoot     1-3  weapons     E  car     Space  brake     Esc  menu";
    const string Buttons = "Left stick  walk, drive     Right stick  shoot     LB / RB  weapons     A  car     Menu  menu";

    public static void Fill(Scene scene, string name)
    {
        WorldAssemblies.Of(scene.Host).Add(typeof(Streethaul.Sim.Samples.SceneBootstrap).Assembly);
        var record = GameplayRecords.Of(scene.Host)[name];
        var eye = AddCamera(scene);
        GameplayCameras.Add(eye);
        var town = TownScene.Build(scene);
        TownNavigation.AddGround(town);
        TownNavigation.AddProps(town);
        new GameplayCity(record, eye, SampleStage.AddHints(scene, record.Title, Keys, Buttons).sceneService)
        {
            Type = record.Settings.KelvoSimulation ? EntityType.PureEntityCustomPhysics : EntityType.HybridEntityScenePhysics,
            People = People(),

            // The police come from streets that are out of sight.
            Reach = new(Visible: 75, Most: 125, Cars: 20, CarsAtOnce: 4),
        }.Start(town, eye);
    }

    static SceneObject AddCamera(Scene scene)
    {
        var eye = scene.Create("Camera");
        eye.Transform.Place(new(530, 24, 520), Rotations.Look(new(0.75f, -0.4f, 1)));
        eye.Add<Camera>(c => c.Effects = new ScreenEffects());
        eye.Add<RigFollower>();
        var light = CityLight.Add(scene, eye.Transform);
        if (FixedHour.Of(scene.Host).Value is null) FixedHour.Set(light, 11);
        return eye;
    }

    /// <summary>They can be hurt, and plan their ways on the mesh. So do people with guns whose entities walk for them.</summary>
    static PedestrianSettingsConfig People()
    {
        var people = PeopleValues.People;
        people.health = 3;
        people.obstacleAvoidanceType = ObstacleAvoidanceType.SimpleNavMesh;
        return people;
    }
}
