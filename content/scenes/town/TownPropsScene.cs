using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// The town with lights and hydrants that can be knocked over, and somebody who does it. Fly away and back, and they stand again.
/// </summary>
public static class TownPropsScene
{
    static readonly Vector3 junction = new(550, 0, 560);

    /// <summary>Metres round the junction.</summary>
    const float Round = 30;

    /// <summary>Metres from a light to the hydrant before it.</summary>
    const float FromLight = 2;

    public static void Fill(Scene scene)
    {
        var eye = TownScene.AddCamera(scene);
        eye.Transform.Place(new(584, 7, 560), Rotations.Look(new(-1, -0.25f, 0)));
        TownGuide.Add(scene, "The bad driver", "He knocks over lights and hydrants. Fly away and back, and they stand again");
        var town = TownScene.Build(scene);
        Vector3[] lights = [.. LightsAtJunction(town)];
        for (var i = 1; i < lights.Length; i += 2)
            LooseProps.AddHydrant(town, lights[i] + (lights[i - 1] - lights[i]).Normalized() * FromLight);
        StrayCar.Add(scene, CarKinds.Of(CarModels.Pickup), lights);
        TownCity.Add(town, eye, new(Visible: 120, Most: 170, Cars: 20, CarsAtOnce: 4), type: EntityType.HybridEntitySimplePhysics);
    }

    static IEnumerable<Vector3> LightsAtJunction(Town town) =>
        from post in town.Roads.Object.GetInChildren<TrafficLightObject>()
        let place = post.Transform.Position
        let away = place - junction
        where away.Length() < Round
        orderby MathF.Atan2(away.X, away.Z)
        select place;
}
