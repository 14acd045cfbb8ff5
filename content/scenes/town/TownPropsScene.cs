using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// The town, with traffic lights and hydrants that a car knocks over. They stand again once the camera has been far away.
/// </summary>
public static class TownPropsScene
{
    internal static readonly Vector3 Junction = Town.UsualPlace + new Vector3(50, 0, 60);

    /// <summary>Distance from the junction's middle within which the lights belong to it, in metres.</summary>
    const float JunctionRadius = 30;

    /// <summary>Metres from a light to the hydrant beside it.</summary>
    const float HydrantDistance = 2;

    public static void Fill(Scene scene)
    {
        var camera = TownScene.AddCamera(scene);
        camera.Transform.Place(new(584, 7, 560), Rotations.Look(new(-1, -0.25f, 0)));
        TownGuide.Add(scene, "The bad driver", "He knocks over lights and hydrants. Fly away and back, and they stand again");
        var town = TownScene.Build(scene);
        Vector3[] lights = [.. LightsAtJunction(town)];
        for (var i = 1; i < lights.Length; i += 2)
            LooseProps.AddHydrant(town, lights[i] + (lights[i - 1] - lights[i]).Normalized() * HydrantDistance);
        StrayCar.Add(scene, CarKinds.Of(CarModels.Pickup), lights);
        TownCity.Add(town, camera, new(Visible: 120, Farthest: 170, Cars: 20, CarsAtOnce: 4), type: EntityType.HybridEntitySimplePhysics);
    }

    static IEnumerable<Vector3> LightsAtJunction(Town town) =>
        from post in town.Roads.Object.GetInChildren<TrafficLightObject>()
        let place = post.Transform.Position
        let away = place - Junction
        where away.Length() < JunctionRadius
        orderby MathF.Atan2(away.X, away.Z)
        select place;
}
