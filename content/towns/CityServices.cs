using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Content;

/// <summary>What every city has that isn't built round the truck, before its own parts.</summary>
static class CityServices
{
    /// <param name="centre">
    /// What goes round in the city: the eye, or a player. Cars and people live as near to it as the scene says.
    /// </param>
    /// <param name="culling">With <see cref="CullMethod.MultiplayerCameraView"/> the centre is a camera.</param>
    /// <returns>Where the city's further services belong.</returns>
    public static SceneObject Add(
        Scene scene,
        SceneObject centre,
        out EntityWorldService worlds,
        CullMethod culling = CullMethod.CalculateDistance)
    {
        AddCentre(centre, culling);
        var services = scene.Create("City services");
        worlds = services.Add<EntityWorldService>();
        services.Add<RuntimeHybridEntityService>();
        return services;
    }

    /// <summary>There can be several with the culling methods for several players.</summary>
    public static void AddCentre(SceneObject centre, CullMethod culling)
    {
        centre.Add<CopyTransformFromSceneObjectAuthoring>();
        if (culling == CullMethod.MultiplayerCameraView)
            centre.Add<CullCameraRuntimeAuthoring>(c => c.cameraRef = centre.Get<Camera>());
        else
            centre.Add<CullPointRuntimeAuthoring>();
        centre.Add<RuntimeEntityAuthoring>();
    }
}
