using System.Numerics;

namespace Streethaul.Visual;

/// <summary>One ribbon on the minimap along a leg of the job, whose driven part fades.</summary>
public sealed class MinimapRouteVisualization
{
    /// <summary>Above roofs, and below the minimap's camera.</summary>
    public const float Height = 15;

    const float FadeUnits = 50;
    static readonly PropertyId fade = "_fade", uvLength = "_UVLength", fadeSoftness = "_fade_softness";

    readonly LineMeshBuffers lineMeshBuffers = new();
    readonly Mesh routeMesh = new() { Name = "MinimapRoute" };
    readonly PropertyBlock propertyBlock = new();
    Vector3[] routePoints = [];
    MeshRenderer? routeObject;
    float currentRouteCompletion;

    public void SetRouteData(Vector3[] points) => routePoints = Array.ConvertAll(points, p => p + new Vector3(0, Height, 0));

    /// <summary>Shows the route under the parent; a route shown before is replaced.</summary>
    public void Create(Transform parent, VisualizationConfiguration configuration)
    {
        if (routePoints.Length == 0) return;
        routeObject ??= NewObject(parent.Object, configuration);
        var settings = configuration.GetMinimapRouteMeshSettings(completed: false);
        if (!Meshing.LineMesh(routePoints, 0, routePoints.Length, settings, routeMesh, lineMeshBuffers, 0)) routeMesh.Clear();
        var length = Helpers.CalculateDistance(routePoints);
        propertyBlock.SetFloat(uvLength, length * settings.uvPerUnit);
        propertyBlock.SetFloat(fadeSoftness, length > 0 ? Math.Min(FadeUnits / length, 1) : 0);
        BuildRouteMinimapMesh(currentRouteCompletion);
    }

    MeshRenderer NewObject(SceneObject parent, VisualizationConfiguration configuration)
    {
        var o = parent.Scene.Create("route", parent);
        o.Layer = Layers.Minimap;
        return o.Add<MeshRenderer>(r =>
        {
            (r.Mesh, r.Properties) = (routeMesh, propertyBlock);
            configuration.ConfigureMinimapRoute(r);
        });
    }

    /// <summary>The share of the route that is driven, 0 to 1. The mesh stays.</summary>
    public void BuildRouteMinimapMesh(float completion)
    {
        currentRouteCompletion = Math.Clamp(completion, 0, 1);
        propertyBlock.SetFloat(fade, currentRouteCompletion);
        routeObject?.Changed();
    }

    public void Toggle(bool shown)
    {
        if (routeObject is not null) routeObject.IsVisible = shown;
    }

    public void Clear()
    {
        if (routeObject.Exists()) routeObject.Object.Destroy();
        routeObject = null;
        currentRouteCompletion = 0;
    }
}
