using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>The services that every city needs. They start before everything else in the city.</summary>
/// <param name="Object">The object to which the city's further services are added.</param>
sealed record CityServices(SceneObject Object, EntityWorldService Worlds, TrafficLightHybridService Lights)
{
    public static CityServices Add(Scene scene)
    {
        var o = scene.Create("City services");
        var worlds = o.Add<EntityWorldService>();
        o.Add<RuntimeHybridEntityService>();
        var lights = o.Add<TrafficLightHybridService>(l =>
        {
            l.isActive = true;
            l.registerLightStates = true;
        });
        return new(o, worlds, lights);
    }

    /// <summary>
    /// Makes an object the centre of the city. Cars and pedestrians exist only within a certain distance from it, which the scene sets.
    /// </summary>
    /// <remarks>With the culling methods for several players, a city can have several centres.</remarks>
    /// <param name="centre">The camera or a player. With <see cref="CullMethod.MultiplayerCameraView"/> it must have a camera.</param>
    public static void AddCentre(SceneObject centre, CullMethod culling = CullMethod.CalculateDistance)
    {
        centre.Add<CopyTransformFromSceneObjectAuthoring>();
        if (culling == CullMethod.MultiplayerCameraView)
            centre.Add<CullCameraRuntimeAuthoring>(c => c.cameraRef = centre.Get<Camera>());
        else
            centre.Add<CullPointRuntimeAuthoring>();
        centre.Add<RuntimeEntityAuthoring>();
    }
}
