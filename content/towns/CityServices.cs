using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Content;

/// <summary>What every city has that isn't built round the truck, before its own parts.</summary>
static class CityServices
{
    /// <param name="centre">What goes round in the city: the eye, or a player. Cars and people live as near to it as the scene says.</param>
    /// <returns>Where the city's further services belong.</returns>
    public static SceneObject Add(Scene scene, SceneObject centre, out EntityWorldService worlds)
    {
        centre.Add<CopyTransformFromSceneObjectAuthoring>();
        centre.Add<CullPointRuntimeAuthoring>();
        centre.Add<RuntimeEntityAuthoring>();
        var services = scene.Create("City services");
        worlds = services.Add<EntityWorldService>();
        services.Add<RuntimeHybridEntityService>();
        return services;
    }
}
